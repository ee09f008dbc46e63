#pragma once

namespace Corvane
{

// The draws of the hero page. A batch is saved as a whole, its price and its pity included, or not at all.
class HeroDrawManager
{
public:
    static constexpr int buy1 = 100, buy10 = 950; // diamonds
    static constexpr int PriceOf(int count) { return count == 1 ? buy1 : buy10; }

    static void InitDrawPool(); // checks the rates
    static bool CanBuy(int buyCardNum);
    static bool CanBuy4RedPoint(); // ten at once

    static void DrawItemAndGetReward(int drawCount); // pays, credits and shows; nothing without the diamonds
};

} // namespace Corvane
