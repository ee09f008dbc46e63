/*
 * Turns blows at the enemy's house into lost health, a damage number and coins, and starts the
 * settlement once the battle is won. Init takes the health from the row of the viewed stage and
 * runs again when a map has loaded, after an era upgrade and on the way back to the main screen.
 * Each blow runs through ApplySingleDamage, which pays its coins before it looks whether the house
 * falls. Die and ActivityBattleWin are the two ways to win, and both go through RestInfo, which
 * reports the death and stops the routines of EnemyBase.
 */
#include "battle/bases/EnemyBaseHealth.h"

#include "battle/bases/EnemyBase.h"
#include "battle/buffs/BattleBuffRuntimeManager.h"
#include "battle/combat/CoinDrop.h"
#include "core/SoundExtension.h"
#include "datatables/BattleTables.h"
#include "engine/scene/Fields.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"
#include "state/Deeds.h"

#include <cmath>

namespace Corvane
{

REGISTER_COMPONENT(EnemyBaseHealth);

namespace
{

constexpr int WinSound = 20006;
constexpr float SettlementDelay = 3;

} // namespace

void EnemyBaseHealth::Describe(engine::Fields& f)
{
    BaseHealth::Describe(f);
    f("GoldDrop", GoldDrop);
}

void EnemyBaseHealth::OnCreated()
{
    _enemyBase = Object().Get<EnemyBase>();
    m_Events += BattleState::OnRLMapLoaded.Subscribe(this, &EnemyBaseHealth::Init);
    m_Events += BattleState::OnBattleWin.Subscribe(this, &EnemyBaseHealth::ActivityBattleWin);
    m_Events += BattleState::OnReturnMain.Subscribe(this, &EnemyBaseHealth::HandleReturnMain);
    m_Events += BattleState::OnLevelFail.Subscribe(this, &EnemyBaseHealth::StopSettling);
    m_Events += CurrencyManager::OnUpgradeCivilization.Subscribe(this, &EnemyBaseHealth::Init);
    Init();
}

// As the viewed stage has it.
void EnemyBaseHealth::Init()
{
    const DRBuilding* stage = CurrencyManager::Instance().GetEnemyBuildingDR();
    // Without a row the former health and bar stay as they are.
    if (!stage)
        return;
    // ReadMainLevel takes the same Addition as the level's difficulty, so a change in the row
    // moves both.
    maxHealth = stage->Addition * stage->MaxHealth;
    SetHealth(maxHealth);
    _healthObj->Fill();
    _healthObj->SetHeight(stage->HealthPosY);
}

void EnemyBaseHealth::HandleReturnMain()
{
    _enemyBase->StopAllRoutines();
    StopSettling();
    // Init refills the health but leaves this flag alone, so it is cleared here.
    isDead = false;
    Init();
}

bool EnemyBaseHealth::CanFall() const
{
    return BattleState::IsMainLevel();
}

double EnemyBaseHealth::ComputeProjectileRealDamage(const DamageData& hit)
{
    return hit.RollCritical();
}

void EnemyBaseHealth::ApplySingleDamage(const DamageData& hit)
{
    const double plain = hit.PartDamage(), damage = ComputeProjectileRealDamage(hit);
    // Worked out before SetHealth changes currentHealth. With 100 left, a blow of 250 is paid as
    // 100; with nothing left it is paid as 0.
    const double taken = std::min(damage, std::max(currentHealth, 0.0)); // the last blow is often far too strong
    SetHealth(currentHealth - damage);
    if (damage > 0)
        ShowDamage(damage, hit.HitType == HitType::Common && damage > plain ? HitType::Crit : hit.HitType, -1);

    // On the very first stage nobody knows yet that a house has health; it shows with the first hit.
    if (CurrencyManager::Instance().GetBattleLevel() == 1)
        _healthObj->Object().SetActive(true);
    // Paid before Die, so that the last blow's coins are dropped before the settlement starts.
    Deeds::Tell(Deed::CoinsCollected, PayDamage(taken, hit.PositionZ));
    if (currentHealth <= 0) {
        Die();
        return;
    }
    Flash();
    _healthObj->SetShare(static_cast<float>(currentHealth / maxHealth));
}

// The whole house is worth the same, whatever its health is made of.
int EnemyBaseHealth::PayDamage(double damage, float hitZ)
{
    constexpr float range = 0.5f;
    CurrencyManager& store = CurrencyManager::Instance();
    // Stages past the end of the list are paid like its last entry.
    const int worth = GoldDrop[std::clamp(store.enemyBuildingCur, 0, static_cast<int>(GoldDrop.size()) - 1)];
    // With a worth of 500 and a maximum of 1000, a blow of 30 gives 15 coins; a blow of 1 gives
    // 0.5, rounded up to 1 before the multiplier.
    const double coins = std::ceil(damage / maxHealth * worth) * store.GetBattleCoinMultiply();
    return DropCoins(coins, Object().LocalPosition(), hitZ, range);
}

void EnemyBaseHealth::Die()
{
    if (BattleState::IsBattleDecided())
        return;
    RestInfo();
    Fall();
    SoundExtension::PlaySound(WinSound);
    BattleState::CurBattleType = BattleType::BattleWin;
    BattleBuffRuntimeManager::EndBattle();
    Settle(false, SettlementDelay);
    Deeds::Tell(Deed::HouseBeaten);
}

// Kills decide a rush level.
void EnemyBaseHealth::ActivityBattleWin()
{
    // Unlike Die, this neither calls Fall nor sets CurBattleType itself.
    RestInfo();
    SoundExtension::PlaySound(WinSound);
    Settle(false, SettlementDelay);
}

void EnemyBaseHealth::RestInfo()
{
    OnDeath.Raise();
    _enemyBase->StopAllRoutines(); // no more waves
}

void EnemyBaseHealth::ActIsDie(const std::string& name)
{
    if (name == Object().Name())
        RestInfo();
}

Building* EnemyBaseHealth::ShownBuilding() const
{
    return _enemyBase->ShownBuilding();
}

void EnemyBaseHealth::HideBuilding()
{
    _enemyBase->HideBuilding();
}

} // namespace Corvane
