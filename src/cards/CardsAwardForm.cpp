#include "cards/CardsAwardForm.h"

#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(CardsAwardForm);

void CardsAwardForm::Describe(engine::Fields& f)
{
    RevealForm::Describe(f);
    f("displayNewInterval", displayNewInterval);
}

void CardsAwardForm::OnOpen(const framework::UserData& userData)
{
    RevealForm::OnOpen(userData);
    m_Cards = MarkCopies(userData.Or(std::vector<CardBuy>()));
    Reveal<CardAward>(m_Cards, [](const CardBuy& card) { return card.BuyCardColor == CardColor::Orange; });
}

// What is new or rare stays alone for a moment.
double CardsAwardForm::SecondsAlone(size_t index) const
{
    const CardBuy& card = m_Cards[index];
    return card.FirstGet || card.BuyCardColor <= CardColor::Purple ? displayNewInterval
                                                                   : RevealForm::SecondsAlone(index);
}

} // namespace Corvane
