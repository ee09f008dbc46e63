// What skills do to an enemy: ice, blows that throw him back, wounds, charm.

#include "battle/bases/BaseManager.h"
#include "battle/buffs/SkillCast.h"
#include "battle/entities/EntityExtension.h"
#include "battle/units/Enemy.h"
#include "battle/units/EnemyAnimation.h"
#include "battle/units/EnemyHealth.h"
#include "core/SoundExtension.h"
#include "core/utils/LogExtensions.h"
#include "engine/base/Clock.h"

using namespace engine;

namespace Corvane
{
namespace
{

enum // of heroes
{
    BleedEffect = 110303,
    ElectricOrbEffect = 110405,
    StunEffect = 110503,
    LightningEffect = 110603,
};
// Along x, in world units per second; a battle push throws him twice as fast as a hero's
// knockback.
constexpr float PushSpeed = 20, KnockbackSpeed = 10;

} // namespace

// One that was asked for in this very frame would otherwise appear on the next user of his object.
int Enemy::ResetAttachedSkillEffectIdsForHide()
{
    // Counted before Hide, so the caller learns how many effects were set. The end time of a charm
    // is left alone here; EndCharm clears that.
    int worn = 0;
    for (AttachedEffect* effect : {&m_FreezeEffect, &m_BleedEffect, &m_CharmEffect}) {
        worn += effect->IsSet();
        effect->Hide();
    }
    return worn;
}

// --- ice and stars --------------------------------------------------------------------------------------------------

void Enemy::BattleSkillFreeze(const SkillCast& cast)
{
    // A boss shrugs the ice off. Strength is not a percentage here but the seconds that the ice
    // lasts.
    if (IsBossUnit()) {
        Log::Info("Boss无法被冻结！（{0}）", Object().Name());
        return;
    }
    // Ice and stun share m_Freeze and the same question, so the first one in wins: a stun of 3
    // seconds, one second into ice of 2, is dropped and does not lengthen it.
    if (IsFreeze()) {
        Log::Info("BattleSkillFreeze 忽略：{0} 已被冻结", Object().Name());
        return;
    }
    Log::Info("BattleSkillFreeze 开始冻结：{0}", Object().Name());
    m_FreezeEffect.Show(Object(), cast.effect, cast.strength);
    m_Freeze = StartRoutine(BattleSkillFreezeIE(cast.strength));
}

void Enemy::HeroSkill_Stun(float stunDuration, int atkSound)
{
    // Asked before the sound, so a stun that is refused is also silent. A sound of 0 means none.
    if (IsFreeze())
        return;
    if (atkSound != 0) {
        LogExtensions::InfoColor(fmt::format("播放技能音效：{0}", atkSound), "#FF8800");
        SoundExtension::PlaySound(atkSound);
    }
    m_FreezeEffect.Show(Object(), StunEffect, stunDuration);
    m_Freeze = StartRoutine(BattleSkillFreezeIE(stunDuration));
}

Routine Enemy::BattleSkillFreezeIE(float seconds)
{
    Log::Info("{0} 正式进入冻结状态，持续：{1}s", Object().Name(), seconds);
    // He is halted first and his pose held after that. RestInfo stands behind the wait, so a
    // routine that is stopped early never reaches it.
    StopAttack();
    Stop();
    enemyAnimation->StopAnimation(true);
    co_await Seconds(seconds);
    RestInfo();
    Log::Info("BattleSkillFreezeIE:end 恢复 {0}, isFreeze={1}", Object().Name(), false);
}

// --- charm ----------------------------------------------------------------------------------------------------------

void Enemy::Charm(int effectId, float seconds)
{
    // The newest charm sets his own end, even an earlier one, while the shared s_LastCharmEnds
    // keeps the latest. Charmed at 10 for 5 seconds and at 12 for 2, he is free at 14 and the
    // shared end stays 15.
    m_CharmEnds = Clock::GameTime() + seconds;
    s_LastCharmEnds = std::max(s_LastCharmEnds, m_CharmEnds);
    m_CharmEffect.Show(Object(), effectId, seconds);
}

void Enemy::EndCharm()
{
    // Zero lies in the past for IsCharmed, so he is himself again at once. The shared latest end
    // is not taken back.
    m_CharmEnds = 0;
    m_CharmEffect.Hide();
}

bool Enemy::IsCharmed() const
{
    return Clock::GameTime() < m_CharmEnds;
}

// --- thrown back ----------------------------------------------------------------------------------------------------

void Enemy::BattleSkillPush(const SkillCast&)
{
    if (IsBossUnit()) {
        Log::Info("Boss无法被后推！（{0}）", Object().Name());
        return;
    }
    // One push at a time: a second one is ignored and does not restart the first. The goal is the
    // x of the enemy base.
    if (!IsPush())
        m_Push = StartRoutine(PushTo(BaseManager::Instance()->EnemyBase->Object().Position().x, PushSpeed));
}

void Enemy::HeroSkill_KnockbackArea(float pushX)
{
    // The goal pushX is a place on the x axis and not a distance, since PushTo compares it with
    // his position.
    if (!IsActiveAndEnabled()) {
        Log::Info("对象已死亡隐藏，技能后推无效！（{0}）", Object().Name());
        return;
    }
    if (!IsPush())
        m_Push = StartRoutine(PushTo(pushX, KnockbackSpeed));
}

// He lets go of whomever he was about to strike.
Routine Enemy::PushTo(float x, float speed)
{
    StopAttack();
    enemyAnimation->StopHitAnim();
    // Moves him to the right only. If he is already at the goal or beyond it, he loses his attack
    // and halts but is not moved. The velocity is set anew in each frame, and the last one may
    // carry him slightly past x.
    while (Object().Position().x < x) {
        rb->SetVelocity({speed, 0});
        co_await NextFrame();
    }
    Stop();
}

// --- wounds ---------------------------------------------------------------------------------------------------------

void Enemy::HeroSkill_BleedArea(float keepTime, int hitTimes, const DamageData& damageData)
{
    Stop();
    m_BleedEffect.Show(Object(), BleedEffect, keepTime);
    // The handle is not kept, so a second bleeding runs beside the first. Over 6 seconds with 3
    // hits the wait is 2, and the hits fall at 0, 2 and 4.
    StartRoutine(Bleed(keepTime / static_cast<float>(hitTimes), hitTimes, damageData));
}

// The hit is taken by value because the routine goes on after the caller's reference may be gone.
Routine Enemy::Bleed(float wait, int hitTimes, DamageData hit)
{
    for (int i = 0; i < hitTimes; ++i) {
        if (i > 0)
            co_await Seconds(wait);
        enemyHealth->TakeDamage(hit);
    }
}

// Where he stands, and not on him: it may be his end.
void Enemy::HeroSkill_ElectricOrb(float keepTime)
{
    if (Object().IsActive())
        EntityExtension::ShowEffect(ElectricOrbEffect, Object().LocalPosition(), keepTime);
}

void Enemy::HeroSkill_LightningStrikeRange(float keepTime)
{
    // Stops him even when no effect is shown; the check below concerns the picture alone.
    Stop();
    if (Object().IsActive())
        EntityExtension::ShowEffect(LightningEffect, Object().LocalPosition(), keepTime);
}

} // namespace Corvane
