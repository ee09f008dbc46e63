#pragma once

#include "boosts/RevealForm.h"
#include "cards/CardAward.h"

#include <vector>

namespace Corvane
{

// The cards of a draw. It is opened with a list of CardBuy in the order of the draws.
class CardsAwardForm : public RevealForm
{
public:
    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    double SecondsAlone(size_t index) const override;

    std::vector<CardBuy> m_Cards;
    float displayNewInterval = 0.5f;
};

} // namespace Corvane
