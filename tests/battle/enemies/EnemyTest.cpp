// How enemies walk, choose whom to fight, and what skills do to them.

#include "battle/GameManager.h"
#include "battle/bases/BaseHealth.h"
#include "battle/bases/BaseManager.h"
#include "battle/buffs/SkillCast.h"
#include "battle/enemies/Field.h"
#include "battle/units/EnemyAnimation.h"
#include "battle/units/EnemyHealth.h"
#include "battle/units/GFEnemy.h"
#include "core/GameEntry.h"
#include "engine/base/Clock.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"

namespace Corvane
{
namespace
{

constexpr int EnemyClubman = 20101, EnemySpear = 20102, BearBrute = 20103, WolfRunner = 20113;

using Enemies = Field;

// The three are measured one after another, a second each, while the others walk on. The place in
// depth follows the height: at y = 2, z is -9.
TEST_F(Enemies, WalkToTheBaseAtTheirOwnPace)
{
    Enemy& club = Send({EnemyClubman, {16, 2}});
    Enemy& bear = Send({BearBrute, {16, 0}});
    Enemy& wolf = Send({WolfRunner, {16, -2}});
    for (const Enemy* enemy : {&club, &bear, &wolf}) {
        const engine::Vec3 before = enemy->Object().Position();
        driver.Wait(1);
        const engine::Vec3 after = enemy->Object().Position();
        EXPECT_NEAR(before.x - after.x, enemy->movementSpeed, 0.03);
        EXPECT_EQ(after.y, before.y) << "a base is as tall as the field";
        EXPECT_EQ(after.z, after.y - 11);
        EXPECT_LT(enemy->Object().Find("Renderer")->WorldMatrix().x.x, 0) << "he looks where he goes";
    }
    EXPECT_LT(bear.movementSpeed, club.movementSpeed);
    EXPECT_LT(club.movementSpeed, wolf.movementSpeed);

    const auto& base = *BaseManager::Instance()->PlayerBase->Object().Get<BaseHealth>();
    const double whole = base.currentHealth;
    driver.Until([&] { return base.currentHealth < whole; }, 25, "nobody strikes the base");
}

// There their house is hidden, and its wall would press them into one row.
TEST_F(Enemies, ComeInTheWholeWidthOfAGraveyard)
{
    // The level has to change before anybody is sent, as the way in depends on it. The heights are
    // compared after the entrance, when a wall would already have moved them.
    GameManager::Instance()->SetCurLevelType(LevelType::ZombieLevel);
    for (const float y : {3.5f, 1.0f, -3.0f})
        EXPECT_NEAR(Send({.at = {24, y}}).Object().Position().y, y, 0.05);
}

TEST_F(Enemies, WhoChargesStrikesOnlyTheHouse)
{
    constexpr int chargingAnchorMan = 20222;
    // The guard stands between him and the house, almost on his line, so anybody else would stop
    // and fight him.
    const PlayerHealth& guard = SendVictim({12, 0.3f});
    const auto& house = *BaseManager::Instance()->PlayerBase->Object().Get<BaseHealth>();
    const double whole = house.currentHealth, unhurt = guard.currentHealth;
    Send({chargingAnchorMan, {18, 0}, 10, 1e9});
    driver.Until([&] { return house.currentHealth < whole; }, 12, "he did not get through");
    EXPECT_EQ(guard.currentHealth, unhurt);
}

TEST_F(Enemies, TurnToWhoeverIsNear)
{
    const PlayerHealth& behind = SendVictim({14.5f, 1});
    Enemy& enemy = Send({EnemyClubman, {11, 1}});
    const std::vector<Hit> hits = Watch(behind, 5);
    ASSERT_GE(hits.size(), 2u);
    EXPECT_EQ(hits[0].damage, 10);
    EXPECT_NEAR(hits[1].time - hits[0].time, 1, 0.05) << "the length of his attack";
    // He came walking to the left and his victim is behind him on the right, so the picture must
    // have been turned round.
    EXPECT_GT(enemy.Object().Find("Renderer")->WorldMatrix().x.x, 0);
}

TEST_F(Enemies, AreAsStrongAsTheBattleIsHard)
{
    BattleState::difficulty = 1.5;
    const Enemy& enemy = Send({.attack = 10, .health = 100});
    // Put back at once, since the difficulty is shared with the other tests. The checks below also
    // show that it is applied when the enemy appears: 10 * 1.5 = 15 and 100 * 1.5 = 150.
    BattleState::difficulty = 1;
    EXPECT_EQ(enemy.enemyHealth->atk, 15);
    EXPECT_EQ(enemy.enemyHealth->maxHealth, 150);
    EXPECT_EQ(enemy.enemyHealth->currentHealth, 150);
}

TEST_F(Enemies, ACriticalHitIsOneOfMany)
{
    EnemyHealth& health = *Send({.health = 1e6}).enemyHealth;
    health.TakeDamage({.BaseDamage = 100, .CriticalChance = 1, .CriticalDamage = 0.5f});
    // A critical hit adds its share to the whole: 100 * (1 + 0.5) = 150.
    EXPECT_EQ(health.currentHealth, 1e6 - 150);
}

TEST_F(Enemies, StandStunnedAndDropWhatTheyWereAboutToDo)
{
    const PlayerHealth& victim = SendVictim({9, 0});
    Enemy& enemy = Send({.at = {11.5f, 0}});
    // He is caught in the middle of an attack, so the silence that follows also shows that the
    // blow already begun is dropped.
    driver.Until([&] { return enemy.IsAttacking(); }, 5, "he did not attack");
    enemy.HeroSkill_Stun(2, 0);
    enemy.HeroSkill_Stun(9, 0); // he can't be more stunned than he is
    EXPECT_TRUE(enemy.enemyAnimation->IsAnimationStopped());
    // 1.95 s of the 2 have passed and he is still stunned; 0.1 s later he is free. Had the second
    // stun counted, he would stand for 9.
    EXPECT_TRUE(Watch(victim, 1.95).empty());
    EXPECT_TRUE(enemy.IsFreeze());
    driver.Wait(0.1);
    EXPECT_FALSE(enemy.IsFreeze());
    EXPECT_FALSE(enemy.enemyAnimation->IsAnimationStopped());
    EXPECT_FALSE(Watch(victim, 2).empty());
}

TEST_F(Enemies, AreThrownBackAndComeAgain)
{
    Enemy& enemy = Send({.at = {13, 0}});
    const float from = enemy.Object().Position().x;
    enemy.HeroSkill_KnockbackArea(from + 3);
    driver.Wait(0.2);
    // The throw slows down: 2 of the 3 are covered in the first 0.2 s, and the last one takes as
    // long again.
    EXPECT_NEAR(enemy.Object().Position().x, from + 2, 0.3);
    driver.Wait(0.2);
    EXPECT_NEAR(enemy.Object().Position().x, from + 3, 0.3);
    driver.Wait(1);
    EXPECT_LT(enemy.Object().Position().x, from + 2.6f);
}

TEST_F(Enemies, AreThrownBackToTheirHouseFromAnywhere)
{
    for (const float y : {3.0f, 1.0f, 0.1f, -2.0f}) {
        // Those sent earlier stay on the field and are pushed again with the rest; only the newest
        // is checked.
        const Enemy& enemy = Send({.at = {13, y}, .health = 1e9});
        SkillCast::OnBattleSkillPush.Raise(SkillCast::ByPlayer(SkillType::Push));
        driver.Wait(1);
        EXPECT_FALSE(enemy.IsPush()) << "from " << y;
        EXPECT_GT(enemy.Object().Position().x, 16) << "from " << y;
    }
}

TEST_F(Enemies, BleedInEvenSteps)
{
    Enemy& enemy = Send({.health = 1000});
    enemy.HeroSkill_BleedArea(3, 3, {.BaseDamage = 20});
    // The first step falls at once, so only two are left for Watch to see, a second apart.
    // Together they take 60.
    EXPECT_EQ(enemy.enemyHealth->currentHealth, 980);
    const std::vector<Hit> hits = Watch(*enemy.enemyHealth, 4);
    ASSERT_EQ(hits.size(), 2u);
    EXPECT_NEAR(hits[1].time - hits[0].time, 1, 0.03);
}

// Skills of the battle spare bosses and say so.
TEST_F(Enemies, BossesStandAboveBattleSkills)
{
    // The fixture starts in the main level, so he is spared there too and not only in a level of
    // bosses.
    Enemy& boss = Send({.id = 29901, .bossSkill = 1, .skillInfo = "50"});
    SkillCast::OnBattleSkillFreeze.Raise(SkillCast::ByPlayer(SkillType::Freeze));
    SkillCast::OnBattleSkillPush.Raise(SkillCast::ByPlayer(SkillType::Push));
    EXPECT_FALSE(boss.IsFreeze());
    EXPECT_FALSE(boss.IsPush());
}

// Whoever comes from the pool finds nothing of the one before him.
TEST_F(Enemies, StartAnew)
{
    Enemy& first = Send({.at = {12, 0}});
    // Both the stun and the throw are far from over when he is hidden, so anything that isn't
    // cleared would show in his next life.
    first.HeroSkill_Stun(100, 0);
    first.HeroSkill_KnockbackArea(100);
    GameEntry::Entity->HideEntity(*first.Object().Get<GFEnemy>());
    Enemy& next = Send({.at = {12, 0}});
    // If another object came, the checks below would prove nothing.
    ASSERT_EQ(&next, &first) << "he should come from the pool";
    EXPECT_FALSE(next.IsFreeze());
    EXPECT_FALSE(next.IsPush());
    EXPECT_FALSE(next.enemyAnimation->IsAnimationStopped());
    EXPECT_EQ(next.Object().ChildCount(), 1u) << "the stars have gone with him";
    const float before = next.Object().Position().x;
    driver.Wait(1);
    EXPECT_LT(next.Object().Position().x, before - 0.7f);
}

// Two crowds meet: nobody stands on another, and whoever can reach somebody fights.
TEST_F(Enemies, FightAsACrowd)
{
    for (int i = 0; i < 4; ++i)
        SendVictim({7, static_cast<float>(i) * 2 - 3});
    std::vector<Enemy*> enemies;
    // All start from the same spot and have to spread by themselves. The kinds run from 20101 to
    // 20118 and then begin again. With hardly any attack and huge health nobody falls, so the
    // crowd stays complete.
    for (int i = 0; i < 24; ++i)
        enemies.push_back(&Send({.id = EnemyClubman + i % 18, .at = {14, 0}, .attack = 1e-3, .health = 1e9}));
    driver.Wait(12);
    std::vector<int> idle(enemies.size());
    for (int frame = 0; frame < 120; ++frame) {
        driver.Frames(1);
        // Counts the frames in a row in which somebody neither attacks nor moves, and goes back to
        // 0 as soon as he does either. 30 frames are half a second, so a short pause is allowed.
        for (size_t i = 0; i < enemies.size(); ++i)
            idle[i] = enemies[i]->IsAttacking() || enemies[i]->rb->Velocity() != engine::Vec2() ? 0 : idle[i] + 1;
        EXPECT_LT(std::ranges::max(idle), 30) << "somebody stands and does nothing";
    }
    for (size_t i = 0; i < enemies.size(); ++i)
        for (size_t k = 0; k < i; ++k) {
            const engine::Vec3 way = enemies[i]->Object().Position() - enemies[k]->Object().Position();
            EXPECT_GT(way.XY().Length(), 0.3f) << i << " stands on " << k;
        }
}

} // namespace
} // namespace Corvane
