#include "cards/CardsAwardForm.h"

#include "core/UISoundManager.h"
#include "engine/base/Clock.h"
#include "engine/scene/Fields.h"

#include <set>

namespace Corvane
{

REGISTER_COMPONENT(CardsAwardForm);

namespace
{

constexpr double DelaySeconds = 0.1;

} // namespace

void CardsAwardForm::Describe(engine::Fields& f)
{
    f("cardList", cardList);
    f("displayInterval", displayInterval);
    f("displayNewInterval", displayNewInterval);
    f("CloseFram", &CardsAwardForm::CloseFram);
}

void CardsAwardForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    auto cards = userData.Or(std::vector<CardBuy>());
    cards.resize(std::min(cards.size(), cardList->ChildCount()));
    std::set<int> seen;
    for (CardBuy& card : cards)
        card.FirstGet = seen.insert(card.Id).second && card.FirstGet; // further copies are not new

    for (size_t i = 0; i < cardList->ChildCount(); ++i) {
        cardList->Child(i).SetActive(false);
        if (i < cards.size())
            cardList->Child(i).Get<CardAward>()->Fill(cards[i]);
    }
    isClose = isShowTenAll = false;
    UISoundManager::PlayButtonClickSound();
    StartRoutine(Reveal(std::move(cards)));
}

// What is new or rare stays alone for a moment.
engine::Routine CardsAwardForm::Reveal(std::vector<CardBuy> cards)
{
    if (cards.size() > 1)
        co_await engine::Seconds(DelaySeconds);
    for (size_t i = 0; i < cards.size(); ++i) {
        UISoundManager::PlayBuyCardsSound();
        cardList->Child(i).SetActive(true);
        if (cards.size() == 1)
            break;
        const bool isSpecial = cards[i].FirstGet || cards[i].BuyCardColor <= CardColor::Purple;
        const double next = engine::Clock::GameTime() + (isSpecial ? displayNewInterval : displayInterval);
        co_await engine::NextFrame();
        co_await engine::Until([this, next] { return isShowTenAll || engine::Clock::GameTime() >= next; });
    }
    isClose = true;
}

void CardsAwardForm::CloseFram()
{
    if (isClose)
        Close();
    else
        isShowTenAll = true;
}

} // namespace Corvane
