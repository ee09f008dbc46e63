/*
 * Turns an enemy's data row into a fighting unit and decides when he may act and whom he may
 * fight. Init fills in his values and subscribes to the freeze and push skills before he appears;
 * OnDisabled clears what skills left on him, so that the next Init starts afresh. In between, each
 * step first checks whether his charm began or ended and only then lets the base class act.
 */
#include "battle/units/Enemy.h"

#include "battle/buffs/SkillCast.h"
#include "battle/combat/BattleTargetLayers.h"
#include "battle/combat/FlyEffectData.h"
#include "battle/units/EnemyAnimation.h"
#include "battle/units/EnemyHealth.h"
#include "core/GameEntry.h"
#include "datatables/BattleTables.h"
#include "engine/base/Clock.h"
#include "state/BattleState.h"

namespace Corvane
{

REGISTER_COMPONENT(Enemy);

// --- from show to hide ----------------------------------------------------------------------------------------------

void Enemy::OnCreated()
{
    BaseCharacter::OnCreated();
    enemyHealth = Object().Get<EnemyHealth>();
    enemyAnimation = Object().Get<EnemyAnimation>();
}

void Enemy::Init(const GFEnemyData& data)
{
    m_drEnemy = data.DrEnemy;
    bossSkill = data.BossSkill;
    TakeAttack(*m_drEnemy);
    movespeed = movementSpeed;
    m_drEnemyBoss = nullptr;
    // Stays null outside boss levels, and also within them for an enemy who has no row in the boss
    // table.
    if (BattleState::IsBossLevel())
        m_drEnemyBoss = GameEntry::DataTable->GetDataRow<DREnemyBoss>(data.ID);
    if (m_drEnemyBoss)
        enemyHealth->SetIsBoss();

    m_Events += SkillCast::OnBattleSkillFreeze.Subscribe(this, &Enemy::BattleSkillFreeze);
    m_Events += SkillCast::OnBattleSkillPush.Subscribe(this, &Enemy::BattleSkillPush);
    Appear();
}

void Enemy::OnDisabled()
{
    BaseCharacter::OnDisabled();
    ResetAttachedSkillEffectIdsForHide();
    m_CharmEnds = 0;
    heldBy = 0;
}

void Enemy::OnStep()
{
    // The tint doubles as a memory of the last charm state handled, so old targets are dropped
    // once per change. This comes before the base step, which would otherwise still act on a foe
    // from the former side.
    if (IsCharmed() != enemyAnimation->IsCharmedPurple()) {
        enemyAnimation->SetCharmedPurple(IsCharmed());
        ResetCombatTargetForChaos();
    }
    BaseCharacter::OnStep();
}

bool Enemy::IsHelpless() const
{
    return IsFreeze() || IsPush() || heldBy != 0;
}

void Enemy::RestInfo()
{
    BaseCharacter::RestInfo();
    enemyAnimation->StopAnimation(false);
}

void Enemy::BattleEnd()
{
    // IsFreeze asks whether this routine runs, so stopping it ends the freeze.
    StopRoutine(m_Freeze);
    BaseCharacter::BattleEnd();
}

// In boss levels everybody keeps the weight that he has from his template.
void Enemy::SetMass(float mass)
{
    if (!BattleState::IsBossLevel())
        BaseCharacter::SetMass(mass);
}

// --- foes -----------------------------------------------------------------------------------------------------------

// The charmed and the others stand on the same layer.
int Enemy::GetTargetLayer() const
{
    // The time is shared by all enemies: until then the uncharmed search their own side's layer as
    // well as the player's, while a charmed one searches only his own side's.
    const int others = engine::Clock::GameTime() < s_LastCharmEnds ? BattleTargetLayers::PlayerSideEnemyMask : 0;
    return IsCharmed() ? others : BattleTargetLayers::EnemySidePlayerMask | others;
}

void Enemy::ResetCombatTargetForChaos()
{
    _target = {};
    StopAttack();
    Stop();
    enemyAnimation->StopHitAnim();
}

std::shared_ptr<FlyEffectDataBase> Enemy::MakeShot(IDamageable& target, engine::Vec2 aim) const
{
    auto shot = std::make_shared<EnemyFlyEffectData>(&Object(), atkType, target, enemyHealth->atk, aim);
    shot->drEnemy = m_drEnemy;
    return shot;
}

} // namespace Corvane
