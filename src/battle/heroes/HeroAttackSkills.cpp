/*
 * Carries out the skills that may go off when a hero strikes. OnAttack rolls the dice and calls
 * the skill's Happen, which either acts at once, on the hero, the target or the blow's damage, or
 * starts a Strike routine that waits atkDelay and then hits. The area skills note the target's
 * place at the blow and look for victims there only after the delay. Berserk alone keeps state
 * between blows and needs OnUpdate to end it.
 */
#include "battle/heroes/HeroAttackSkills.h"

#include "battle/bases/EnemyBase.h"
#include "battle/combat/Victims.h"
#include "battle/units/Enemy.h"
#include "battle/units/GFPlayer.h"
#include "battle/units/Player.h"
#include "battle/units/PlayerHealth.h"
#include "datatables/ProgressionTables.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"

#include <algorithm>

using namespace engine;

namespace Corvane
{
namespace
{

constexpr int BleedTicks = 5;
constexpr float ThrowDistance = 3, ThrowEnd = 21; // nobody is thrown behind the enemy's house

// Null when the target has no such component; this is how the skills tell an Enemy from an
// EnemyBase.
template <class T>
T* As(const IDamageable& target)
{
    return target.GetTransform().Get<T>();
}

// Reads the hero's attack at the moment of the call. The Strike routines call it after their
// delay, so a rage that began or ended meanwhile counts.
DamageData SkillHit(const Player& hero, double factor)
{
    return {.AttackerName = hero.Object().Name(),
            .BaseDamage = hero.playerHealth->atk * factor,
            .PositionZ = hero.Object().Position().z};
}

Vec2 PlaceOf(const IDamageable& target)
{
    return target.GetTransform().Position().XY();
}

} // namespace

// The routines below belong to the hero and end as he leaves; his skills live until he comes back.

HeroAttackSkill::HeroAttackSkill(const DRHeroSkill& row)
    : HeroSkillBase(row), effectBase(row.EffectBase != 0), atkDelay(row.AtkDelay), chance(row.Param1)
{
}

void HeroAttackSkill::OnAttack(Player& hero, IDamageable& target, double& damage)
{
    // A skill that is not ready does not roll at all. With a chance of 0.25 about one blow in four
    // sets it off.
    if (IsReady() && Random::Range(0.0f, 1.0f) < chance)
        Happen(hero, target, damage);
}

// --- on himself -----------------------------------------------------------------------------------------------------

BerserkSkill::BerserkSkill(const DRHeroSkill& row) : HeroAttackSkill(row), duration(row.Param2) {}

void BerserkSkill::Happen(Player& hero, IDamageable&, double&)
{
    if (effectBase)
        hero.HeroSkill_BerserkSkill(keeptime);
    PlaySkillSound();
    isActive = true;
    timer = duration;
    // Both copies of his attack are doubled here and must be halved together in OnUpdate. IsReady
    // keeps a second rage from starting before that, so the doubling never stacks.
    hero.gfPlayer->atk *= 2;
    hero.playerHealth->atk *= 2;
}

void BerserkSkill::OnUpdate(Player& hero, float deltaTime)
{
    // The timer runs only while he rages, as the first test cuts the second short.
    if (!isActive || (timer -= deltaTime) > 0)
        return;
    isActive = false;
    // Dividing, rather than putting an old value back, keeps other changes made meanwhile: 10
    // doubled to 20 and raised by half to 30 ends at 15.
    hero.gfPlayer->atk /= 2;
    hero.playerHealth->atk /= 2;
}

void DoubleDamageSkill::Happen(Player& hero, IDamageable&, double& damage)
{
    if (effectBase)
        hero.HeroSkill_DoubleDamage(keeptime);
    PlaySkillSound();
    // The damage is passed by reference, so this changes the very blow that is landing.
    damage *= 2;
}

CloneSkill::CloneSkill(const DRHeroSkill& row)
    : HeroAttackSkill(row), atkHpFactor(row.Param2), cloneDuration(row.Param3)
{
}

void CloneSkill::Happen(Player& hero, IDamageable&, double&)
{
    PlaySkillSound();
    hero.HeroSkill_Clone(atkHpFactor, cloneDuration);
}

// --- on the target --------------------------------------------------------------------------------------------------

StunSkill::StunSkill(const DRHeroSkill& row) : HeroAttackSkill(row), stunDuration(row.Param2) {}

void StunSkill::Happen(Player&, IDamageable& target, double&)
{
    if (auto* enemy = As<Enemy>(target))
        enemy->HeroSkill_Stun(stunDuration, atkSound);
    else
        Log::Info("StunSkill: there is nobody to stun");
}

ElectricOrbSkill::ElectricOrbSkill(const DRHeroSkill& row) : HeroAttackSkill(row), damageFactor(row.Param2) {}

void ElectricOrbSkill::Happen(Player& hero, IDamageable& target, double&)
{
    PlaySkillSound();
    hero.StartRoutine(Strike(hero, target));
}

Routine ElectricOrbSkill::Strike(Player& hero, TargetRef target)
{
    if (auto* enemy = As<Enemy>(*target.Get()))
        enemy->HeroSkill_ElectricOrb(keeptime);
    co_await Seconds(atkDelay);
    // The target may have fallen during the delay, so it is asked for again and not hit if it no
    // longer stands.
    if (IDamageable* victim = target.Standing())
        victim->TakeDamage(SkillHit(hero, damageFactor));
}

// --- around the target ----------------------------------------------------------------------------------------------

KnockbackAreaSkill::KnockbackAreaSkill(const DRHeroSkill& row)
    : HeroAttackSkill(row), radius(row.Param2), damageFactor(row.Param3)
{
}

void KnockbackAreaSkill::Happen(Player& hero, IDamageable& target, double&)
{
    if (effectBase)
        hero.HeroSkill_KnockbackArea(keeptime);
    PlaySkillSound();
    // The place is passed by value: the strike lands where the target stood at the blow, even if
    // it has walked on.
    hero.StartRoutine(Strike(hero, PlaceOf(target)));
}

Routine KnockbackAreaSkill::Strike(Player& hero, Vec2 place)
{
    co_await Seconds(atkDelay);
    ForEachVictim(place, radius, hero.GetTargetLayer(), [&](IDamageable& victim) {
        victim.TakeDamage(SkillHit(hero, damageFactor));
        auto* enemy = As<Enemy>(victim);
        // Damage comes first, so those it kills are not thrown. Victims other than an Enemy are
        // hurt but stay where they are. An enemy at x = 10 goes to 13, one at 19.5 only to 21.
        if (enemy && !victim.IsDead())
            enemy->HeroSkill_KnockbackArea(std::min(PlaceOf(victim).x + ThrowDistance, ThrowEnd));
    });
}

BleedAreaSkill::BleedAreaSkill(const DRHeroSkill& row)
    : HeroAttackSkill(row), radius(row.Param2), damageFactor(row.Param4), effectTraget(row.EffectTraget != 0)
{
}

void BleedAreaSkill::Happen(Player& hero, IDamageable& target, double&)
{
    hero.StartRoutine(Strike(hero, PlaceOf(target)));
}

Routine BleedAreaSkill::Strike(Player& hero, Vec2 place)
{
    co_await Seconds(atkDelay);
    PlaySkillSound();
    // The sound is played either way; only the wounds depend on this flag.
    if (!effectTraget)
        co_return;
    // The factor is for the whole bleeding and is split over the ticks: with an attack of 100 and
    // a factor of 1.5, each of the 5 ticks carries 30.
    const DamageData hit = SkillHit(hero, damageFactor / BleedTicks);
    ForEachVictim(place, radius, hero.GetTargetLayer(), [&](IDamageable& victim) {
        if (auto* enemy = As<Enemy>(victim))
            enemy->HeroSkill_BleedArea(keeptime, BleedTicks, hit);
        else if (auto* base = As<EnemyBase>(victim))
            base->HeroSkill_BleedArea(keeptime, BleedTicks, hit);
    });
}

LightningStrikeSkill::LightningStrikeSkill(const DRHeroSkill& row)
    : HeroAttackSkill(row), radius(row.Param2), damageFactor(row.Param3)
{
}

void LightningStrikeSkill::Happen(Player& hero, IDamageable& target, double&)
{
    if (effectBase) {
        // Units and bases show the effect through methods of their own; any other target shows
        // none.
        if (auto* enemy = As<Enemy>(target))
            enemy->HeroSkill_LightningStrikeRange(keeptime);
        else if (auto* base = As<EnemyBase>(target))
            base->HeroSkill_LightningStrikeRange(keeptime);
    }
    PlaySkillSound();
    hero.StartRoutine(Strike(hero, target, PlaceOf(target)));
}

Routine LightningStrikeSkill::Strike(Player& hero, TargetRef target, Vec2 place)
{
    co_await Seconds(atkDelay);
    ForEachVictim(place, radius, hero.GetTargetLayer(), [&](IDamageable& victim) {
        // The target is known by its address. It is left out because it has already taken the blow
        // that set off the lightning.
        if (&victim != target.Get())
            victim.TakeDamage(SkillHit(hero, damageFactor));
    });
}

} // namespace Corvane
