/*
 * Changes a hero's values when a skill is unlocked, or gives him shields over time. The boosts
 * multiply the attack and health in gfPlayer; three of them are permanent, while GodModeSkill
 * counts down in OnUpdate and takes its boost back. MagicShieldSkill works from OnUpdate alone.
 */
#include "battle/heroes/HeroBoostSkills.h"

#include "battle/units/GFPlayer.h"
#include "battle/units/Player.h"
#include "battle/units/PlayerHealth.h"
#include "datatables/ProgressionTables.h"

namespace Corvane
{

AttackBoostSkill::AttackBoostSkill(const DRHeroSkill& row) : HeroSkillBase(row), boost(row.Param1) {}

void AttackBoostSkill::OnUnlock(Player& hero)
{
    hero.HeroSkill_AddAtkSkill(keeptime, atkSound);
    // The boost is a fraction: 0.2 turns an attack of 100 into 120. Several boosts multiply with
    // each other.
    hero.gfPlayer->atk *= 1 + boost;
}

LifeBoostSkill::LifeBoostSkill(const DRHeroSkill& row) : HeroSkillBase(row), boost(row.Param1) {}

void LifeBoostSkill::OnUnlock(Player& hero)
{
    hero.HeroSkill_AddHpSkill(keeptime, atkSound);
    hero.gfPlayer->maxHealth *= 1 + boost;
}

StatBoostSkill::StatBoostSkill(const DRHeroSkill& row) : HeroSkillBase(row), boost(row.Param1) {}

void StatBoostSkill::OnUnlock(Player& hero)
{
    hero.HeroSkill_AddAtkHpSkill(keeptime, atkSound);
    hero.gfPlayer->atk *= 1 + boost;
    hero.gfPlayer->maxHealth *= 1 + boost;
}

GodModeSkill::GodModeSkill(const DRHeroSkill& row)
    : HeroSkillBase(row), duration(row.Param1), atkBoost(row.Param2), hpBoost(row.Param3)
{
}

void GodModeSkill::OnUnlock(Player& hero)
{
    // A second unlock during the boost would multiply again, while OnUpdate divides only once.
    if (active)
        return;
    active = true;
    timer = duration;
    hero.gfPlayer->atk *= 1 + atkBoost;
    hero.gfPlayer->maxHealth *= 1 + hpBoost;
    hero.HeroSkill_GodModeSkill(keeptime, atkSound);
}

// He had taken his attack and health with the boost in them.
void GodModeSkill::OnUpdate(Player& hero, float deltaTime)
{
    if (!active || (timer -= deltaTime) > 0)
        return;
    active = false;
    hero.gfPlayer->atk /= 1 + atkBoost;
    hero.gfPlayer->maxHealth /= 1 + hpBoost;
    hero.playerHealth->atk /= 1 + atkBoost;
    // The inverse of the boost: with hpBoost at 0.25 the factor is 0.8, which brings 125 back to
    // 100.
    hero.playerHealth->ScaleMaxHealth(1 / (1 + hpBoost));
    hero.DecGodModeSkill();
}

// The first shield comes with him.
MagicShieldSkill::MagicShieldSkill(const DRHeroSkill& row) : HeroSkillBase(row), cooldown(row.Param1), timer(row.Param1)
{
}

void MagicShieldSkill::OnUpdate(Player& hero, float deltaTime)
{
    timer += deltaTime;
    // The timer starts at the full cooldown, so the first update already passes this test.
    // Afterwards it counts from zero, and time beyond the cooldown is not carried over.
    if (timer < cooldown)
        return;
    timer = 0;
    hero.playerHealth->AddShield(1, atkSound);
}

} // namespace Corvane
