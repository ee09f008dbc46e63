#include "collection/PlayerAttributeManager.h"

#include "collection/TotalAttributeManager.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "heroes/equipment/HeroEquipmentManager.h"
#include "state/CurrencyManager.h"

using engine::Log;

namespace Corvane
{
namespace
{

bool RollDrop(std::string_view name, float chance)
{
    const float roll = engine::Random::Range(0.0f, 1.0f);
    Log::Info("{0}={1}, rolled {2}", name, chance, roll);
    return chance >= roll;
}

} // namespace

std::map<CardAttribute, float> PlayerAttributeManager::GetBoosts()
{
    return TotalAttributeManager::GetBoostsByCard();
}

double PlayerAttributeManager::GetRealValue(CardAttribute attribute, double base)
{
    const auto boosts = GetBoosts();
    const auto boost = boosts.find(attribute);
    return boost == boosts.end() ? base : base * boost->second;
}

float PlayerAttributeManager::GetBuffValue(CardAttribute attribute)
{
    return GetBoosts()[attribute];
}

std::map<HeroAttribute, double> PlayerAttributeManager::GetHeroEquipmentBoosts(int heroId)
{
    return HeroEquipmentManager::GetHeroEquipmentAttributeBoosts(heroId);
}

float PlayerAttributeManager::GetAdBoost()
{
    const float boost = GetBuffValue(CardAttribute::adBoost);
    Log::Info("adBoost:{0}", boost);
    return boost;
}

bool PlayerAttributeManager::IsDooubleCoin()
{
    return RollDrop("doubleCoinsDropChance", GetBuffValue(CardAttribute::doubleCoinsDropChance));
}

bool PlayerAttributeManager::IsFoodDrop()
{
    return RollDrop("foodDropChance", GetBuffValue(CardAttribute::foodDropChance));
}

float PlayerAttributeManager::GetRealHurt(float amount, bool forPlayerSide)
{
    const float roll = engine::Random::Range(0.0f, 1.0f);
    if (!forPlayerSide)
        return GetBuffValue(CardAttribute::criticalChance) >= roll
                   ? amount * (1 + GetBuffValue(CardAttribute::criticalDamage))
                   : amount;
    if (GetBuffValue(CardAttribute::blockChance) < roll)
        return amount;
    Log::Info("格挡成功，伤害为0");
    return 0;
}

bool PlayerAttributeManager::IsTimelineSkip()
{
    return GetBuffValue(CardAttribute::timelineSkip) == 1;
}

bool PlayerAttributeManager::IsAutoCompleteZombie()
{
    return GetBuffValue(CardAttribute::autoCompleteZombieRush) == 1;
}

bool PlayerAttributeManager::IsAutoCompleteBoss()
{
    return GetBuffValue(CardAttribute::autoCompleteBossDungeons) == 1;
}

} // namespace Corvane
