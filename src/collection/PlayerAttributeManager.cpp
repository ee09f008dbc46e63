/*
 * Answers what the player's boosts are worth in battle, by multiplying, comparing or rolling
 * against one map of totals. GetBoosts builds that map from TotalAttributeManager and raises its
 * damage by the king's rank. GetRealValue and GetBuffValue read from it, and the questions further
 * down, apart from the one about hero equipment, go through these two. Nothing is kept between
 * calls, so a method that reads two attributes builds the map twice.
 */
#include "collection/PlayerAttributeManager.h"

#include "collection/TotalAttributeManager.h"
#include "core/GameEntry.h"
#include "datatables/EventTables.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "heroes/equipment/HeroEquipmentManager.h"
#include "online/backend/RankingsAPIClient.h"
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
    // A chance of 0.25 wins with a roll of 0.2 and loses with 0.3.
    return chance >= roll;
}

// What the rankings promise: the higher his king stands among all kings, the harder a player's soldiers hit. It counts
// once the server has told the place.
float HonourOfKing()
{
    const int rank = RankingsAPIClient::GetAPIClient().GetSubmitLevelResponse();
    if (rank <= 0)
        return 1;
    // The first king row whose range reaches the rank is taken, so narrow ranges must stand before
    // wide ones. With ranges 1, 10 and 100, rank 7 gets the row of 10. A Damage of 0.2 there makes
    // the factor 1.2.
    for (const DRRankings& bracket : GameEntry::DataTable->GetDataTable<DRRankings>()->Rows())
        if (bracket.RewardType == "king" && rank <= bracket.RewardRange)
            return 1 + bracket.Damage;
    return 1;
}

} // namespace

std::map<CardAttribute, float> PlayerAttributeManager::GetBoosts()
{
    auto boosts = TotalAttributeManager::GetBoostsByCard();
    // The totals must already hold damage: operator[] would enter a missing one as 0, and the
    // product would stay 0.
    boosts[CardAttribute::damage] *= HonourOfKing();
    return boosts;
}

double PlayerAttributeManager::GetRealValue(CardAttribute attribute, double base)
{
    const auto boosts = GetBoosts();
    const auto boost = boosts.find(attribute);
    // A missing attribute leaves the base unchanged, while GetBuffValue answers 0 for it.
    return boost == boosts.end() ? base : base * boost->second;
}

double PlayerAttributeManager::GetHouseBoost()
{
    const DRBuilding* home = CurrencyManager::Instance().GetPlayerBuildingDR();
    return GetRealValue(CardAttribute::house, home ? home->Addition : 1);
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
    // One roll serves either side, as only one of the two chances is asked in a call.
    const float roll = engine::Random::Range(0.0f, 1.0f);
    // A critical hit adds its share on top: 100 with a criticalDamage of 0.5 becomes 150.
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
    // A switch is on only at exactly 1; a missing one reads as 0 and so is off.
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
