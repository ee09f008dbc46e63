// The black hole, and what happens when there are two.

#include "battle/entities/Effect.h"
#include "battle/skills/NewSkillsBattleSkill.h"
#include "battle/skills/SkillField.h"
#include "battle/units/EnemyHealth.h"
#include "battle/units/GFEnemy.h"
#include "battle/units/GFPlayer.h"
#include "core/GameEntry.h"

#include <algorithm>

namespace Corvane
{
namespace
{

class BlackHole : public SkillField
{
protected:
    // Measured in the plane only; a difference in z does not count.
    static float WayFrom(engine::Vec3 centre, const Enemy& enemy)
    {
        return (enemy.Object().Position() - centre).XY().Length();
    }
    static bool IsHeld(const Enemy& enemy) { return enemy.heldBy != 0; }

    // Tests place enemies relative to this point, so they hold wherever the middle of the field
    // is.
    const engine::Vec3 m_Centre = NewSkillsBattleSkill::GetBattlefieldCenter();
};

TEST_F(BlackHole, DrawsInHurtsAndThrows)
{
    const float x = m_Centre.x;
    // Three reasons to be taken or not: the first is within reach, the second stands 9 to the side
    // and is not, the third is nearest along x but a boss.
    const std::vector<Enemy*> enemies = SendEnemies({{.at = {x + 5, 2}, .health = 1e6},
                                                     {.at = {x + 9, 0}, .health = 1e6},
                                                     {.at = {x + 3, -2}, .health = 1e6, .bossSkill = 1}});
    const Enemy& victim = *enemies[0];
    const double attack = SkillCast::GetSkillAttack();
    const double strength = CastByButton(SkillType::BlackHole);
    EXPECT_TRUE(IsHeld(victim));
    EXPECT_FALSE(IsHeld(*enemies[1])) << "he is too far away";
    EXPECT_FALSE(IsHeld(*enemies[2])) << "a boss stands above it";
    const auto isSeen = [] {
        return std::ranges::any_of(GameEntry::Entity->GetAllLoadedEntities(), [](const auto& entity) {
            const auto* effect = dynamic_cast<const Effect*>(entity.Get());
            return effect && effect->CurrentEffectTypeId() == 90115;
        });
    };
    const float before = WayFrom(m_Centre, victim);
    // The enemy is held at once but moves only when the hole's effect is loaded. His first move is
    // a jump that sets him 2 from the centre, wherever he stood before.
    driver.Until([&] { return WayFrom(m_Centre, victim) != before; }, 0.1, "nobody is drawn in");
    EXPECT_TRUE(isSeen()) << "nobody jumps before the hole is there";
    EXPECT_NEAR(WayFrom(m_Centre, victim), 2, 0.1);

    // Each beat does a third of attack times strength, one second apart. Two fall within these
    // 2.95 s and the third in the 0.7 s after, which makes the whole sum. Meanwhile he is drawn
    // from 2 down to 0.35.
    const std::vector<Hit> hits = Watch(*victim.enemyHealth, 2.95);
    ASSERT_EQ(hits.size(), 2u);
    EXPECT_NEAR(hits[0].damage, attack * strength / 3, 1e-3);
    EXPECT_NEAR(hits[1].time - hits[0].time, 1, 0.02);
    EXPECT_NEAR(WayFrom(m_Centre, victim), 0.35, 0.05);
    driver.Wait(0.7);
    EXPECT_NEAR(1e6 - victim.enemyHealth->currentHealth, attack * strength, 1e-3);
    // The end throws him outwards by 2, from 0.35 to 2.35, and lets him go.
    EXPECT_NEAR(WayFrom(m_Centre, victim), 2.35, 0.1);
    EXPECT_FALSE(IsHeld(victim));
    driver.Wait(1);
    EXPECT_LT(victim.rb->Velocity().x, -0.1f) << "he finds back";
}

// The later one takes all; the older one's end frees nobody.
TEST_F(BlackHole, TwoShareNobody)
{
    const std::vector<Enemy*> enemies =
        SendEnemies({{.at = {m_Centre.x - 1, 1}, .health = 1e6}, {.at = {m_Centre.x + 9, 0}, .health = 1e6}});
    // This hole gets hold of the enemy 9 away, who is out of reach for the button's hole. When the
    // button's hole opens 2 s later, it can take him only because he has been pulled in by then.
    CastByCard(SkillType::BlackHole, 3);
    driver.Wait(2);
    EXPECT_TRUE(IsHeld(*enemies[1]));
    CastByButton(SkillType::BlackHole);
    EXPECT_TRUE(IsHeld(*enemies[0]));
    EXPECT_TRUE(IsHeld(*enemies[1])) << "he was drawn near";
    // Now the first hole is 4 s old and closed, the second 2 s old and open. Closing must release
    // only those whom the closing hole still holds, and by now the second holds both.
    driver.Wait(2);
    for (const Enemy* enemy : enemies) {
        EXPECT_TRUE(IsHeld(*enemy)) << "the first hole has closed";
        EXPECT_LT(WayFrom(m_Centre, *enemy), 2);
    }
    // The second hole is 3.8 s old here and has closed as well.
    driver.Wait(1.8);
    for (const Enemy* enemy : enemies)
        EXPECT_FALSE(IsHeld(*enemy));
}

// Whoever comes from the pool is under no skill of the one before him, and no hole hurts or moves him.
TEST_F(BlackHole, AnObjectForgetsWhoItWas)
{
    // Both are put under skills and hidden while charm and reflection, cast for 60 s, still have
    // long to run. Whatever is not cleared on the way through the pool would show on the next
    // pair.
    Enemy& first = Send({.at = m_Centre.XY()});
    Player& soldier = SendSoldier({});
    CastByCard(SkillType::BlackHole, 3);
    CastByCard(SkillType::Chaos, 60);
    CastByCard(SkillType::Reflect, 60);
    GameEntry::Entity->HideEntity(*first.Object().Get<GFEnemy>());
    GameEntry::Entity->HideEntity(*soldier.gfPlayer);

    const Enemy& enemy = Send({.at = {18, 3}, .health = 1000});
    Player& next = SendSoldier({.at = {3, 0}, .health = 1000});
    ASSERT_EQ(&enemy, &first) << "they should come from the pool";
    ASSERT_EQ(&next, &soldier);
    EXPECT_FALSE(IsHeld(enemy));
    EXPECT_FALSE(enemy.IsCharmed());
    driver.Wait(1);
    // He walks along x, so any change in y would be the pull of a hole.
    EXPECT_EQ(enemy.Object().Position().y, 3);
    EXPECT_EQ(enemy.enemyHealth->currentHealth, 1000);
    // If the soldier still had the reflection of the one before him, this blow would cost the
    // enemy 10.
    next.playerHealth->TakeDamage({.AttackerName = enemy.Object().Name(), .BaseDamage = 10});
    EXPECT_EQ(enemy.enemyHealth->currentHealth, 1000);
}

} // namespace
} // namespace Corvane
