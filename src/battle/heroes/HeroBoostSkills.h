#pragma once

#include "battle/heroes/HeroSkillBase.h"

// What makes a hero stronger by itself, without a blow.
namespace Corvane
{

class AttackBoostSkill : public HeroSkillBase
{
public:
    explicit AttackBoostSkill(const DRHeroSkill& row);
    void OnUnlock(Player& hero) override;

private:
    const float boost; // a share, as in the next two
};

class LifeBoostSkill : public HeroSkillBase
{
public:
    explicit LifeBoostSkill(const DRHeroSkill& row);
    void OnUnlock(Player& hero) override;

private:
    const float boost;
};

// Both of them.
class StatBoostSkill : public HeroSkillBase
{
public:
    explicit StatBoostSkill(const DRHeroSkill& row);
    void OnUnlock(Player& hero) override;

private:
    const float boost;
};

// He enters the field much stronger than he is, and stays so for a while.
class GodModeSkill : public HeroSkillBase
{
public:
    explicit GodModeSkill(const DRHeroSkill& row);
    void OnUnlock(Player& hero) override;
    void OnUpdate(Player& hero, float deltaTime) override;

private:
    const float duration, atkBoost, hpBoost;
    bool active = false;
    float timer = 0;
};

// A shield that swallows one attack, at once and then again and again.
class MagicShieldSkill : public HeroSkillBase
{
public:
    explicit MagicShieldSkill(const DRHeroSkill& row);
    void OnUpdate(Player& hero, float deltaTime) override;

private:
    const float cooldown;
    float timer;
};

} // namespace Corvane
