// What keeps soldiers alive: healing, stone, and blows that go back.

#include "battle/GameManager.h"
#include "battle/skills/NewSkillsBattleSkill.h"
#include "battle/skills/SkillField.h"
#include "battle/units/EnemyHealth.h"
#include "battle/units/GFEnemy.h"
#include "battle/units/GFPlayer.h"
#include "battle/units/PlayerAnimation.h"

namespace Corvane
{
namespace
{

using Heal = SkillField;
using Petrify = SkillField;
using Reflect = SkillField;

// Each beat gives 150, which is 15 percent of the maximum of 1000. A cast of 3.5 s heals at 0, 1,
// 2 and 3 s and ends at 700; one of 5 s heals five times and ends at 850, with no sixth beat at
// its very end.
TEST_F(Heal, ComesAtOnceAndWithEachSecond)
{
    PlayerHealth& health = *SendSoldier({.health = 1000}).playerHealth;
    for (const auto& [seconds, times] : {std::pair(3.5f, 4), std::pair(5.0f, 5)}) {
        // Starting from 100 leaves room for all beats below the maximum, so the limit cannot hide
        // a wrong count.
        health.currentHealth = 100;
        CastByCard(SkillType::Heal, seconds);
        EXPECT_NEAR(health.currentHealth, 250, 1e-3);
        driver.Wait(6);
        EXPECT_NEAR(health.currentHealth, 100 + times * 150, 1e-2) << seconds << " s";
    }
}

TEST_F(Petrify, MakesAWallOfSoldiers)
{
    Player& soldier = SendSoldier({.attack = 10, .health = 100});
    // Leaves 40 of 100. The strength of 3 multiplies both current and maximum health, to 120 and
    // 300, so a wounded soldier keeps his share and is not healed in full.
    soldier.playerHealth->TakeDamage({.BaseDamage = 60});
    CastByCard(SkillType::Petrify, 3);
    EXPECT_NEAR(soldier.playerHealth->currentHealth, 120, 1e-4);
    EXPECT_NEAR(soldier.playerHealth->maxHealth, 300, 1e-4);
    CastByButton(SkillType::Petrify);
    EXPECT_NEAR(soldier.playerHealth->maxHealth, 300, 1e-4) << "nobody is petrified twice";

    const engine::Vec3 place = soldier.Object().Position();
    // Near enough to strike without moving the soldier, and strong enough to bring down 120 health
    // in three blows of 50. Had the soldier struck even once, the enemy's health would show it.
    Enemy& enemy = Send({.at = {place.x + 1.2f, 0}, .attack = 50});
    driver.Until([&] { return soldier.playerHealth->isDead; }, 6, "he does not fall");
    EXPECT_EQ(enemy.enemyHealth->currentHealth, enemy.enemyHealth->maxHealth) << "he strikes nobody";
    EXPECT_LT((soldier.Object().Position() - place).Length(), 0.3f) << "nor does he walk";
    EXPECT_FALSE(soldier.HasPetrifyState());
}

TEST_F(Petrify, KeepsThemInTheWay)
{
    // The last two share one spot at the lower edge, so they push each other apart, and neither
    // may be pushed out of the field.
    const std::vector<Player*> soldiers = SendSoldiers({{.at = {9, 0}}, {.at = {14, -5.8f}}, {.at = {14, -5.8f}}});
    const engine::Vec3 place = soldiers[0]->Object().Position();
    CastByButton(SkillType::Petrify);
    // These come after the cast and are therefore not stone. They walk along nearly the same line,
    // 0.2 beside it, and have to get past the first one.
    SendSoldiers({{.at = {7, 0.2f}}, {.at = {6, 0.2f}}, {.at = {5, 0.2f}}});
    driver.Wait(8);
    EXPECT_LT((soldiers[0]->Object().Position() - place).Length(), 0.2f) << "whoever walks past pushes him aside";
    for (const Player* atEdge : {soldiers[1], soldiers[2]})
        EXPECT_GE(atEdge->Object().Position().y, -6.05f) << "where no enemy gets";
}

TEST_F(Petrify, EndsWithTheBattle)
{
    const std::vector<Player*> soldiers = SendSoldiers({{.at = {6, 0}}, {.at = {6, 2}}});
    CastByButton(SkillType::Petrify);
    // The cast takes those who are there at that moment; whoever comes later keeps moving.
    const Player& late = SendSoldier({.at = {4, 0}});
    EXPECT_TRUE(soldiers[0]->playerAnimation->IsAnimationStopped());
    EXPECT_FALSE(late.playerAnimation->IsAnimationStopped());
    NewSkillsBattleSkill::ResetBattle();
    for (const Player* soldier : soldiers) {
        EXPECT_FALSE(soldier->HasPetrifyState());
        EXPECT_FALSE(soldier->playerAnimation->IsAnimationStopped());
    }
}

TEST_F(Reflect, SendsEachBlowBackToWhoeverStruck)
{
    const Enemy& enemy = Send({.at = {15, 0}, .health = 1000});
    PlayerHealth& soldier = *SendSoldier({.health = 1000}).playerHealth;
    CastByCard(SkillType::Reflect, 3);
    PlayerHealth& late = *SendSoldier({.at = {4, 0}, .health = 1000}).playerHealth;

    const std::string attacker = enemy.Object().Name();
    // 90 in 3 hits costs the victim 30 for this call. Only the soldier who was there at the cast
    // sends it back; if the late one did so too, the enemy would lose 60.
    for (PlayerHealth* victim : {&soldier, &late})
        victim->TakeDamage({.AttackerName = attacker, .BaseDamage = 90, .HitCount = 3});
    // The name belongs to nobody on the field, so the blow costs the soldier his 10, 40 in all,
    // and has nobody to return to.
    soldier.TakeDamage({.AttackerName = "an arrow of somebody who has fallen", .BaseDamage = 10});
    EXPECT_NEAR(enemy.enemyHealth->currentHealth, 1000 - 30, 1e-4);
    EXPECT_NEAR(soldier.currentHealth, 1000 - 40, 1e-4) << "he takes it in full";
    EXPECT_TRUE(soldier.HasBattleReflectEffect());

    // Winning ends the reflection before its 3 s do. The blow after it hurts the soldier, and the
    // enemy stays at 970.
    GameManager::Instance()->CurBattleType = BattleType::BattleWin;
    driver.Frames(2);
    EXPECT_FALSE(soldier.HasBattleReflectEffect());
    soldier.TakeDamage({.AttackerName = attacker, .BaseDamage = 10});
    EXPECT_NEAR(enemy.enemyHealth->currentHealth, 1000 - 30, 1e-4);
}

} // namespace
} // namespace Corvane
