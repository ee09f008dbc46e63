/*
 * Carries a unit's health from its show to its death. Revive fills it and fetches the bar;
 * TakeDamage then sends each hit, at once or spread over time, through ApplySingleDamage. That
 * asks the derived class for the real damage, subtracts it, and ends either in the derived Die or
 * in a moved bar. The bar slides from the ratio remembered at the last change, so changes of
 * health should be followed by ShowHealthChange. Damage booked in advance is cleared whenever the
 * bar is reset.
 */
#include "battle/units/UnitHealth.h"

#include "battle/bars/HPBarComponent.h"
#include "battle/combat/BattleDamageReservation.h"
#include "battle/combat/Crowd.h"
#include "battle/entities/BloodNum.h"
#include "battle/entities/EntityExtension.h"
#include "battle/units/UnitAnimation.h"
#include "core/GameEntry.h"
#include "core/SoundExtension.h"
#include "engine/base/Random.h"
#include "state/BattleState.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace Corvane
{
namespace
{

constexpr int BloodNumber = 70015, Death = 70001;
constexpr float BloodNumberTime = 2, BloodNumberDepth = -20, DeathTime = 15;
constexpr float SoldierHeight = 2.8f;

} // namespace

// --- life -----------------------------------------------------------------------------------------------------------

void UnitHealth::Revive(double attack, double health, float barHeight)
{
    m_Animation = Object().Get<UnitAnimation>();
    _helathCanvas = Object().Find("Renderer");
    atk = attack;
    maxHealth = currentHealth = health;
    isDead = false;
    fixY = barHeight;
    // A bar is asked for only once and then kept through later shows.
    if (GameEntry::HPBar && !hpBar)
        hpBar = GameEntry::HPBar->ShowHPBar(*_helathCanvas, m_Camp == CampType::Player);
    RestHpBar();
}

void UnitHealth::RestHpBar()
{
    if (hpBar)
        hpBar->Hide();
    fromHPRatio = 1;
    BattleDamageReservation::ClearAll(*this);
}

void UnitHealth::ShowHealthChange()
{
    if (!hpBar)
        return;
    // A maximum of 0 counts as empty instead of dividing by zero.
    const float ratio = maxHealth > 0 ? static_cast<float>(currentHealth / maxHealth) : 0;
    if (isDead || currentHealth <= 0 || IsAtFullHealth() || !IsActiveAndEnabled())
        hpBar->Hide();
    else
        hpBar->Init(*_helathCanvas, fromHPRatio, ratio, fixY, isBoss);
    // Remembered even when the bar is hidden. After hits from 100 to 70 and then to 40, the second
    // slide starts at 0.7 and not at 1.
    fromHPRatio = ratio;
}

bool UnitHealth::IsAtFullHealth() const
{
    // The small margin absorbs rounding, so a unit healed back to full does not keep a bar for a
    // tiny remainder.
    return maxHealth > 0 && currentHealth >= maxHealth - 0.000001;
}

void UnitHealth::ScaleMaxHealth(float multiplier)
{
    if (multiplier <= 0)
        return;
    // Both values grow alike, so the share of health stays: 50 of 100 becomes 75 of 150 with a
    // multiplier of 1.5. Zero and negative multipliers are ignored.
    maxHealth *= multiplier;
    currentHealth *= multiplier;
    ShowHealthChange();
}

void UnitHealth::ScaleCombatStats(float ratio)
{
    if (ratio <= 0)
        return;
    atk *= ratio;
    ScaleMaxHealth(ratio);
}

void UnitHealth::HealPercentOfMax(float share)
{
    if (share <= 0 || isDead)
        return;
    // The share is of the maximum, not of what is left, and is capped: at 150 of 200, a share of
    // 0.5 would give 250 and ends at 200.
    currentHealth = std::min(maxHealth, currentHealth + maxHealth * share);
    ShowHealthChange();
}

// --- hits -----------------------------------------------------------------------------------------------------------

int UnitHealth::CheckDeadMark(double damage, double expireTime)
{
    return BattleDamageReservation::Reserve(*this, damage, expireTime);
}

void UnitHealth::TakeDamage(const DamageData& damageData)
{
    // Noted before the hit lands, because Fall reports this name as the killer's.
    AtkName = damageData.AttackerName;
    DamageData hit = damageData;
    // The routine outlives this call, so it gets its own copy of the damage and not the caller's
    // reference.
    if (hit.IsCombo())
        StartRoutine(ApplyComboDamage(std::move(hit)));
    else
        ApplySingleDamage(hit);
}

// Each hit rolls on its own, and starts from the type that the attacker gave it.
Routine UnitHealth::ApplyComboDamage(DamageData hits)
{
    for (int i = 0; i < hits.HitCount && !isDead; ++i) {
        // The first hit lands without a wait, so three hits need only two intervals. Death during
        // a wait is caught by ApplySingleDamage.
        if (i > 0)
            co_await Seconds(hits.HitIntervals[i - 1]);
        DamageData hit = hits;
        ApplySingleDamage(hit);
    }
}

void UnitHealth::ApplySingleDamage(DamageData& hit)
{
    if (isDead)
        return;
    // The type follows from the outcome: a planned 100 that deals 150 becomes a Crit, and one that
    // deals 60 a Block. Types other than Common stay as the attacker set them.
    const double planned = hit.PartDamage(), dealt = GetRealHurt(hit);
    if (hit.HitType == HitType::Common && dealt != planned)
        hit.HitType = dealt > planned ? HitType::Crit : HitType::Block;
    currentHealth -= dealt;
    OnHurt(dealt);
    // A hit that deals nothing shows no number unless it was blocked.
    if (dealt > 0 || hit.HitType == HitType::Block)
        ShowNumber(dealt, hit.HitType);
    if (hit.BaseDamage != 0)
        m_Animation->FlashWhiteEffect();
    if (currentHealth <= 0)
        Die();
    else
        ShowHealthChange();
}

void UnitHealth::ShowNumber(double amount, HitType type) const
{
    if (!BloodNum::HasRoom())
        return;
    const int side = m_Camp == CampType::Player ? 1 : -1;
    auto number = std::make_shared<BloodNumData>(Entity::GenerateSerialId(), BloodNumber, side, amount, type);
    const Vec3 place = Object().LocalPosition();
    number->Position = {place.x + Random::Range(-1.0f, 1.0f), place.y, BloodNumberDepth};
    number->KeepTime = BloodNumberTime;
    EntityExtension::ShowBloodNum(std::move(number));
}

// The cloud is as large as whoever vanishes in it.
void UnitHealth::Fall(int sound)
{
    // Set before the event, so that listeners already find the unit dead.
    isDead = true;
    OnDeath.Raise();
    BattleState::SendPlayerDeath(Object().Name(), AtkName);

    auto death = std::make_shared<EffectData>(Entity::GenerateSerialId(), Death);
    // A bar height of 1.6 gives (1.6 + 1.2) / 2.8 = 1, the effect's plain size; 3 gives 1.5. The
    // absolute value keeps a mirrored unit's cloud upright.
    const float size = (fixY + UnitAnimation::MiddleHeight) / SoldierHeight * std::abs(Object().LocalScale().y);
    death->Position = Object().LocalPosition();
    const CrowdLook look = CrowdLook::Now();
    death->Scale = engine::Vec3(size, size, 1) * look.size;
    death->Alpha = look.alpha;
    death->KeepTime = DeathTime;
    EntityExtension::ShowEffect(std::move(death));
    SoundExtension::PlaySound(sound);
}

} // namespace Corvane
