#include "cards/CardsAwardForm.h"

#include "engine/scene/Fields.h"

#include <set>

namespace Corvane
{

REGISTER_COMPONENT(CardsAwardForm);

namespace
{

// Only the first of its kind is new, all further ones are copies.
std::vector<CardBuy> MarkCopies(std::vector<CardBuy> cards)
{
    std::set<int> seen;
    for (CardBuy& card : cards)
        card.FirstGet = seen.insert(card.Id).second && card.FirstGet;
    return cards;
}

} // namespace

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
