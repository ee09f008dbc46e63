/*
 * Takes the data of a show, keeps strength, cost and chances, and sets up Player and PlayerHealth
 * with them. Init runs before SetAtkHealth, which reads atk and maxHealth back from here and so
 * sees what Init has changed. The data stays until the end of OnHide and also tells whether this
 * unit was counted.
 */
#include "battle/units/GFPlayer.h"

#include "battle/units/BattleUnitHideHelper.h"
#include "battle/units/GFPlayerManager.h"
#include "battle/units/Player.h"
#include "battle/units/PlayerHealth.h"
#include "collection/PlayerAttributeManager.h"
#include "datatables/BattleTables.h"
#include "engine/base/Log.h"

using engine::Log;

namespace Corvane
{

REGISTER_COMPONENT(GFPlayer);

void GFPlayer::OnShow(const framework::UserData& userData)
{
    Entity::OnShow(userData);
    m_GFPlayerData = GetData<GFPlayerData>();
    if (!m_GFPlayerData) {
        Log::Error("Targetable object data is invalid.");
        return;
    }
    const GFPlayerData& data = *m_GFPlayerData;
    atk = data.Atk;
    maxHealth = data.MaxHP;
    food = data.Food;
    // Needs m_GFPlayerData to be set, since GetHeroId reads it.
    TakeChances();

    Object().Get<Player>()->Init(data);
    Object().Get<PlayerHealth>()->SetAtkHealth(data.DrPlayer->HpFixY, blockChance, criticalChance, criticalDamage);
    GFPlayerManager::IncreaseCount();
}

void GFPlayer::TakeChances()
{
    const auto boosts = PlayerAttributeManager::GetBoosts();
    blockChance = boosts.at(CardAttribute::blockChance);
    criticalChance = boosts.at(CardAttribute::criticalChance);
    criticalDamage = boosts.at(CardAttribute::criticalDamage);
    Log::Info("设置初始 格挡：{0} 暴击率：{1} 爆伤率：{2}", blockChance, criticalChance, criticalDamage);
    // Soldiers stop here. For a hero the equipment is added on top: 0.05 from the collection and
    // 0.1 from equipment make 0.15, and an attribute that is not listed adds nothing.
    if (GetHeroId() == 0)
        return;

    const auto equipment = PlayerAttributeManager::GetHeroEquipmentBoosts(GetHeroId());
    const auto add = [&](HeroAttribute attribute, float& chance) {
        if (const auto boost = equipment.find(attribute); boost != equipment.end())
            chance += static_cast<float>(boost->second);
    };
    add(HeroAttribute::blockChance, blockChance);
    add(HeroAttribute::criticalChance, criticalChance);
    add(HeroAttribute::criticalDamage, criticalDamage);
}

void GFPlayer::OnHide(bool isShutdown, const framework::UserData& userData)
{
    // A show that failed for want of data was never counted, so its hide must not lower the count.
    if (m_GFPlayerData) {
        BattleUnitHideHelper::PreparePlayerForHide(Object().Get<Player>(), Object().Get<PlayerHealth>());
        GFPlayerManager::DecreaseCount();
    }
    Entity::OnHide(isShutdown, userData);
    m_GFPlayerData = nullptr;
}

void GFPlayer::OnDie()
{
    HideEntity(*this);
}

} // namespace Corvane
