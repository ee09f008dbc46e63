/*
 * Runs one of the player's fighters. Init prepares him anew, and OnStep looks for a target, walks
 * him toward it and starts an attack routine, during which it gives him no new orders. Init also
 * turns his speed into the timings that attacks use, so TakeAttack must have filled those in
 * before. A blow goes through AttackCoroutine and Hit, where skills may raise the damage and part
 * of it may come back as health; a shot carries its figures along in MakeShot's data.
 */
#include "battle/Player.h"

#include "battle/BaseManager.h"
#include "battle/PetrifyLook.h"
#include "battle/PlayerAnimation.h"
#include "battle/PlayerHealth.h"
#include "battle/TargetChoice.h"
#include "battle/combat/BattleCombatTargeting.h"
#include "battle/combat/BattleTargetLayers.h"
#include "battle/combat/FlyEffectData.h"
#include "battle_flow/GameManager.h"
#include "battle_flow/entities/GFPlayer.h"
#include "battle_flow/skills/NewSkillsBattleSkill.h"
#include "datatables/BattleTables.h"
#include "state/CurrencyManager.h"

#include <cmath>

using namespace engine;

namespace Corvane
{

REGISTER_COMPONENT(Player);

namespace
{

constexpr double EntranceTime = 1;
constexpr float Depth = -11.7f;    // added to y: whoever stands lower stands nearer
constexpr float FacingBand = 0.2f; // nobody turns for a target right above or below

} // namespace

// --- from show to hide ----------------------------------------------------------------------------------------------

void Player::OnCreated()
{
    BaseCharacter::OnCreated();
    targetLayer = BattleTargetLayers::PlayerSideEnemyMask;
    gfPlayer = Object().Get<GFPlayer>();
    playerHealth = Object().Get<PlayerHealth>();
    playerAnimation = Object().Get<PlayerAnimation>();
    m_PetrifyLook = Object().Get<PetrifyLook>();
}

void Player::Init(const GFPlayerData& data)
{
    // A fighter shown again may have been a clone or petrified last time.
    IsBattleSplitClone = IsHeroSkillClone = false;
    NewSkillsBattleSkill::ClearPlayerPetrify(*this, false);
    const BaseManager* bases = BaseManager::Instance();
    m_EnemyBase = bases && bases->EnemyBase ? TargetRef(*bases->EnemyBase->Object().Get<IDamageable>()) : TargetRef();

    TakeAttack(*data.DrPlayer);
    movespeed = movementSpeed;
    atkspeed = attackSpeed;
    Movespeed(movespeed);
    AttackSpeed(atkspeed);
    // TakeAttack has to precede the divisions, which work on these fields in place. At atkspeed 2,
    // a blow that would fall after 0.5 s falls after 0.25 s.
    m_Attack.attackTime /= atkspeed;
    m_Attack.attackActionTime /= atkspeed;
    m_FlyTimes /= atkspeed;
    playerAnimation->SetAnimationSpeed(1);
    SetWeight(false);

    m_Events += GameManager::OnBattleWin.Subscribe(this, &Player::TargetIsDie);
    m_Events += CurrencyManager::OnPlayerDeath.Subscribe(this, &Player::ActIsDie);
    m_Events += GameManager::OnBattleFail.Subscribe(this, &Player::TargetIsDie);

    IsInit = isInitial = true;
    m_SeesEnemies = false;
    // A clone gets no ShowCol, which for the others clears isInitial; until that flag is down
    // OnStep looks for no target.
    if (data.SkipInitialSpawn)
        BeginAsBattleSplitClone();
    else
        StartRoutine(ShowCol());
}

// Nobody can touch him while he makes his entrance.
Routine Player::ShowCol()
{
    col->SetEnabled(false);
    co_await Seconds(EntranceTime);
    isInitial = false;
    col->SetEnabled(true);
}

void Player::OnDisabled()
{
    IsInit = false;
    _target = {};
    col->SetEnabled(false);
    m_Events.Release();
}

void Player::OnStep()
{
    if (!IsInit)
        return;
    if (GameManager::IsBattleEnd()) {
        playerAnimation->StopHitAnim();
        Stop();
        return;
    }
    // Asked before IsAttacking, so that he is held still in the middle of an attack too.
    if (NewSkillsBattleSkill::IsPetrified(*this)) {
        Stop();
        return;
    }
    if (IsAttacking() || isInitial)
        return;

    DetectTarget();
    if (IDamageable* target = _target.Get()) {
        // An attack begins out of a step toward the target, so nothing may come between the two.
        MoveTowardsTarget(*target);
        DetectAndAttackInRange();
    }
    if (const IDamageable* target = _target.Get())
        Face(*target);
    // At y = 1 he gets z = -10.7. An enemy at the same height gets -10, so the player's fighter
    // stands nearer.
    const Vec3 place = Object().LocalPosition();
    Object().SetLocalPosition({place.XY(), place.y + Depth});
}

// The battle is over.
void Player::TargetIsDie()
{
    // Unlike ActIsDie, this breaks off the attack as well, so a blow not yet landed is lost.
    _target = {};
    StopAttack();
    Stop();
    SetWeight(false);
}

void Player::ActIsDie(const std::string& name, const std::string&)
{
    if (name != _target.Name())
        return;
    _target = {};
    Stop();
}

// --- targets --------------------------------------------------------------------------------------------------------

// The nearest whose shape a circle around him touches; a building only when there is nobody else.
IDamageable* Player::FindTarget(float radius) const
{
    const Vec2 place = Object().Position().XY();
    TargetChoice choice(place);
    const int count = BattleCombatTargeting::OverlapCircleNonAlloc(place, radius, targetLayer, true);
    for (int i = 0; i < count; ++i) {
        auto* target = BattleCombatTargeting::GetOverlapResult(i, true)->Owner<IDamageable>();
        if (BattleCombatTargeting::IsValidChaseTarget(target))
            choice.Offer(*target);
    }
    return choice.Any();
}

void Player::SetTarget(IDamageable* target)
{
    if (target != _target.Get())
        _target = target ? TargetRef(*target) : TargetRef();
}

// Whoever is nearest within sight, or else the enemy's base.
void Player::DetectTarget()
{
    // In the frames between searches he keeps his last target, and m_SeesEnemies keeps its last
    // answer.
    if (!BattleCombatTargeting::ShouldRunDetectThisFrame(InstanceId(), BattleCombatTargeting::DefaultDetectInterval))
        return;
    IDamageable* nearest = FindTarget(searchRadius);
    m_SeesEnemies = nearest;
    SetTarget(nearest ? nearest : m_EnemyBase.Get());
}

void Player::MoveTowardsTarget(IDamageable& target)
{
    SetWeight(false);
    if (target.IsDead()) {
        Stop();
        return;
    }
    // A fighter without range walks on until Attack stops him, because Attack turns away anyone
    // who stands, unless he shoots and the target is in range.
    if (IsRangedUnit() && IsWithinAttackRange(target)) {
        Stop();
        playerAnimation->StopHitAnim();
        return;
    }
    rb->SetVelocity(DirectionTo(target) * movespeed);
    playerAnimation->StopHitAnimAndWalk();
}

// Whoever comes within reach is attacked, whether or not he was the target.
void Player::DetectAndAttackInRange()
{
    // What can't be seen is out of reach, so most of a march needs no search.
    IDamageable* found = m_SeesEnemies ? FindTarget(attackRadius) : nullptr;
    if (!found && IsWithinAttackRange(*_target.Get()))
        found = _target.Get();
    if (!found)
        return;
    SetTarget(found);
    Attack(*found);
}

void Player::Face(const IDamageable& target)
{
    // A positive scale.x looks right. With way -2 and scale.x 1.2 the signs differ and it becomes
    // -1.2, so his size is kept; equal signs mean that he already looks the right way.
    const float way = target.GetTransform().Position().x - Object().Position().x;
    Vec3 scale = Object().LocalScale();
    if (std::abs(way) <= FacingBand || std::signbit(way) == std::signbit(scale.x))
        return;
    Object().SetLocalScale({-scale.x, scale.y, 1});
}

// --- attacks --------------------------------------------------------------------------------------------------------

void Player::Attack(IDamageable& target)
{
    if (IsAttacking() || target.IsDead() || !target.GetTransform().IsActive())
        return;
    if (IsStanding() && !(IsRangedUnit() && IsWithinAttackRange(target))) {
        playerAnimation->StopHitAnim();
        return;
    }
    Stop();
    SetWeight(true);
    AimAt(target);
    // Matches the swing to the attack times that Init divided by the same atkspeed.
    playerAnimation->SetAnimationSpeed(atkspeed);
    playerAnimation->PlayHitAnim();
    playerAnimation->PlayNextAnimation("attack");
    PlayAtkSound(m_Attack);
    if (weaponId == WeaponType::None)
        StartAttack(AttackCoroutine(target, playerHealth->atk));
    else
        StartAttack(Shoot(MakeShot(target), CampType::Player));
}

// The damage was fixed when the swing began; the victim is looked up only when the blow falls, and
// gets nothing if he is dead, gone or inactive by then.
Routine Player::AttackCoroutine(TargetRef target, double damage)
{
    co_await Seconds(m_Attack.attackTime);
    if (IDamageable* victim = target.Get(); victim && !victim->IsDead() && victim->GetTransform().IsActive())
        Hit(*victim, damage);
    co_await Seconds(m_Attack.attackActionTime - m_Attack.attackTime);
}

void Player::Hit(IDamageable& target, double damage)
{
    // Kept to tell whether a skill raised the damage: a rise from 100 to 150 makes the hit a
    // HeroSkill103, an unchanged 100 a Common one.
    const double before = damage;
    ApplyAttackSkills(target, damage);
    const bool dies = Strike(target, m_Attack, damage, damage > before ? HitType::HeroSkill103 : HitType::Common);
    // Health is stolen only from a victim who survives, and is reckoned from the damage after
    // skills.
    if (const double heal = dies ? 0 : LifeSteal(damage); heal > 0)
        playerHealth->LifeSteal(heal);
}

// Chances for block and critical hits are copied as the attack begins, so what changes them later
// doesn't touch this shot.
std::shared_ptr<FlyEffectDataBase> Player::MakeShot(IDamageable& target) const
{
    const Vec3 aim = target.GetTransform().LocalPosition() + addPos;
    auto shot = std::make_shared<PlayerFlyEffectData>(&Object(), atkType, target, playerHealth->atk, aim.XY());
    shot->drPlayer = gfPlayer->GetPlayerData()->DrPlayer;
    shot->BlockChance = playerHealth->blockChance;
    shot->CriticalChance = playerHealth->criticalChance;
    shot->CriticalDamage = playerHealth->criticalDamage;
    return shot;
}

} // namespace Corvane
