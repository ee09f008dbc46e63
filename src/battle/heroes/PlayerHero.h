#pragma once

#include "battle/heroes/IHeroSkill.h"
#include "battle/units/Player.h"
#include "boosts/HeroAttribute.h"

#include <map>
#include <memory>
#include <vector>

namespace Corvane
{

// A hero: a soldier with skills of his own, whose equipment makes him stronger, faster and harder to kill.
class PlayerHero : public Player
{
public:
    void Init(const GFPlayerData& data) override;
    void InitHero(int heroId, int starLevel);

    void ApplyAttackSkills(IDamageable& target, double& damage) override;
    void OnBeforeSetAtkHealth(double& attack, double& maxHealth) override;
    double LifeSteal(double damage) override;

    void OnStep() override;

protected:
    void Movespeed(float& speed) override;
    void AttackSpeed(float& speed) override;

private:
    double Bonus(HeroAttribute attribute) const; // 0 without any

    std::vector<std::unique_ptr<IHeroSkill>> heroSkills;
    std::map<HeroAttribute, double> HeroAttList;
};

} // namespace Corvane
