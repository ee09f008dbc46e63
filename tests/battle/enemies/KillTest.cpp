// What the death of an enemy is worth, and what is left of him.

#include "battle/GameManager.h"
#include "battle/buffs/SkillCast.h"
#include "battle/enemies/Field.h"
#include "battle/units/EnemyHealth.h"
#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "rewards/DropCoin.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"

namespace Corvane
{
namespace
{

using Kills = Field;

std::vector<DropCoin*> Coins()
{
    std::vector<DropCoin*> coins;
    for (const auto& entity : GameEntry::Entity->GetAllLoadedEntities())
        if (auto* coin = dynamic_cast<DropCoin*>(entity.Get()))
            coins.push_back(coin);
    return coins;
}

void Kill(Enemy& enemy)
{
    enemy.enemyHealth->TakeDamage({.AttackerName = "", .BaseDamage = 1e9});
}

// The coins of a Clubman jump aside, lie there for two seconds, and fly to their counter.
TEST_F(Kills, PayCoinsThatFlyToTheirCounter)
{
    CurrencyManager& store = CurrencyManager::Instance();
    UIExtension::OpenUIForm(UIFormId::BattleCoinForm);
    Enemy& enemy = Send({.at = {12, 1}});
    const engine::Vec3 grave = enemy.Object().Position();
    Kill(enemy);
    EXPECT_FALSE(enemy.Object().IsActive());
    EXPECT_EQ(BattleState::enemyCurKillNum, 1);
    driver.Frames(2);
    ASSERT_EQ(Coins().size(), 1u);
    const engine::SceneObject& coin = Coins()[0]->Object();

    driver.Wait(0.6);
    EXPECT_NEAR(coin.Position().x, grave.x - 2, 0.01);
    EXPECT_NEAR(coin.Position().y, grave.y + 4, 0.01);
    driver.Wait(1.8);
    EXPECT_NEAR(coin.Position().x, grave.x - 2, 0.01);
    EXPECT_EQ(store.GetBattleCoins(), 0);
    driver.Wait(0.55);
    const engine::Vec3 screen = coin.Position(); // it has left the field and flies over the screens
    const engine::Vec3 counter = driver.Find("coinText")->Rect()->WorldCenter();
    EXPECT_NEAR(screen.x, counter.x, 80);
    EXPECT_NEAR(screen.y, counter.y, 80);
    driver.Wait(0.15);
    EXPECT_TRUE(Coins().empty());
    EXPECT_EQ(store.GetBattleCoins(), 5);
    driver.Expect("coinText", "5");
}

TEST_F(Kills, PayNothingForCoinsThatAreSweptAway)
{
    Kill(Send({}));
    Kill(Send({}));
    driver.Frames(2);
    EXPECT_EQ(DropCoin::ForceCleanupAll(), 2);
    driver.Wait(4);
    EXPECT_EQ(CurrencyManager::Instance().GetBattleCoins(), 0);
}

// Without their counter the coins are credited where they lie.
TEST_F(Kills, PayWithoutACounterToo)
{
    Kill(Send({}));
    driver.Wait(2.45);
    EXPECT_EQ(CurrencyManager::Instance().GetBattleCoins(), 0);
    driver.Wait(0.15);
    EXPECT_EQ(CurrencyManager::Instance().GetBattleCoins(), 5);
    EXPECT_TRUE(Coins().empty());
}

TEST_F(Kills, LeaveNothingBehind)
{
    const auto count = [] {
        return std::vector<size_t>{BattleState::OnPlayerDeath.Count(),
                                   SkillCast::OnBattleSkillPush.Count(),
                                   SkillCast::OnBattleSkillFreeze.Count(),
                                   GameManager::OnBattleWin.Count(),
                                   GameManager::OnBattleFail.Count(),
                                   engine::Routines::Count(),
                                   GameEntry::Entity->GetAllLoadedEntities().size()};
    };
    driver.Wait(1);
    const std::vector<size_t> before = count();
    for (int i = 0; i < 2; ++i) { // the second time they come from the pool
        for (const int id : {20101, 20102, 20103, 29901}) {
            Enemy& enemy = Send({.id = id});
            enemy.HeroSkill_BleedArea(5, 5, {.BaseDamage = 1});
            enemy.HeroSkill_LightningStrikeRange(1);
            Kill(enemy);
        }
        driver.Wait(17); // until the last cloud of dust has settled
    }
    EXPECT_EQ(count(), before);
}

} // namespace
} // namespace Corvane
