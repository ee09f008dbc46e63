/*
 * Runs one enemy fighter from the moment he is shown until he is disabled. Init resets his state
 * and subscribes him to the battle's events, and OnStep then drives him: DetectTarget picks whom
 * he goes for, MoveTowardsTarget sets his velocity, and DetectAndAttackInRange may start a timed
 * attack routine. OnStep gives him no new orders while an attack, a freeze, a push or his entrance
 * lasts. All enemies share s_CharmedCount, so a change of sides has to go through SetCharmed.
 */
#include "battle/Enemy.h"

#include "battle/BaseManager.h"
#include "battle/EnemyAnimation.h"
#include "battle/EnemyHealth.h"
#include "battle/TargetChoice.h"
#include "battle/combat/BattleCombatTargeting.h"
#include "battle/combat/BattleTargetLayers.h"
#include "battle/combat/FlyEffectData.h"
#include "battle_flow/GameManager.h"
#include "battle_flow/skills/NewSkillsBattleSkill.h"
#include "core/GameEntry.h"
#include "datatables/BattleTables.h"
#include "state/CurrencyManager.h"

#include <cmath>

using namespace engine;

namespace Corvane
{

REGISTER_COMPONENT(Enemy);

namespace
{

constexpr double EntranceTime = 1;
constexpr float Depth = -11;       // added to y: whoever stands lower stands nearer
constexpr float FacingBand = 0.2f; // nobody turns for a target right above or below

TargetRef TargetOf(const Component* base)
{
    return base ? TargetRef(*base->Object().Get<IDamageable>()) : TargetRef();
}

} // namespace

// --- from show to hide ----------------------------------------------------------------------------------------------

void Enemy::OnCreated()
{
    BaseCharacter::OnCreated();
    targetLayer = BattleTargetLayers::EnemySidePlayerMask;
    enemyHealth = Object().Get<EnemyHealth>();
    enemyAnimation = Object().Get<EnemyAnimation>();
}

void Enemy::Init(const GFEnemyData& data)
{
    if (const BaseManager* bases = BaseManager::Instance()) {
        m_PlayerBase = TargetOf(bases->PlayerBase.Get());
        m_EnemyBase = TargetOf(bases->EnemyBase.Get());
    }
    m_drEnemy = data.DrEnemy;
    bossSkill = data.BossSkill;
    TakeAttack(*m_drEnemy);
    // Cleared first, since Init runs again each time he is shown: outside boss levels nothing
    // below would replace the row of an earlier show.
    m_drEnemyBoss = nullptr;
    if (GameManager::Instance()->IsBossLevel())
        m_drEnemyBoss = GameEntry::DataTable->GetDataRow<DREnemyBoss>(data.ID);
    if (m_drEnemyBoss)
        enemyHealth->SetIsBoss();

    // OnDisabled releases these together. Without that, the next Init would subscribe him a second
    // time and a single freeze would reach him twice.
    m_Events += CurrencyManager::OnBattleSkillFreeze.Subscribe(this, &Enemy::BattleSkillFreeze);
    m_Events += CurrencyManager::OnBattleSkillPush.Subscribe(this, &Enemy::BattleSkillPush);
    m_Events += GameManager::OnBattleWin.Subscribe(this, &Enemy::BattleEnd);
    m_Events += GameManager::OnBattleFail.Subscribe(this, &Enemy::BattleEnd);
    m_Events += CurrencyManager::OnPlayerDeath.Subscribe(this, &Enemy::ActIsDie);

    SetWeight(false);
    SetDepth();
    IsInit = isInitial = true;
    m_SeesEnemies = false;
    StartRoutine(ShowCol());
}

// Nobody can touch him while he makes his entrance.
Routine Enemy::ShowCol()
{
    col->SetEnabled(false);
    co_await Seconds(EntranceTime);
    isInitial = false;
    col->SetEnabled(true);
}

void Enemy::OnDisabled()
{
    IsInit = false;
    _target = {};
    col->SetEnabled(false);
    // If he went away charmed, s_CharmedCount would stay too high, and the others would go on
    // searching for charmed enemies who are gone.
    SetCharmed(false);
    ResetAttachedSkillEffectIdsForHide();
    m_Events.Release();
}

void Enemy::OnStep()
{
    if (!IsInit)
        return;
    if (GameManager::IsBattleEnd()) {
        enemyAnimation->StopHitAnim();
        Stop();
        return;
    }
    // Asked anew in each step that gets this far, and before the check for being held, so that
    // even a held enemy changes sides at once.
    SetCharmed(NewSkillsBattleSkill::IsEnemyCharmed(*this));
    if (NewSkillsBattleSkill::IsEnemyHeld(*this)) {
        Stop();
        return;
    }
    if (IsAttacking() || IsFreeze() || IsPush() || isInitial)
        return;

    DetectTarget();
    if (IDamageable* target = _target.Get()) {
        // An attack begins out of a step toward the target, so nothing may come between the two.
        MoveTowardsTarget(*target);
        DetectAndAttackInRange();
    }
    // Fetched again because DetectAndAttackInRange may have put another target in place of the
    // first.
    if (const IDamageable* target = _target.Get())
        Face(*target);
    SetDepth();
}

// Derives z from y: at y = 2 he gets z = -9, at y = -1 he gets -12 and so stands nearer.
void Enemy::SetDepth()
{
    const Vec3 place = Object().LocalPosition();
    Object().SetLocalPosition({place.XY(), place.y + Depth});
}

// In boss levels everybody keeps the weight that he has from his template.
void Enemy::SetWeight(bool attacking)
{
    if (!GameManager::Instance()->IsBossLevel())
        BaseCharacter::SetWeight(attacking);
}

// Stands there as if nothing had happened yet.
void Enemy::RestInfo()
{
    StopAttack();
    Stop();
    SetWeight(false);
    enemyAnimation->StopAnimation(false);
    enemyAnimation->StopHitAnim();
}

void Enemy::BattleEnd()
{
    _target = {};
    StopRoutine(m_Freeze);
    RestInfo();
}

// Hears of deaths by name and heeds just that of his target. An attack under way is not broken off
// here: AttackCoroutine looks at its victim again before it strikes.
void Enemy::ActIsDie(const std::string& name, const std::string&)
{
    if (name != _target.Name())
        return;
    _target = {};
    Stop();
}

// --- targets --------------------------------------------------------------------------------------------------------

void Enemy::SetCharmed(bool charmed)
{
    // OnStep calls this over and over with the same answer; counting nothing but changes keeps
    // s_CharmedCount right.
    if (charmed == m_IsCharmed)
        return;
    m_IsCharmed = charmed;
    s_CharmedCount += charmed ? 1 : -1;
    enemyAnimation->SetCharmedPurple(charmed);
}

void Enemy::ResetCombatTargetForChaos()
{
    _target = {};
    StopAttack();
    Stop();
    enemyAnimation->StopHitAnim();
}

// The nearest whose shape a circle around him touches; a building only when there is nobody else. The charmed and the
// others fight each other, and the charmed fight nobody else.
IDamageable* Enemy::FindTarget(float radius) const
{
    const Vec2 place = Object().Position().XY();
    TargetChoice choice(place);
    const auto offer = [&](int layer, const auto& accepts) {
        const int count = BattleCombatTargeting::OverlapCircleNonAlloc(place, radius, layer, false);
        for (int i = 0; i < count; ++i) {
            auto* target = BattleCombatTargeting::GetOverlapResult(i, false)->Owner<IDamageable>();
            if (BattleCombatTargeting::IsValidChaseTarget(target) && accepts(*target))
                choice.Offer(*target);
        }
    };
    if (!m_IsCharmed)
        offer(targetLayer, [](const IDamageable&) { return true; });
    // A charmed enemy accepts the uncharmed and they accept him, while two of the same kind pass
    // each other by. The same test rules out himself, as his flag can't differ from his own.
    if (s_CharmedCount > 0)
        offer(BattleTargetLayers::PlayerSideEnemyMask, [this](const IDamageable& target) {
            const auto* enemy = target.GetTransform().Get<Enemy>();
            return enemy && enemy->m_IsCharmed != m_IsCharmed;
        });
    return choice.Any();
}

void Enemy::SetTarget(IDamageable* target)
{
    if (target != _target.Get())
        _target = target ? TargetRef(*target) : TargetRef();
}

// Whoever is nearest within sight, or else the base of the other side.
void Enemy::DetectTarget()
{
    if (!BattleCombatTargeting::ShouldRunDetectThisFrame(InstanceId(), BattleCombatTargeting::DefaultDetectInterval))
        return;
    IDamageable* nearest = FindTarget(searchRadius);
    m_SeesEnemies = nearest;
    SetTarget(nearest ? nearest : (m_IsCharmed ? m_EnemyBase : m_PlayerBase).Get());
}

void Enemy::MoveTowardsTarget(IDamageable& target)
{
    SetWeight(false);
    enemyAnimation->StopHitAnim();
    // A fighter without range keeps walking even within reach, because Attack refuses him when he
    // stands, unless the target is a building.
    if (target.IsDead() || (IsRangedUnit() && IsWithinAttackRange(target)))
        Stop();
    else
        rb->SetVelocity(DirectionTo(target) * movementSpeed);
}

// Whoever comes within reach is attacked, whether or not he was the target.
void Enemy::DetectAndAttackInRange()
{
    // What can't be seen is out of reach, so most of a march needs no search.
    IDamageable* found = m_SeesEnemies ? FindTarget(attackRadius) : nullptr;
    // This is how a base gets attacked when nobody is in sight: FindTarget was skipped then, but
    // _target may be within reach. The caller must make sure that there is a target.
    if (!found && IsWithinAttackRange(*_target.Get()))
        found = _target.Get();
    if (!found)
        return;
    SetTarget(found);
    Attack(*found);
}

// As drawn, his figure looks to the left.
void Enemy::Face(const IDamageable& target)
{
    // With the target at x = 3 and himself at 5, way is -2 and the scale 1, which looks left; a
    // way of 0.1 changes nothing.
    const float way = target.GetTransform().Position().x - Object().Position().x;
    if (std::abs(way) > FacingBand)
        Object().SetLocalScale({way < 0 ? 1.0f : -1.0f, 1, 1});
}

// --- attacks --------------------------------------------------------------------------------------------------------

void Enemy::Attack(IDamageable& target)
{
    if (IsAttacking() || target.IsDead() || !target.GetTransform().IsActive())
        return;
    if (IsStanding() && !((IsRangedUnit() || target.IsBuilding()) && IsWithinAttackRange(target)))
        return;
    Stop();
    SetWeight(true);
    AimAt(target);
    enemyAnimation->PlayHitAnim();
    BeginAttack(target);
}

void Enemy::BeginAttack(IDamageable& target)
{
    enemyAnimation->PlayNextAnimation("attack");
    PlayAtkSound(m_Attack);
    if (weaponId == WeaponType::None)
        StartAttack(AttackCoroutine(target));
    else
        StartAttack(Shoot(MakeShot(target), CampType::Enemy));
}

// Takes a TargetRef rather than a reference, since the target may be gone after the wait. With
// attackTime 0.4 and attackActionTime 1, the blow falls at 0.4 s and the routine ends at 1 s. The
// strength is read when the blow falls, so a change during the swing counts.
Routine Enemy::AttackCoroutine(TargetRef target)
{
    co_await Seconds(m_Attack.attackTime);
    AddAttackTimes();
    if (IDamageable* victim = target.Get(); victim && !victim->IsDead() && victim->GetTransform().IsActive())
        Strike(*victim, m_Attack, enemyHealth->atk, HitType::Common);
    co_await Seconds(m_Attack.attackActionTime - m_Attack.attackTime);
}

std::shared_ptr<FlyEffectDataBase> Enemy::MakeShot(IDamageable& target) const
{
    const Vec3 aim = target.GetTransform().LocalPosition() + addPos;
    auto shot = std::make_shared<EnemyFlyEffectData>(&Object(), atkType, target, enemyHealth->atk, aim.XY());
    shot->drEnemy = m_drEnemy;
    return shot;
}

} // namespace Corvane
