#pragma once

#include "boosts/CardUpgradeAtrribute.h"
#include "cards/Card.h"
#include "core/screens/UGuiForm.h"
#include "engine/ui/Button.h"

namespace Corvane
{

// A card and what its next level brings. It is opened with the card's id.
class CardsUpgradeForm : public UGuiForm
{
public:
    void OnUpgradeButtonClicked();

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    void ShowCard();

    int m_Id = 0;
    engine::Ref<Card> card;
    engine::Ref<engine::Text> title, rarity, description, m_Others;
    engine::Ref<CardUpgradeAtrribute> attrOne, attrTwo;
    engine::Ref<engine::Button> upgradeButton;
};

} // namespace Corvane
