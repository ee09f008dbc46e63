#include "boosts/CardDraw.h"

#include <algorithm>

namespace Corvane
{
namespace
{

// A new player's first cards are known to help him on.
constexpr int FirstCopies = 10, EarlyCopies = 30;
const std::vector<int> cardIds4StartBuy1 = {401, 402, 403};
const std::vector<int> cardIds4StartBuy2 = {451, 452, 453, 401, 402, 403, 404, 405};

// Later he rather gets copies of what he has, until there are enough for some levels. Great cards are left to the odds.
constexpr int CopiesOfEachCard = 6, LastLevelWithRepeats = 10, FirstRepeatedCard = 300;

std::vector<int> AllOf(const CardsByColor& cards)
{
    std::vector<int> all;
    for (const auto& ids : cards)
        all.insert(all.end(), ids.begin(), ids.end());
    return all;
}

// None when the odds decide.
std::vector<int> Preferred(const CardsBefore& before, int buyLevel)
{
    if (before.Copies < FirstCopies)
        return cardIds4StartBuy1;
    if (before.Copies < EarlyCopies)
        return cardIds4StartBuy2;
    std::vector<int> owned = AllOf(before.Owned);
    if (buyLevel > LastLevelWithRepeats || before.Copies >= static_cast<int>(owned.size()) * CopiesOfEachCard)
        return {};
    std::erase_if(owned, [](int id) { return id < FirstRepeatedCard; });
    return owned;
}

CardColor RollColor(const CardsBefore& before, const CardBuyLevel& odds, const Chance& chance)
{
    const float gray = odds.Gray;
    float blue = gray + odds.Blue, purple = blue + odds.Purple;

    // Who was lucky early on is so a little less often for a while.
    const size_t purples = before.Owned[static_cast<size_t>(CardColor::Purple)].size();
    const size_t oranges = before.Owned[static_cast<size_t>(CardColor::Orange)].size();
    if (odds.BuyLevel >= 6 && odds.BuyLevel <= 7 && purples + oranges >= 1)
        blue += 0.2f;
    if (odds.BuyLevel >= 8 && odds.BuyLevel <= 10 && (purples >= 2 || oranges >= 1)) {
        blue += 0.2f;
        purple += 0.1f;
    }
    return GetCardColorByProbability(chance.Percent(), gray, blue, purple);
}

} // namespace

int DrawCard(const CardsByColor& catalogue, const CardsBefore& before, const CardBuyLevel& odds, const Chance& chance)
{
    const std::vector<int> all = AllOf(catalogue);
    std::vector<int> preferred = Preferred(before, odds.BuyLevel);
    std::erase_if(preferred, [&all](int id) { return std::ranges::find(all, id) == all.end(); });
    if (!preferred.empty())
        return chance.OneOf(preferred);

    const auto& ofColor = catalogue[static_cast<size_t>(RollColor(before, odds, chance))];
    return chance.OneOf(ofColor.empty() ? all : ofColor);
}

bool IsDrawnByOdds(const CardsBefore& before, int buyLevel)
{
    return Preferred(before, buyLevel).empty();
}

CardColor GetCardColorByProbability(float number, float gray, float blue, float purple)
{
    if (number <= gray)
        return CardColor::Gray;
    if (number <= blue)
        return CardColor::Blue;
    return number <= purple ? CardColor::Purple : CardColor::Orange;
}

} // namespace Corvane
