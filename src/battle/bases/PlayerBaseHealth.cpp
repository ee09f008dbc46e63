/*
 * Keeps the health of the player's house and loses the battle when it is gone. Init works the
 * health out from the upgrades and the collection boost, SetHp puts a rush level's points in its
 * place, and RestHpBar goes back to the first and makes the house stand again. Blows pass through
 * ApplySingleDamage, which hands over to Die at zero.
 */
#include "battle/bases/PlayerBaseHealth.h"

#include "battle/bases/PlayerBase.h"
#include "battle/buffs/BattleBuffRuntimeManager.h"
#include "collection/PlayerAttributeManager.h"
#include "core/UISoundManager.h"
#include "rewards/DropCoin.h"
#include "state/BattleState.h"
#include "state/CivilizationManager.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(PlayerBaseHealth);

namespace
{

double HealthWithUpgrades()
{
    CurrencyManager& store = CurrencyManager::Instance();
    const int blood =
        CivilizationManager::GetBuildingPrice(store.playerBuilding, store.GetHealthAmount()).BuildingBlood;
    return blood * PlayerAttributeManager::GetHouseBoost();
}

} // namespace

void PlayerBaseHealth::OnCreated()
{
    _playerBase = Object().Get<PlayerBase>();
}

void PlayerBaseHealth::OnEnabled()
{
    m_Events += CurrencyManager::OnAttriuteUpgrade.Subscribe(this, &PlayerBaseHealth::HandleHealthUpgrade);
    m_Events += BattleState::OnLevelFail.Subscribe(this, &PlayerBaseHealth::StopSettling);
    Init();
}

void PlayerBaseHealth::Init()
{
    SetHealth(HealthWithUpgrades());
    // Read back after SetHealth, so that the maximum and the current health start out equal.
    maxHealth = currentHealth;
}

void PlayerBaseHealth::HandleHealthUpgrade()
{
    SetHealth(HealthWithUpgrades());
}

void PlayerBaseHealth::SetHp(double hp)
{
    maxHealth = hp;
    SetHealth(hp);
}

void PlayerBaseHealth::RestHpBar()
{
    // A settlement still waiting from the last battle must not run into the next one.
    StopSettling();
    Init();
    isDead = false;
    _healthObj->Fill();
}

double PlayerBaseHealth::ComputeProjectileRealDamage(const DamageData& damageData)
{
    // No critical roll here, unlike at the enemy's house.
    return damageData.PartDamage();
}

void PlayerBaseHealth::ApplySingleDamage(const DamageData& hit)
{
    const double damage = ComputeProjectileRealDamage(hit);
    SetHealth(currentHealth - damage);
    if (damage > 0)
        ShowDamage(damage, hit.HitType, 1);
    if (currentHealth <= 0) {
        Die();
        return;
    }
    Flash();
    // With 3 points and a blow of 1, the bar shows two thirds.
    _healthObj->SetShare(static_cast<float>(currentHealth / maxHealth));
}

// Whoever has won can't lose any more, though his house may still be struck by what was under way.
void PlayerBaseHealth::Die()
{
    if (BattleState::IsBattleDecided())
        return;
    OnDeath.Raise();
    Fall();
    UISoundManager::PlayDefeatSound();
    BattleState::CurBattleType = BattleType::BattleFail;
    BattleBuffRuntimeManager::EndBattle();

    DropCoin::CollectBattleCoins(); // the map may come back at once
    CurrencyManager& store = CurrencyManager::Instance();
    // Asked after the coins have been collected, so that they count. Without coins, or with
    // IsLenelEndOpen false, there is no settlement and OnNothingWon is raised instead.
    if (store.GetBattleCoins() != 0 && store.IsLenelEndOpen())
        Settle(true, 1);
    else
        BattleState::OnNothingWon.Raise();
}

Building* PlayerBaseHealth::ShownBuilding() const
{
    return _playerBase->ShownBuilding();
}

void PlayerBaseHealth::HideBuilding()
{
    _playerBase->HideBuilding();
}

} // namespace Corvane
