#pragma once

#include "cards/CardAward.h"
#include "core/screens/UGuiForm.h"

#include <vector>

namespace Corvane
{

// The cards of a draw, turned one by one. A tap shows the rest at once, the next one closes. It is opened with a list of
// CardBuy in the order of the draws.
class CardsAwardForm : public UGuiForm
{
public:
    void CloseFram();

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    engine::Routine Reveal(std::vector<CardBuy> cards);

    engine::Ref<engine::SceneObject> cardList; // the places, one below it for each card
    float displayInterval = 0.15f, displayNewInterval = 0.5f;
    bool isClose = false;      // all is shown
    bool isShowTenAll = false; // the player doesn't want to wait
};

} // namespace Corvane
