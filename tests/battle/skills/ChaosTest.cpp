// Who fights whom under a charm, and for how long.

#include "battle/bases/BaseManager.h"
#include "battle/skills/NewSkillsBattleSkill.h"
#include "battle/skills/SkillField.h"
#include "battle/units/EnemyAnimation.h"
#include "battle/units/EnemyHealth.h"
#include "battle/units/GFEnemy.h"

namespace Corvane
{
namespace
{

using Chaos = SkillField;

// Asks each attacker directly for a target, with no frames run in between, so nobody walks or
// strikes while the pairs are tried. The charm of 100 s stays in force for the whole table.
TEST_F(Chaos, DecidesWhoFightsWhom)
{
    Player& soldier = SendSoldier({.health = 1e9});
    const std::vector<Enemy*> enemies =
        SendEnemies({{.at = {13, 0}}, {.at = {14, 0}}, {.at = {20, 0}}, {.at = {21, 0}}});
    Enemy &charmed = *enemies[0], &otherCharmed = *enemies[1], &enemy = *enemies[2], &otherEnemy = *enemies[3];
    enemy.Object().SetPosition({200, 0}); // out of the way: a cast takes all four
    otherEnemy.Object().SetPosition({200, 0});
    CastByCard(SkillType::Chaos, 100);
    // All four were charmed by the cast; ending it for two leaves a pair of each kind.
    enemy.EndCharm();
    otherEnemy.EndCharm();

    auto& home = *BaseManager::Instance()->PlayerBase->Object().Get<IDamageable>();
    auto& theirs = *BaseManager::Instance()->EnemyBase->Object().Get<IDamageable>();
    const struct
    {
        const char* what;
        BaseCharacter& attacker;
        // Units and bases are both reached through IDamageable, so one table can hold every kind
        // of pair.
        IDamageable& target;
        bool fights;
    } cases[] = {
        {"a soldier and an enemy", soldier, *enemy.enemyHealth, true},
        {"a soldier and a charmed one", soldier, *charmed.enemyHealth, false},
        {"a soldier and the enemy's base", soldier, theirs, true},
        {"a soldier and his own base", soldier, home, false},
        {"an enemy and a soldier", enemy, *soldier.playerHealth, true},
        {"an enemy and another", enemy, *otherEnemy.enemyHealth, false},
        {"an enemy and a charmed one", enemy, *charmed.enemyHealth, true},
        {"an enemy and the player's base", enemy, home, true},
        {"an enemy and his own base", enemy, theirs, false},
        {"a charmed one and a soldier", charmed, *soldier.playerHealth, false},
        {"a charmed one and an enemy", charmed, *enemy.enemyHealth, true},
        {"a charmed one and another", charmed, *otherCharmed.enemyHealth, false},
        {"a charmed one and the player's base", charmed, home, false},
    };
    // Grows by 20 for each unit in each case and never goes back. In the first case the enemies go
    // to 120, 140, 160 and 180 and the soldier to 200, so nobody stands near the pair that is
    // tested.
    float away = 100;
    for (const auto& pair : cases) {
        for (const Enemy* one : enemies) // one alone in the wide
            one->Object().SetPosition({away += 20, 0});
        soldier.Object().SetPosition({away += 20, 0});
        // The position is read only after everybody has been moved. The attacker then goes 1
        // beside a unit, or right onto a building, so distance is no reason to find nothing.
        const engine::SceneObject& target = pair.target.GetTransform();
        if (pair.target.IsBuilding())
            pair.attacker.Object().SetPosition(target.Position());
        else
            pair.attacker.Object().SetPosition(target.Position() + engine::Vec3(1, 0));
        // The exact target is compared, not merely whether there is one: a neighbour picked by
        // mistake fails too, and a pair that does not fight must yield null.
        EXPECT_EQ(pair.attacker.AgainSearchTarget(), pair.fights ? &pair.target : nullptr) << pair.what;
    }
}

TEST_F(Chaos, TheirSplashSparesTheirComrades)
{
    constexpr int barrelMan = 20406;
    // The other three have an attack of 0, so any loss of health comes from the first one. All
    // stand within about 1.41 of him, close enough for a splash to reach more than his target.
    const std::vector<Enemy*> enemies = SendEnemies({{.id = barrelMan, .at = {12, 0}},
                                                     {.at = {12, 1}, .attack = 0},
                                                     {.at = {13, 0}, .attack = 0},
                                                     {.at = {13, 1}, .attack = 0}});
    CastByCard(SkillType::Chaos, 100);
    // The first two stay charmed and the last two become his enemies again.
    for (const size_t uncharmed : {2, 3})
        enemies[uncharmed]->EndCharm();
    const auto isHurt = [](const Enemy* enemy) { return enemy->enemyHealth->currentHealth < 100; };
    driver.Until([&] { return std::ranges::any_of(enemies, isHurt); }, 10, "he strikes nobody");
    // Exactly one is hurt. Neither his charmed comrade nor the second uncharmed one beside the
    // target may lose anything.
    EXPECT_EQ(std::ranges::count_if(enemies, isHurt), 1) << "the one whom he struck";
}

TEST_F(Chaos, CharmsTheNearestFourAndNoBoss)
{
    // Sent out of order on purpose of the result: without the boss at 14, the nearest four stand
    // at 15, 16, 17 and 18, which are the indices 2, 3, 5 and 6 and give "0011011". A choice by
    // order of sending would give another string.
    const std::vector<Enemy*> enemies = SendEnemies({{.at = {14, -3}, .bossSkill = 1},
                                                     {.at = {19, -2}},
                                                     {.at = {15, -1}},
                                                     {.at = {16, 0}},
                                                     {.at = {20, 1}},
                                                     {.at = {17, 2}},
                                                     {.at = {18, 3}}});
    const auto charmed = [&] {
        std::string who;
        for (const Enemy* enemy : enemies)
            who += enemy->enemyAnimation->IsCharmedPurple() ? '1' : '0';
        return who;
    };
    CastByButton(SkillType::Chaos);
    // The colour is read from the animation, which gets two frames to follow the charm, here and
    // after the reset.
    driver.Frames(2);
    EXPECT_EQ(charmed(), "0011011");
    NewSkillsBattleSkill::ResetBattle();
    driver.Frames(2);
    EXPECT_EQ(charmed(), "0000000");
}

TEST_F(Chaos, EndsInTime)
{
    Enemy& enemy = Send({.at = {12, 0}});
    CastByCard(SkillType::Chaos, 3);
    driver.Wait(2);
    EXPECT_GT(enemy.rb->Velocity().x, 0) << "he walks to his own base";
    // Cast again at 2 s for another 3 s. At 4.9 s the first charm would long be over, so being
    // charmed still proves the new start; at 5.1 s the second one has run out too.
    CastByCard(SkillType::Chaos, 3);
    driver.Wait(2.9);
    EXPECT_TRUE(enemy.IsCharmed()) << "the second cast began it anew";
    // One child is his own and one is the effect. A second cast that added another effect would
    // make three.
    EXPECT_EQ(enemy.Object().ChildCount(), 2u) << "with one effect";
    driver.Wait(0.2);
    EXPECT_FALSE(enemy.IsCharmed());
    EXPECT_FALSE(enemy.enemyAnimation->IsCharmedPurple());
    EXPECT_EQ(enemy.Object().ChildCount(), 1u);
    // Free again, he turns round and walks towards smaller x, against the soldiers.
    EXPECT_LT(enemy.rb->Velocity().x, 0);
}

} // namespace
} // namespace Corvane
