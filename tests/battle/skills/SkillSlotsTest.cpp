// Which skills a battle gets from the store, and how strong they are.

#include "driver/Driver.h"
#include "skills/SkillManager.h"
#include "skills/SkillUpgradeManager.h"
#include "state/CurrencyManager.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

TEST(SkillSlots, HoldWhatThePlayerOwns)
{
    Driver driver;
    driver.Until("StartBtn", 30);
    CurrencyManager& store = CurrencyManager::Instance();
    store.SaveSkillBuyCount(5, 9);
    store.SaveSkillAscendCount(7, 3); // its copies have begun anew
    store.AddSkillEquipGroup({{"g2_0", 5}, {"g2_1", 0}, {"g2_2", 7}, {"g1_0", 99}, {"g1_1", 1}});
    store.Init(true); // the copies came behind the game's back
    store.SaveSkillUsedCount(5, 6);

    SkillShop::PrepareForBattle(2);
    const auto& slots = SkillManager::GetEquippedSkill();
    ASSERT_EQ(slots.size(), 2u);
    EXPECT_EQ(slots.at(0).Id, 5);
    EXPECT_EQ(slots.at(0).EffectNum, SkillShop::GetSkillDO(5)->LevelUpgradeMap.at(5));
    EXPECT_EQ(slots.at(2).Id, 7);

    driver.Allow("未拥有");
    SkillShop::PrepareForBattle(1);
    EXPECT_TRUE(slots.empty());
}

TEST(SkillSlots, LevelsCostAHundredCopies)
{
    for (const auto& [spent, level] : {std::pair{0, 1}, {1, 2}, {3, 3}, {4, 4}, {90, 19}, {99, 19}, {100, 20}})
        EXPECT_EQ(SkillUpgradeManager::GetCurrentLevel(spent), level) << spent;
}

} // namespace
} // namespace Corvane
