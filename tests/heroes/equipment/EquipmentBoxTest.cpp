// Equipment out of the boxes of bosses.

#include "driver/MainScreen.h"
#include "heroes/equipment/HeroEquipmentDropManager.h"
#include "heroes/equipment/HeroEquipmentManager.h"
#include "heroes/equipment/HeroEquipmentShop.h"

#include <set>

namespace Corvane
{
namespace
{

TEST(EquipmentBoxRules, HigherBossesHaveBetterOnes)
{
    struct Case
    {
        int level;
        float gray, blue, purple, orange;
    };
    // The four odds of a row add up to 100, gray taking what the others leave. Blue grows by 0.3 a
    // level above the first: 20 levels give 6, 100 give 30, and it stays at 30 for level 202.
    for (const Case& c : {Case{1, 100, 0, 0, 0},
                          {21, 94, 6, 0, 0},
                          {22, 93.54f, 6.3f, 0.16f, 0},
                          {41, 84.93f, 12, 3.01f, 0.06f},
                          {101, 54.21f, 30, 12.01f, 3.78f},
                          {202, 40, 30, 20, 10}})
    {
        const CardBuyLevel odds = HeroEquipmentDropManager::GetDropEquipmentProbs(c.level);
        // The floats are compared exactly, so the odds must be rounded the way these literals are.
        EXPECT_EQ(std::tuple(odds.Gray, odds.Blue, odds.Purple, odds.Orange),
                  std::tuple(c.gray, c.blue, c.purple, c.orange))
            << c.level;
    }
}

class EquipmentBox : public MainScreen
{
protected:
    EquipmentBox() { game.Allow("AttributeChangingForm"); }

    // The hundreds of the ids that many boxes hold for somebody who owns so many pieces, from this one on.
    static std::set<int> KindsFor(int owned, int first = 0)
    {
        // The walk starts at the first id not below the given one and needs that many pieces from
        // there on, since stepping past the end is undefined.
        const auto pieces = HeroEquipmentShop::GetAllEquipments();
        const auto begin = pieces.lower_bound(first);
        std::set<int> kinds;
        for (int box = 0; box < 60; ++box) {
            // A box credits its piece, so the collection is set back before the next one.
            // Otherwise the number owned would creep over the limit under test.
            HeroEquipmentShop::GetBuyAllEquipments().clear();
            for (auto piece = begin; piece != std::next(begin, owned); ++piece)
                HeroEquipmentShop::GetBuyAllEquipments()[piece->first].id = piece->first;
            // Ids are grouped by hundreds, so 501 counts as kind 5. Sixty boxes make it very
            // unlikely that a possible kind stays unseen.
            kinds.insert(HeroEquipmentDropManager::DropEquipment("3-5").id / 100);
        }
        return kinds;
    }
};

TEST_F(EquipmentBox, ANewCollectorGetsWeaponsAndArmourFirst)
{
    // With five pieces the choice is narrow. It widens if those five are the very weapons on
    // offer, and up to 20 pieces it stays with kinds 3 and 5. The 21st opens all kinds.
    EXPECT_EQ(KindsFor(5), (std::set{5}));
    EXPECT_EQ(KindsFor(5, 501), (std::set{3, 5})) << "all that a new collector gets is his already";
    EXPECT_EQ(KindsFor(20), (std::set{3, 5}));
    EXPECT_EQ(KindsFor(21), (std::set{1, 2, 3, 4, 5}));
}

TEST_F(EquipmentBox, IsNotLostForAnOddLevel)
{
    EXPECT_EQ(HeroEquipmentDropManager::BossLevelParse("3-5"), 25);
    game.Allow("is no level of a boss");
    // Missing parts, trailing letters and a chapter of 0 all fall back to level 1, where the odds
    // are gray alone.
    for (const char* odd : {"", "3", "3-", "-5", "3-5x", "a-b", "0-1"}) {
        EXPECT_EQ(HeroEquipmentDropManager::BossLevelParse(odd), 1) << odd;
    }
    // Even an unreadable level yields a piece, and it is credited once.
    const int id = HeroEquipmentDropManager::DropEquipment("?").id;
    EXPECT_EQ(HeroEquipmentShop::GetHeroEquipmentBO(id)->buyCount, 1);
}

} // namespace
} // namespace Corvane
