/*
 * Holds a soldier's or hero's health: strength at the start, hits, healing, battle skills and the
 * effects he wears. SetAtkHealth takes the raw values from GFPlayer, adds boosts, revives him and
 * may spend a waiting spawn buff. A hit meets the shield first, then the reflection, and the block
 * roll decides what he loses. Three battle skills arrive by event while he is enabled. The bar and
 * some effects hang on _helathCanvas, which petrifying exchanges for the stone figure.
 */
#include "battle/units/PlayerHealth.h"

#include "battle/buffs/BattleBuffRuntimeManager.h"
#include "battle/combat/Victims.h"
#include "battle/entities/EntityExtension.h"
#include "battle/units/EnemyHealth.h"
#include "battle/units/GFPlayer.h"
#include "battle/units/Player.h"
#include "battle/units/PlayerAnimation.h"
#include "battle/units/SkillSummonedUnitHelper.h"
#include "collection/PlayerAttributeManager.h"
#include "core/SoundExtension.h"
#include "engine/base/Random.h"
#include "engine/ui/Tween.h"
#include "state/BattleState.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace Corvane
{

REGISTER_COMPONENT(PlayerHealth);

namespace
{

constexpr int MagicShield = 110605; // the effect
constexpr int SoldierDeathSound = 20000;

constexpr float WornTime = 600; // longer than any battle
constexpr float MinHealTime = 2, MinReflectTime = 1;
constexpr float HealHeight = 0.85f; // where a unit has no bar
constexpr float ShockwaveRadius = 2;
constexpr float GrowTime = 0.5f;

// A stronger card makes a larger soldier.
float ResolveBuffVisualScale(const SkillCast& cast)
{
    if (!cast.IsByCard())
        return 1.5f;
    // Each bound belongs to the smaller size: 60 gives 1.2, 61 gives 1.35, and anything above 160
    // gives 1.65.
    return cast.strength <= 60 ? 1.2f : cast.strength <= 100 ? 1.35f : cast.strength <= 160 ? 1.5f : 1.65f;
}

} // namespace

// --- life -----------------------------------------------------------------------------------------------------------

void PlayerHealth::OnCreated()
{
    m_Player = Object().Get<Player>();
    gfPlayer = Object().Get<GFPlayer>();
}

void PlayerHealth::OnEnabled()
{
    m_Events += SkillCast::OnBattleSkillRecover.Subscribe(this, &PlayerHealth::BattleSkillRecover);
    m_Events += SkillCast::OnBattleSkillMorale.Subscribe(this, &PlayerHealth::BattleSkillMorale);
    m_Events += SkillCast::OnBattleSkillShockwave.Subscribe(this, &PlayerHealth::BattleSkillShockwave);
}

void PlayerHealth::OnDisabled()
{
    m_Events.Release();
    // The handles are dropped here, and shield and reflection are cleared, so that the next user
    // of this object starts without them.
    ResetAttachedEffectEntityIdsForHide();
    shieldNum = 0;
    m_Reflects = false;
    UnitHealth::OnDisabled();
}

void PlayerHealth::SetAtkHealth(float barHeight, float block, float critical, float criticalBonus)
{
    blockChance = block;
    criticalChance = critical;
    criticalDamage = criticalBonus;

    double attack = gfPlayer->atk, health = gfPlayer->maxHealth; // a hero's skills may have raised them
    // Exact stats skip both the collection's boosts and the hero's hook. Otherwise the hook comes
    // second and works on values that are already boosted.
    if (!gfPlayer->GetPlayerData()->UseExactCombatStats) {
        attack = PlayerAttributeManager::GetRealValue(CardAttribute::damage, attack);
        health = PlayerAttributeManager::GetRealValue(CardAttribute::health, health);
        m_Player->OnBeforeSetAtkHealth(attack, health);
    }
    Revive(attack, health, barHeight);
    m_DefaultHealthCanvasFixY = barHeight;
    // After Revive, because the bonus multiplies the attack and health that Revive has just set.
    TakeSpawnBonus();
}

void PlayerHealth::TakeSpawnBonus()
{
    SkillCast cast;
    // The hero is ruled out first, so that he does not use up a buff that waits for the next
    // soldier.
    if (gfPlayer->GetHeroId() != 0 || !BattleBuffRuntimeManager::TryConsumePendingSpawnBuff(cast))
        return;
    const double factor = 1 + cast.strength / 100;
    atk *= factor;
    // Current health is multiplied and the maximum takes the result, so he starts full: strength
    // 100 turns 80 health into 160 of 160.
    maxHealth = currentHealth *= factor;
    // The cast goes in by value, since this local one is gone before the routine ends.
    StartRoutine(SkillBuff(cast));
}

Routine PlayerHealth::SkillBuff(SkillCast cast)
{
    co_await Seconds(BaseCharacter::EntranceTime);
    // Read after the entrance and used as the base: a clone at 0.5 with a factor of 1.5 grows to
    // 0.75.
    const float before = Object().LocalScale().y; // a clone is smaller
    // Wherever he looks meanwhile.
    const auto grow = [this](float size) {
        // The sign of x is the way he faces. It is read anew at each step, so turning round while
        // he grows is not undone.
        Object().SetLocalScale({std::copysign(size, Object().LocalScale().x), size, 1});
    };
    Tweens::Value(Object(), before, before * ResolveBuffVisualScale(cast), GrowTime, grow);
    SoundExtension::PlaySound(cast.sound);
    if (cast.IsByCard())
        m_BuffGrow.Show(Object(), cast.effect, WornTime);
}

void PlayerHealth::Die()
{
    // Effects and stone come off while he is still shown.
    CleanupAttachedBattleEffects();
    m_MagicShield.Hide();
    m_Player->ExitPetrifyState(false);
    Fall(SoldierDeathSound);
    // A soldier tells where he fell, a hero tells who he was, and a hero's clone tells nothing.
    if (gfPlayer->GetHeroId() == 0)
        OnFallen.Raise(Object().Position());
    else if (!gfPlayer->GetPlayerData()->IsClone)
        OnHeroFallen.Raise(gfPlayer->GetHeroId());
    // Last, because hiding clears the data that the lines above read.
    gfPlayer->OnDie();
}

// --- hits -----------------------------------------------------------------------------------------------------------

void PlayerHealth::TakeDamage(const DamageData& damageData)
{
    // One charge swallows one whole call, however great the damage.
    if (shieldNum > 0)
        DecShield();
    else
        UnitHealth::TakeDamage(damageData);
}

void PlayerHealth::ApplySingleDamage(DamageData& hit)
{
    // Goes first because the hit may kill him, and the answer should still be given.
    ApplyReflectIfActive(hit);
    UnitHealth::ApplySingleDamage(hit);
}

// Before he feels it himself. He takes it in full all the same.
void PlayerHealth::ApplyReflectIfActive(const DamageData& hit) const
{
    // The attacker is looked up by name, as he may be gone by now; then nothing is returned. The
    // block chance has no say here.
    const Entity* enemy = m_Reflects ? Entity::Find(hit.AttackerName) : nullptr;
    auto* attacker = enemy ? enemy->Object().Get<EnemyHealth>() : nullptr;
    if (attacker && !attacker->isDead && hit.PartDamage() > 0)
        attacker->TakeDamage(
            {.AttackerName = Object().Name(), .BaseDamage = hit.PartDamage(), .PositionZ = Object().Position().z});
}

double PlayerHealth::GetRealHurt(const DamageData& hit)
{
    // A block cancels the whole part: at a chance of 0.2 about one hit in five costs nothing.
    const bool blocks = Random::Range(0.0f, 1.0f) <= blockChance;
    return blocks ? 0 : hit.PartDamage();
}

void PlayerHealth::AddShield(int charges, int soundId)
{
    // Replaces the charges and does not add to them: 2 left and 3 new make 3. They count at once,
    // even while the effect still waits.
    shieldNum = charges;
    StartRoutine(ShowShield(soundId));
}

Routine PlayerHealth::ShowShield(int soundId)
{
    // The exchange clears the flag as it reads it, so later calls do not wait for an entrance.
    if (std::exchange(FirstShield, false))
        co_await Seconds(BaseCharacter::EntranceTime);
    if (shieldNum <= 0) // used up before anybody could see it
        co_return;
    if (soundId != 0)
        SoundExtension::PlaySound(soundId);
    m_MagicShield.Show(Object(), MagicShield, WornTime);
}

void PlayerHealth::DecShield()
{
    --shieldNum;
    m_MagicShield.Hide();
}

// --- healing --------------------------------------------------------------------------------------------------------

void PlayerHealth::LifeSteal(double amount)
{
    // Never heals past the maximum. Morale can lift health above it, say to 120 of 100; the room
    // is then -20 and nothing happens.
    const double healed = std::min(amount, maxHealth - currentHealth);
    if (healed <= 0)
        return;
    currentHealth += healed;
    ShowHealthChange();
    ShowNumber(healed, HitType::LifeSteal);
}

void PlayerHealth::ApplyBattleSkillHeal(float share, int effectId, float keepTime)
{
    if (isDead)
        return;
    // Shown at full health too, for at least 2 seconds; the check below concerns the healing
    // alone.
    m_Heal.Show(*_helathCanvas, effectId, std::max(keepTime, MinHealTime),
                {.at = {0, fixY > 0 ? fixY : HealHeight}, .templateScale = true});
    if (!IsAtFullHealth())
        HealPercentOfMax(share);
}

// --- battle skills --------------------------------------------------------------------------------------------------

// He falls, and a part of the food that he cost comes back.
void PlayerHealth::BattleSkillRecover(const SkillCast& cast)
{
    if (SkillSummonedUnitHelper::ShouldSkipRecover(gfPlayer.Get()))
        return;
    // Taken before Die, which hides him.
    const int food = gfPlayer->food;
    Die();
    const double share = cast.strength / 100;
    // Rounded up: half of 3 food is 1.5 and gives back 2.
    BattleState::AddFood(static_cast<int>(std::ceil(share * food)));
}

void PlayerHealth::BattleSkillMorale(const SkillCast& cast)
{
    if (gfPlayer->GetHeroId() != 0)
        return;
    const double factor = 1 + cast.strength / 100;
    atk *= factor;
    // The maximum stays as it was, so health may stand above it afterwards.
    currentHealth *= factor;
    if (cast.IsByCard())
        m_Morale.Show(Object(), cast.effect, WornTime);
    else
        m_Player->playerAnimation->FlashRedEffect();
}

void PlayerHealth::BattleSkillShockwave(const SkillCast& cast)
{
    if (gfPlayer->GetHeroId() != 0)
        return;
    AttachedEffect().Show(Object(), cast.effect, EffectData::UsualTime);
    const double damage = atk * cast.strength / 100;
    const DamageData hit{.AttackerName = Object().Name(), .BaseDamage = damage, .PositionZ = Object().Position().z};
    // Strikes whatever his own attacks may aim at within 2 units of him. His name goes along with
    // the hit as its attacker.
    ForEachVictim(Object().LocalPosition().XY(), ShockwaveRadius, m_Player->GetTargetLayer(),
                  [&](IDamageable& victim) { victim.TakeDamage(hit); });
}

// --- effects that he wears ------------------------------------------------------------------------------------------

void PlayerHealth::ShowBattleReflectEffect(int effectId, float keepTime)
{
    if (isDead)
        return;
    // The time given below is the effect's alone. Reflecting goes on until HideBattleReflectEffect
    // or OnDisabled clears the flag.
    m_Reflects = true;
    m_Reflect.Show(*_helathCanvas, effectId, std::max(keepTime, MinReflectTime), {.templateScale = true});
}

void PlayerHealth::HideBattleReflectEffect()
{
    m_Reflects = false;
    m_Reflect.Hide();
}

void PlayerHealth::CleanupAttachedBattleEffects()
{
    // The shield is not among them; Die hides it separately.
    for (AttachedEffect* effect : {&m_BuffGrow, &m_Morale, &m_Heal, &m_Reflect})
        effect->Hide();
}

int PlayerHealth::ResetAttachedEffectEntityIdsForHide()
{
    // Added up rather than joined by a logical or, which would stop at the first hit and leave the
    // other handles set.
    return m_BuffGrow.Forget() + m_Morale.Forget() + m_Heal.Forget() + m_Reflect.Forget() + m_MagicShield.Forget();
}

// --- the bar --------------------------------------------------------------------------------------------------------

void PlayerHealth::BindHealthCanvasToPetrifyVisual(SceneObject& figure, float barHeight)
{
    // From here on heal and reflect effects hang on the stone figure as well, since they are shown
    // on this same object.
    _helathCanvas = &figure;
    fixY = barHeight;
    ShowHealthChange();
}

void PlayerHealth::RestoreDefaultHealthCanvas()
{
    _helathCanvas = Object().Find("Renderer");
    // The height that SetAtkHealth put aside, as fixY has held the stone figure's since the
    // exchange.
    fixY = m_DefaultHealthCanvasFixY;
    ShowHealthChange();
}

} // namespace Corvane
