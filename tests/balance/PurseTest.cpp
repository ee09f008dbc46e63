// The story lasts for months, whatever players own. Whoever changes what they get or how strong it makes them moves its
// end: `balance collections` tells how far.

#include "balance/Collections.h"

#include <gtest/gtest.h>

namespace balance
{
namespace
{

// The days on which the ages end for somebody in the middle.
std::vector<double> EndsOfAges(Shopper shopper)
{
    constexpr int days = 100, players = 50;
    constexpr double forHeroes = 0.2;
    const Tables tables(CONTENT_SOURCES "/tables");
    const Story story = StoryOf(ReadAdditions(tables));
    const std::vector<Traveller> travellers = Travel(tables, {shopper, forHeroes}, story, days, players);
    std::vector<double> ends;
    for (size_t stage = Tables::StagesInChapter; stage <= story.size(); stage += Tables::StagesInChapter) {
        std::vector<double> each;
        for (const Traveller& traveller : travellers)
            each.push_back(traveller.victories.size() < stage ? days : traveller.victories[stage - 1] + 1);
        ends.push_back(Share(std::move(each), 0.5));
    }
    return ends;
}

TEST(Purse, LastsForTheWholeStory)
{
    constexpr int week = 7;
    const std::vector<double> free = EndsOfAges(Shopper::Never), offers = EndsOfAges(Shopper::Always);
    ASSERT_EQ(free.size(), 10u);
    for (const auto& [end, from, to] : {std::tuple(free[2], 4, week + 1),
                                        {free[5], 3 * week, 5 * week},
                                        {free[9], 8 * week, 13 * week},
                                        {offers[9], 5 * week, 9 * week}})
    {
        EXPECT_GE(end, from);
        EXPECT_LE(end, to);
    }
}

} // namespace
} // namespace balance
