#pragma once

#include "battle/heroes/HeroSkillBase.h"
#include "engine/base/Math.h"
#include "engine/scene/Routine.h"

// What may happen as a hero's blow lands. Each skill rolls its own dice at every blow.
namespace Corvane
{

class TargetRef;

class HeroAttackSkill : public HeroSkillBase
{
public:
    void OnAttack(Player& hero, IDamageable& target, double& damage) final;

protected:
    explicit HeroAttackSkill(const DRHeroSkill& row);

    virtual bool IsReady() const { return true; } // before the dice
    virtual void Happen(Player& hero, IDamageable& target, double& damage) = 0;

    const bool effectBase; // whether he shows it
    const float atkDelay;  // until it hits

private:
    const float chance;
};

// He rages: his attack is doubled for a while, from the next blow on.
class BerserkSkill : public HeroAttackSkill
{
public:
    explicit BerserkSkill(const DRHeroSkill& row);
    void OnUpdate(Player& hero, float deltaTime) override;

private:
    bool IsReady() const override { return !isActive; }
    void Happen(Player& hero, IDamageable& target, double& damage) override;

    const float duration;
    bool isActive = false;
    float timer = 0;
};

class DoubleDamageSkill : public HeroAttackSkill
{
public:
    explicit DoubleDamageSkill(const DRHeroSkill& row) : HeroAttackSkill(row) {}

private:
    void Happen(Player& hero, IDamageable& target, double& damage) override;
};

class StunSkill : public HeroAttackSkill
{
public:
    explicit StunSkill(const DRHeroSkill& row);

private:
    void Happen(Player& hero, IDamageable& target, double& damage) override;

    const float stunDuration;
};

// A smaller copy of himself fights beside him for a while.
class CloneSkill : public HeroAttackSkill
{
public:
    explicit CloneSkill(const DRHeroSkill& row);

private:
    void Happen(Player& hero, IDamageable& target, double& damage) override;

    const float atkHpFactor, cloneDuration;
};

// A second hit on the same target.
class ElectricOrbSkill : public HeroAttackSkill
{
public:
    explicit ElectricOrbSkill(const DRHeroSkill& row);

private:
    void Happen(Player& hero, IDamageable& target, double& damage) override;
    engine::Routine Strike(Player& hero, TargetRef target);

    const float damageFactor;
};

// Hits everybody around the target, and throws them back.
class KnockbackAreaSkill : public HeroAttackSkill
{
public:
    explicit KnockbackAreaSkill(const DRHeroSkill& row);

private:
    void Happen(Player& hero, IDamageable& target, double& damage) override;
    engine::Routine Strike(Player& hero, engine::Vec2 place);

    const float radius, damageFactor;
};

// Wounds everybody around the target, the target too.
class BleedAreaSkill : public HeroAttackSkill
{
public:
    explicit BleedAreaSkill(const DRHeroSkill& row);

private:
    void Happen(Player& hero, IDamageable& target, double& damage) override;
    engine::Routine Strike(Player& hero, engine::Vec2 place);

    const float radius, damageFactor;
    const bool effectTraget; // without it nobody is wounded
};

// Lightning in the target that leaps over to everybody around it, and spares the target itself.
class LightningStrikeSkill : public HeroAttackSkill
{
public:
    explicit LightningStrikeSkill(const DRHeroSkill& row);

private:
    void Happen(Player& hero, IDamageable& target, double& damage) override;
    engine::Routine Strike(Player& hero, TargetRef target, engine::Vec2 place);

    const float radius, damageFactor;
};

} // namespace Corvane
