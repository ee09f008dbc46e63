// Whoever changes what players get, how strong it makes them or what the stages ask for moves all the battles between.

#include "balance/Collections.h"

#include <gtest/gtest.h>

namespace balance
{
namespace
{

// Of what an age's last stage asks for, on the evening on which it falls.
TEST(Purse, KeepsPaceWithTheAges)
{
    constexpr int players = 50, firstLaterAge = 3;
    constexpr double forHeroes = 0.2, least = 0.2, most = 1.2;
    const Tables tables(CONTENT_SOURCES "/tables");
    const std::vector<Traveller> travellers =
        Travel(tables, {Shopper::Never, forHeroes}, static_cast<int>(WithoutOffers.back()), players);
    for (int age = firstLaterAge; age <= Ages; ++age) {
        std::vector<double> strengths;
        for (const Traveller& traveller : travellers)
            strengths.push_back(traveller.days[static_cast<size_t>(WithoutOffers[age - 1]) - 1].totals.Worth());
        const double share = Share(std::move(strengths), 0.5) / tables.Stage(age, Tables::StagesInChapter).Addition;
        EXPECT_GE(share, least) << age;
        EXPECT_LE(share, most) << age;
    }
}

} // namespace
} // namespace balance
