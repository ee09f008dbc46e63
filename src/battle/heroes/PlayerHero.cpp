/*
 * Adds two things to a player unit: a list of skills and a map of equipment bonuses. InitHero
 * builds the skills, which then get every step and attack in list order, so damage changed by one
 * skill is what the next one sees. The bonuses are shares that scale attack, health and speeds.
 */
#include "battle/heroes/PlayerHero.h"

#include "battle/heroes/HeroSkillFactory.h"
#include "collection/PlayerAttributeManager.h"
#include "engine/base/Clock.h"

namespace Corvane
{

REGISTER_COMPONENT(PlayerHero);

void PlayerHero::Init(const GFPlayerData& data)
{
    HeroAttList = PlayerAttributeManager::GetHeroEquipmentBoosts(data.HeroId); // his speeds depend on it
    Player::Init(data);
    InitHero(data.HeroId, data.Star);
}

void PlayerHero::InitHero(int heroId, int starLevel)
{
    heroSkills = HeroSkillFactory::CreateSkills(heroId, starLevel);
    for (const auto& skill : heroSkills)
        if (skill->UnlockStar() <= starLevel)
            skill->OnUnlock(*this);
}

void PlayerHero::OnStep()
{
    Player::OnStep();
    for (const auto& skill : heroSkills)
        skill->OnUpdate(*this, engine::Clock::Delta());
}

void PlayerHero::ApplyAttackSkills(IDamageable& target, double& damage)
{
    for (const auto& skill : heroSkills)
        skill->OnAttack(*this, target, damage);
}

double PlayerHero::Bonus(HeroAttribute attribute) const
{
    // An attribute that is missing counts as 0, which leaves the value as it was: a share of 0.2
    // turns an attack of 100 into 120, none keeps it at 100.
    const auto bonus = HeroAttList.find(attribute);
    return bonus == HeroAttList.end() ? 0 : bonus->second;
}

void PlayerHero::OnBeforeSetAtkHealth(double& attack, double& maxHealth)
{
    attack *= 1 + Bonus(HeroAttribute::heroDamage);
    maxHealth *= 1 + Bonus(HeroAttribute::heroHealth);
}

void PlayerHero::Movespeed(float& speed)
{
    speed = static_cast<float>((1 + Bonus(HeroAttribute::moveSpeed)) * speed);
}

void PlayerHero::AttackSpeed(float& speed)
{
    speed = static_cast<float>((1 + Bonus(HeroAttribute::attackSpeed)) * speed);
}

double PlayerHero::LifeSteal(double damage)
{
    return damage * Bonus(HeroAttribute::lifeSteal);
}

} // namespace Corvane
