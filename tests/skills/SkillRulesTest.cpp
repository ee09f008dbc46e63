// The rules of skills with fixed rolls: no game, no saves.

#include "skills/SkillBoost.h"
#include "skills/SkillDraw.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

const Chance Last{[](int count) { return count - 1; }, {}};

TEST(SkillRules, DrawsIntroduceOneSkillAfterTheOther)
{
    struct Case
    {
        const char* what;
        std::vector<int> copies; // of skill 1 and up; −1 is not owned
        bool isFirstAscended;
        int skill;
    };
    for (const Case& c : {
             Case{"the first one", {-1, -1, -1, -1, -1}, false, 1},
             {"up to four copies", {4, -1, -1, -1, -1}, false, 1},
             {"up to nine", {7, 2, -1, -1, -1}, false, 2},
             {"up to 29", {15, 14, -1, -1, -1}, false, 4},
             {"then any", {15, 15, -1, -1, -1}, false, 5},
             {"rather those that are owned", {8, 8, 8, 6, -1}, false, 4},
             {"until there are eight of each", {8, 8, 8, 8, -1}, false, 5},
             {"an ascended first skill ends the introduction", {0, -1, -1, -1, -1}, true, 5},
             {"full skills take no more", {100, 10, -1, 100, 100}, true, 3},
             {"not even when few others are owned", {0, 0, 0, 0, 100}, true, 4},
             {"all are full", {100, 100, 100, 100, 100}, true, 0},
         })
    {
        SkillsBefore before{{}, c.isFirstAscended};
        for (size_t i = 0; i < c.copies.size(); ++i)
            before.All.push_back({static_cast<int>(i) + 1, std::max(c.copies[i], 0), c.copies[i] >= 0});
        EXPECT_EQ(DrawSkill(before, Last), c.skill) << c.what;
    }
}

TEST(SkillRules, BoostsBeginWithTheFirstAscension)
{
    struct Case
    {
        bool isForHouse;
        int ascensions, level;
        float boost;
    };
    for (const Case& c : {
             Case{false, 0, 1, 0},  {false, 0, 19, 0},      {false, 0, 20, 1},     {false, 0, 21, 1.005f},
             {true, 0, 21, 1.008f}, {false, 1, 1, 1.005f},  {false, 1, 20, 1.1f},  {false, 1, 21, 1.105f},
             {false, 2, 20, 1.2f},  {false, 2, 21, 1.205f}, {false, 3, 1, 1.205f}, {false, 3, 20, 1.3f},
             {false, 3, 21, 0},     {true, 1, 1, 1.008f},   {true, 2, 20, 1.32f},  {true, 2, 21, 1.348f},
             {true, 3, 1, 1.348f},  {true, 3, 20, 1.648f},  {true, 3, 21, 0},
         })
        EXPECT_EQ(SkillBoost(c.isForHouse, c.ascensions, c.level), c.boost)
            << (c.isForHouse ? "house" : "soldiers") << ", ascended " << c.ascensions << ", level " << c.level;
}

} // namespace
} // namespace Corvane
