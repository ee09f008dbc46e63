#include "battle/units/Enemy.h"

#include "battle/GameManager.h"
#include "battle/combat/BattleTargetLayers.h"
#include "battle/combat/FlyEffectData.h"
#include "battle/skills/NewSkillsBattleSkill.h"
#include "battle/units/EnemyAnimation.h"
#include "battle/units/EnemyHealth.h"
#include "core/GameEntry.h"
#include "datatables/BattleTables.h"
#include "state/CurrencyManager.h"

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
    NewSkillsBattleSkill::ForgetUnit(*this);
    m_drEnemy = data.DrEnemy;
    bossSkill = data.BossSkill;
    TakeAttack(*m_drEnemy);
    movespeed = movementSpeed;
    m_drEnemyBoss = nullptr;
    if (GameManager::Instance()->IsBossLevel())
        m_drEnemyBoss = GameEntry::DataTable->GetDataRow<DREnemyBoss>(data.ID);
    if (m_drEnemyBoss)
        enemyHealth->SetIsBoss();

    m_Events += CurrencyManager::OnBattleSkillFreeze.Subscribe(this, &Enemy::BattleSkillFreeze);
    m_Events += CurrencyManager::OnBattleSkillPush.Subscribe(this, &Enemy::BattleSkillPush);
    Appear();
}

void Enemy::OnDisabled()
{
    BaseCharacter::OnDisabled();
    ResetAttachedSkillEffectIdsForHide();
}

void Enemy::OnStep()
{
    const bool charmed = NewSkillsBattleSkill::IsEnemyCharmed(Object());
    if (charmed != enemyAnimation->IsCharmedPurple()) {
        enemyAnimation->SetCharmedPurple(charmed);
        ResetCombatTargetForChaos();
    }
    BaseCharacter::OnStep();
}

bool Enemy::IsHelpless() const
{
    return IsFreeze() || IsPush() || NewSkillsBattleSkill::IsEnemyInBlackHole(*this);
}

void Enemy::RestInfo()
{
    BaseCharacter::RestInfo();
    enemyAnimation->StopAnimation(false);
}

void Enemy::BattleEnd()
{
    StopRoutine(m_Freeze);
    BaseCharacter::BattleEnd();
}

// In boss levels everybody keeps the weight that he has from his template.
void Enemy::SetWeight(bool attacking)
{
    if (!GameManager::Instance()->IsBossLevel())
        BaseCharacter::SetWeight(attacking);
}

// --- foes -----------------------------------------------------------------------------------------------------------

// The charmed and the others stand on the same layer.
int Enemy::GetTargetLayer() const
{
    const int others = NewSkillsBattleSkill::IsAnybodyCharmed() ? BattleTargetLayers::PlayerSideEnemyMask : 0;
    return NewSkillsBattleSkill::IsEnemyCharmed(Object()) ? others : BattleTargetLayers::EnemySidePlayerMask | others;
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
