// Bosses strike, strike, and use their skill; and who counts when they fall.

#include "battle/GameManager.h"
#include "battle/enemies/Field.h"
#include "battle/entities/EntityExtension.h"
#include "battle/units/EnemyHealth.h"
#include "battle/units/GFEnemy.h"
#include "core/GameEntry.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"

namespace Corvane
{
namespace
{

constexpr int MammothKing = 29901, BoneShaman = 29902;

// The level is set by the base class first. The need of 100 falls keeps the few kills of these
// tests from deciding the battle.
class Bosses : public Field
{
protected:
    Bosses() : Field(LevelType::BossLevel) { BattleState::defeatNeed = 100; }

    // Finds those whom the shaman has called by the name of their asset, which ends in the number
    // that his skill info begins with.
    static std::vector<Enemy*> Called()
    {
        std::vector<Enemy*> called;
        for (const auto& entity : GameEntry::Entity->GetAllLoadedEntities())
            if (auto* unit = dynamic_cast<GFEnemy*>(entity.Get());
                unit && unit->EntityAssetName().ends_with("29903.json"))
                called.push_back(unit->Object().Get<Enemy>());
        return called;
    }

    static void Kill(Enemy& enemy) { enemy.enemyHealth->TakeDamage({.AttackerName = "", .BaseDamage = 1e9}); }
};

TEST_F(Bosses, UseTheirSkillInTheRhythmOfTheirLevel)
{
    const PlayerHealth& victim = SendVictim({8, 0});
    Send({.id = MammothKing, .at = {12, 0}, .attack = 10, .health = 1e6, .bossSkill = 1, .skillInfo = "250.5"});
    const std::vector<Hit> hits = Watch(victim, 20);
    ASSERT_GE(hits.size(), 7u);
    // Every third blow is the skill, so those at index 2 and 5 do 250.5 and the others 10.
    for (size_t i = 0; i < 7; ++i)
        EXPECT_EQ(hits[i].damage, i % 3 == 2 ? 250.5 : 10) << "blow " << i + 1;
    EXPECT_NEAR(hits[1].time - hits[0].time, 2, 0.05);
    EXPECT_NEAR(hits[3].time - hits[2].time, 2.4, 0.05) << "the skill takes longer";
}

// Those whom he calls do not count when they fall, and neither does his object in another life.
TEST_F(Bosses, CallForHelp)
{
    const PlayerHealth& victim = SendVictim({8, 0});
    // The skill info holds three parts: whom he calls, their attack of 8.5 and their health of 54.
    Enemy& shaman = Send(
        {.id = BoneShaman, .at = {12, 0}, .attack = 10, .health = 1e6, .bossSkill = 2, .skillInfo = "29903|8.5|54"});
    driver.Until([] { return !Called().empty(); }, 15, "nobody comes");
    const std::vector<Enemy*> called = Called();
    ASSERT_EQ(called.size(), 3u);
    // The calling takes the place of the third blow, so by now the victim has lost 2 times 10.
    EXPECT_NEAR(victim.currentHealth, 1e9 - 20, 1e-3) << "two blows came before";
    for (Enemy* enemy : called) {
        EXPECT_EQ(enemy->enemyHealth->atk, 8.5);
        EXPECT_EQ(enemy->enemyHealth->maxHealth, 54);
        EXPECT_LT((enemy->Object().Position() - shaman.Object().Position()).XY().Length(), 3);
    }
    driver.Wait(3);
    for (size_t i = 0; i < 3; ++i) {
        // Each is compared with the next one around the ring, which covers the three pairs: 0 and
        // 1, 1 and 2, 2 and 0.
        const engine::Vec3 way = called[i]->Object().Position() - called[(i + 1) % 3]->Object().Position();
        EXPECT_GT(way.XY().Length(), 0.3f) << "they stand in one place";
    }

    // Counting starts from 0 here, so the single fall counted below can only be that of the
    // shaman.
    BattleState::SetDefeatCur(0);
    for (Enemy* enemy : called)
        Kill(*enemy);
    EXPECT_EQ(BattleState::defeatCur, 0);
    double reported = 0;
    const engine::Subscription listener =
        BattleState::OnBossHpUpdate.Subscribe([&](double damage) { reported += damage; });
    Kill(shaman);
    EXPECT_EQ(BattleState::defeatCur, 1);
    // The damage is reported as it was dealt, not cut down to the 1e6 health he had.
    EXPECT_EQ(reported, 1e9);

    // The same object now returns without a skill and outside a boss level. Had it kept its boss
    // nature, the 1 damage below would be added to what was reported.
    GameManager::Instance()->SetCurLevelType(LevelType::MainLevel);
    Enemy& plain = Send({.id = BoneShaman});
    ASSERT_EQ(&plain, &shaman) << "he should come from the pool";
    plain.enemyHealth->TakeDamage({.BaseDamage = 1});
    EXPECT_EQ(reported, 1e9);
}

// The rhythm begins anew with each life.
TEST_F(Bosses, BeginWithABlow)
{
    const PlayerHealth& victim = SendVictim({8, 0});
    const Foe boss{.id = MammothKing, .at = {11, 0}, .attack = 10, .health = 1e6, .bossSkill = 1, .skillInfo = "99"};
    Enemy& first = Send(boss);
    double health = victim.currentHealth;
    // Two blows of 10 bring him to the point where his skill is due. If the count survived the
    // pool, the first hit of his next life would be 99 instead of 10.
    driver.Until([&] { return victim.currentHealth <= health - 20; }, 10, "he did not strike twice");
    GameEntry::Entity->HideEntity(*first.Object().Get<GFEnemy>());
    ASSERT_EQ(&Send(boss), &first) << "he should come from the pool";
    const std::vector<Hit> hits = Watch(victim, 6);
    ASSERT_GE(hits.size(), 2u);
    EXPECT_EQ(hits[0].damage, 10);
}

TEST_F(Bosses, WithANonsensicalSkillAreReported)
{
    // This must come before he is sent, because the complaint is made while he appears. The comma
    // makes the number unreadable, yet he remains a boss.
    driver.Allow("The skill of boss 29901 is unreadable");
    EXPECT_TRUE(Send({.id = MammothKing, .bossSkill = 1, .skillInfo = "1,5"}).IsBossUnit());
}

} // namespace
} // namespace Corvane
