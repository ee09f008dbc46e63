#include "battle/units/BaseCharacter.h"

#include "battle/bases/BaseManager.h"
#include "battle/combat/BattleCombatTargeting.h"
#include "battle/combat/BattleDamageReservation.h"
#include "battle/combat/BattleTargetLayers.h"
#include "battle/combat/FlyEffectData.h"
#include "battle/combat/TargetChoice.h"
#include "battle/combat/Victims.h"
#include "battle/entities/EntityExtension.h"
#include "battle/units/UnitAnimation.h"
#include "battle/units/UnitHealth.h"
#include "core/GameEntry.h"
#include "core/SoundExtension.h"
#include "datatables/BattleTables.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/scene/Fields.h"
#include "state/BattleState.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace Corvane
{
namespace
{

constexpr float MassWalk = 10, MassAttack = 100;
constexpr float RangedMassFactor = 4;

constexpr float Patience = 4, Headway = 0.5f; // whoever walks so many seconds and gets no further is held up:
constexpr float PastTheOthers = 2;            // then everybody gives way until he is through
constexpr float MassHeldUp = 1e5f;

constexpr float SoldierDepth = -11.7f, EnemyDepth = -11; // added to y: whoever stands lower stands nearer
constexpr float UpperEdge = 4, LowerEdge = -6;           // of the ground, for whoever stands on it
constexpr float FacingBand = 0.2f;                       // nobody turns for a target right above or below
constexpr float ElbowRoom = 0.9f;                        // beside somebody who strikes a house
constexpr int FullRank = 3;                              // strike next to each other, and the next ones stay behind
constexpr float BackRanks = 3;                           // so much deeper may a crowd of shooters be than they reach
constexpr float HalfDoor = 1;                            // nobody goes on past the middle of a house
constexpr float WallFoot = 0, HalfWall = 2.5f;           // whoever is higher up would stand in the wall

void Play(int soundId)
{
    if (soundId != 0)
        SoundExtension::PlaySound(soundId);
}

TargetRef TargetOf(const Component* base)
{
    return base ? TargetRef(*base->Object().Get<IDamageable>()) : TargetRef();
}

// Whoever is in a wall steps in front of it or below it. `front` is the side from which the others come. A house
// that can't fall is hidden, and its wall with it.
Vec2 OutOfWall(Vec2 place, const TargetRef& base, float front)
{
    const IDamageable* house = base.Get();
    const float high = place.y - WallFoot;
    if (!house || !house->CanFall() || high <= 0)
        return place;
    const float wall = house->GetTransform().Position().x + front * HalfWall, deep = (wall - place.x) * front;
    if (deep <= 0)
        return place;
    return deep < high ? Vec2(wall, place.y) : Vec2(place.x, WallFoot);
}

// What a shot has booked is given back, unless it has left: then its projectile sees to that.
struct Booking
{
    std::shared_ptr<FlyEffectDataBase> shot;

    ~Booking()
    {
        if (shot)
            shot->ReleaseFlyReservation();
    }
};

} // namespace

// --- from show to hide ----------------------------------------------------------------------------------------------

void BaseCharacter::Describe(Fields& f)
{
    std::string type(EnumNames::Of(atkType));
    f("atkType", type);
    f("weaponId", weaponId);
    f("searchRadius", searchRadius);
    f("movementSpeed", movementSpeed);
    f("attackSpeed", attackSpeed);
    if (const auto known = EnumNames::Find<AttackType>(type))
        atkType = *known;
    else
        Log::Warning("There is no atkType '{0}'.", type);
}

void BaseCharacter::OnCreated()
{
    rb = Object().Get<Body>();
    col = Object().Get<CircleCollider>();
    m_Animation = Object().Get<UnitAnimation>();
    m_Health = Object().Get<UnitHealth>();
    if (const BaseManager* bases = BaseManager::Instance()) {
        m_PlayerBase = TargetOf(bases->PlayerBase.Get());
        m_EnemyBase = TargetOf(bases->EnemyBase.Get());
    }
}

void BaseCharacter::TakeWeapon()
{
    const auto* row = GameEntry::DataTable->GetDataRow<DRWeapon>(static_cast<int>(weaponId));
    m_FlyTimes = row ? row->FlyTimes : 0;
    m_Animation->SetBlow("attack", std::max(m_Attack.attackTime - m_FlyTimes, 0.0f), m_Attack.attackActionTime);
}

void BaseCharacter::Appear()
{
    m_Events += BattleState::OnBattleWin.Subscribe(this, &BaseCharacter::BattleEnd);
    m_Events += BattleState::OnBattleFail.Subscribe(this, &BaseCharacter::BattleEnd);
    m_Events += BattleState::OnPlayerDeath.Subscribe(this, &BaseCharacter::ActIsDie);
    m_Number = ++s_Units;
    m_Animation->StandOut(m_Number);
    IsInit = isInitial = true;
    m_SeesFoes = m_HasPlaceAtHouse = false;
    m_InVain = 0;
    SetWeight(false);
    StayOnField();
    SetDepth();
    StartRoutine(ShowCol());
}

// Nobody can touch a unit while it makes its entrance.
Routine BaseCharacter::ShowCol()
{
    col->SetEnabled(false);
    co_await Seconds(EntranceTime);
    EndEntrance();
}

void BaseCharacter::EndEntrance()
{
    isInitial = false;
    col->SetEnabled(true);
}

void BaseCharacter::OnDisabled()
{
    IsInit = false;
    _target = {};
    col->SetEnabled(false);
    m_Events.Release();
}

void BaseCharacter::OnStep()
{
    if (!IsInit)
        return;
    if (BattleState::IsBattleEnd()) {
        m_Animation->StopHitAnim();
        Stop();
        return;
    }
    StayOnField();
    if (IsAttacking() || isInitial || IsHelpless())
        return;

    DetectTarget();
    if (IDamageable* target = _target.Get()) {
        // An attack begins out of a step toward the target, so nothing may come between the two.
        MoveTowardsTarget(*target);
        KeepGoing();
        DetectAndAttackInRange();
    }
    if (const IDamageable* target = _target.Get())
        Face(*target);
    SetDepth();
}

void BaseCharacter::RestInfo()
{
    StopAttack();
    Stop();
    SetWeight(false);
    m_Animation->StopHitAnim();
}

void BaseCharacter::BattleEnd()
{
    _target = {};
    RestInfo();
}

void BaseCharacter::ActIsDie(const std::string& name, const std::string&)
{
    if (name != _target.Name())
        return;
    _target = {};
    Stop();
}

// --- targets --------------------------------------------------------------------------------------------------------

// Whose shape a circle around the unit touches.
template <class Visit>
void BaseCharacter::ForEachFoe(float radius, const Visit& visit) const
{
    const Vec2 place = Object().Position().XY();
    const bool forPlayer = BattleTargetLayers::FightsForPlayer(*col);
    for (const Collider* found : BattleCombatTargeting::OverlapCircleNonAlloc(place, radius, GetTargetLayer())) {
        auto* target = found->Owner<IDamageable>();
        if (BattleCombatTargeting::IsValidChaseTarget(target) &&
            BattleTargetLayers::FightsForPlayer(*found) != forPlayer)
            visit(*target);
    }
}

// The nearest; a building only when there is nobody else.
IDamageable* BaseCharacter::FindTarget(float radius) const
{
    TargetChoice choice(Object().Position().XY());
    ForEachFoe(radius, [&](IDamageable& foe) { choice.Offer(foe); });
    return choice.Any();
}

IDamageable* BaseCharacter::AgainSearchTarget()
{
    std::vector<IDamageable*> foes;
    ForEachFoe(searchRadius, [&](IDamageable& foe) { foes.push_back(&foe); });
    if (foes.empty())
        return nullptr;
    SetTarget(foes[Random::Range(0, static_cast<int>(foes.size()) - 1)]);
    return _target.Get();
}

void BaseCharacter::SetTarget(IDamageable* target)
{
    if (target != _target.Get())
        _target = target ? TargetRef(*target) : TargetRef();
}

// Whoever is nearest within sight, or else the base of the other side.
void BaseCharacter::DetectTarget()
{
    if (!BattleCombatTargeting::ShouldRunDetectThisFrame(m_Number, BattleCombatTargeting::DefaultDetectInterval))
        return;
    IDamageable* nearest = FindTarget(searchRadius);
    m_SeesFoes = nearest;
    SetTarget(nearest ? nearest : (BattleTargetLayers::FightsForPlayer(*col) ? m_EnemyBase : m_PlayerBase).Get());
}

// Whoever comes within reach is attacked, whether or not he was the target.
void BaseCharacter::DetectAndAttackInRange()
{
    // What can't be seen is out of reach, so most of a march needs no search.
    IDamageable* found = m_SeesFoes ? FindTarget(attackRadius) : nullptr;
    if (!found && (IsWithinAttackRange(*_target.Get()) || ShootsFromBehind(*_target.Get())))
        found = _target.Get();
    if (!found || (found->IsBuilding() && GoesOnAlong(*found)))
        return;
    m_HasPlaceAtHouse = found->IsBuilding();
    SetTarget(found);
    Attack(*found);
}

bool BaseCharacter::IsWithinAttackRange(const IDamageable& target) const
{
    const Vec3 way = target.GetTransform().Position() - Object().Position();
    return way.XY().SquaredLength() <= attackRadius * attackRadius;
}

// Whoever comes to a house where others strike already goes on past them, along its front, as long as there is more
// room ahead: so a crowd spreads around it and does not pile up where everybody is first within reach.
bool BaseCharacter::GoesOnAlong(const IDamageable& house) const
{
    const Vec2 place = Object().Position().XY();
    const bool stands = rb->Velocity().SquaredLength() < 1e-10f;
    if (m_HasPlaceAtHouse || stands ||
        std::abs(house.GetTransform().Position().x - place.x) < (place.y > WallFoot ? HalfWall + ElbowRoom : HalfDoor))
        return false;
    const int here = CountBesiegers(place);
    return here > 0 && here >= CountBesiegers(place + DirectionTo(house) * ElbowRoom);
}

// Where the first ranks are full, the next ones shoot at a house over their heads.
bool BaseCharacter::ShootsFromBehind(const IDamageable& house) const
{
    const Vec2 place = Object().Position().XY();
    return IsRangedUnit() && house.IsBuilding() &&
           std::abs(house.GetTransform().Position().x - place.x) < HalfWall + attackRadius + BackRanks &&
           CountBesiegers(place + DirectionTo(house) * (2 * ElbowRoom)) >= FullRank;
}

int BaseCharacter::CountBesiegers(Vec2 around) const
{
    int besiegers = 0;
    for (const Collider* found : BattleCombatTargeting::OverlapCircleNonAlloc(around, ElbowRoom, col->LayerMask())) {
        const auto* other = found->Owner<BaseCharacter>();
        besiegers += other && other != this && other->m_HasPlaceAtHouse;
    }
    return besiegers;
}

// --- walking --------------------------------------------------------------------------------------------------------

void BaseCharacter::SetWeight(bool firm)
{
    SetMass((firm ? MassAttack : MassWalk) * (IsRangedUnit() ? RangedMassFactor : 1));
}

// Between a wall and comrades who stand, somebody may find no way for as long as they do. Then they make room for him.
// Where houses fall nobody stands for ever.
void BaseCharacter::KeepGoing()
{
    if (BattleState::IsMainLevel())
        return;
    const Vec2 place = Object().Position().XY();
    const bool stands = rb->Velocity() == Vec2(), isHeldUp = m_InVain > Patience;
    if (stands || (place - m_Headway).Length() > (isHeldUp ? PastTheOthers : Headway)) {
        m_Headway = place;
        m_InVain = 0;
        return;
    }
    m_InVain += Clock::Delta();
    if (isHeldUp)
        SetMass(MassHeldUp);
}

void BaseCharacter::MoveTowardsTarget(const IDamageable& target)
{
    SetWeight(false);
    m_Animation->StopHitAnim();
    if (target.IsDead() || (IsRangedUnit() && IsWithinAttackRange(target)) || WaitsAt(target))
        Stop();
    else
        rb->SetVelocity(DirectionTo(target) * movespeed);
}

// Where there is nobody left to fight, more will come.
bool BaseCharacter::WaitsAt(const IDamageable& target) const
{
    return !target.CanFall() && target.GetTransform().Get<Collider>()->Touches(Object().Position().XY(), attackRadius);
}

// Straight to a unit, and level to a building: it is as tall as the field.
Vec2 BaseCharacter::DirectionTo(const IDamageable& target) const
{
    const Vec3 way = target.GetTransform().Position() - Object().Position();
    if (!target.IsBuilding())
        return AlongWalls(way.Normalized().XY());
    return {std::abs(way.x) > 1e-5f ? std::copysign(1.0f, way.x) : 0, 0};
}

// Who has a wall in his way goes along it until he is around its corner, which is below its foot in front. Also if his
// target stands straight behind it.
Vec2 BaseCharacter::AlongWalls(Vec2 direction) const
{
    constexpr float step = 0.01f;
    const Vec2 place = Object().Position().XY(), next = place + direction * step, stays = OutOfWalls(next);
    const auto along = [](float way, float toCorner) {
        return std::copysign(1.0f, std::abs(way) > step ? way : toCorner);
    };
    if (stays.y != next.y)
        return {along(direction.x, OutOfWall(next, m_PlayerBase, 1) == next ? -1.0f : 1.0f), 0};
    if (stays.x != next.x)
        return {0, along(direction.y, -1)};
    return direction;
}

Vec2 BaseCharacter::OutOfWalls(Vec2 place) const
{
    return OutOfWall(OutOfWall(place, m_PlayerBase, 1), m_EnemyBase, -1);
}

// As drawn, soldiers look to the right and enemies to the left.
void BaseCharacter::Face(const IDamageable& target)
{
    const float way = target.GetTransform().Position().x - Object().Position().x;
    const bool mirrored = (way < 0) == (m_Camp == CampType::Player);
    const Vec3 scale = Object().LocalScale();
    if (std::abs(way) > FacingBand && mirrored != (scale.x < 0))
        Object().SetLocalScale({-scale.x, scale.y, 1});
}

// A crowd pushes those aside who stand, too. Off the field they could reach nobody, and nobody could reach them; in a
// wall they would hide the house.
void BaseCharacter::StayOnField()
{
    const Vec3 place = Object().LocalPosition();
    const Vec2 onGround(place.x, std::clamp(place.y, LowerEdge, UpperEdge));
    const Vec2 stays = IsThrownBack() ? onGround : OutOfWalls(onGround);
    if (stays != place.XY())
        Object().SetLocalPosition({stays, place.z});
}

void BaseCharacter::SetDepth()
{
    const Vec3 place = Object().LocalPosition();
    Object().SetLocalPosition({place.XY(), place.y + (m_Camp == CampType::Player ? SoldierDepth : EnemyDepth)});
}

// --- attacks --------------------------------------------------------------------------------------------------------

void BaseCharacter::Attack(IDamageable& target)
{
    if (IsAttacking() || !BattleCombatTargeting::IsValidChaseTarget(&target) || !target.GetTransform().IsActive())
        return;
    if (rb->Velocity().SquaredLength() < 1e-10f &&
        !((IsRangedUnit() || target.IsBuilding()) && IsWithinAttackRange(target)))
        return;
    Stop();
    m_InVain = 0;
    SetWeight(true);
    addPos = {0, target.IsBuilding() ? 1.0f : 0.0f};
    m_Animation->PlayHitAnim();
    BeginAttack(target);
}

void BaseCharacter::BeginAttack(IDamageable& target)
{
    m_Animation->PlayNextAnimation("attack");
    PlayAtkSound(m_Attack);
    const Vec3 aim = target.GetTransform().LocalPosition() + addPos;
    if (weaponId == WeaponType::None)
        StartAttack(AttackCoroutine(target, m_Health->atk));
    else
        StartAttack(Shoot(MakeShot(target, aim.XY())));
}

Routine BaseCharacter::AttackCoroutine(TargetRef target, double damage)
{
    co_await Seconds(m_Attack.attackTime);
    AddAttackTimes();
    if (IDamageable* victim = target.Standing())
        Hit(*victim, damage);
    co_await Seconds(m_Attack.attackActionTime - m_Attack.attackTime);
}

void BaseCharacter::PlayAtkSound(const AttackValues& attack)
{
    if (attack.atkSoundDelay != 0)
        CallAfter(attack.atkSoundDelay, [id = attack.atkSoundId] { Play(id); });
    else
        Play(attack.atkSoundId);
}

DamageData BaseCharacter::MakeHit(const AttackValues& attack, double damage) const
{
    DamageData hit;
    hit.AttackerName = Object().Name();
    hit.BaseDamage = damage;
    hit.HitCount = attack.doubleHit;
    hit.HitIntervals = attack.doubleHitTime;
    hit.PositionZ = Object().Position().z;
    return hit;
}

bool BaseCharacter::Strike(IDamageable& victim, const AttackValues& attack, double damage, HitType type)
{
    const Vec3 place = victim.GetTransform().LocalPosition(); // the blow may send it away
    DamageData hit = MakeHit(attack, damage);
    hit.HitType = type;
    hit.BlockChance = m_Health->blockChance;
    hit.CriticalChance = m_Health->criticalChance;
    hit.CriticalDamage = m_Health->criticalDamage;
    victim.TakeDamage(hit);
    const bool dies = victim.IsDead();

    if (sputteringRadius > 0)
        TriggerSplashDamage(place.XY(), victim, attack, damage);
    if (attack.blastEffectId != 0)
        EntityExtension::ShowEffect(attack.blastEffectId, place + addPos);
    Play(attack.blastSoundId);
    return dies;
}

void BaseCharacter::TriggerSplashDamage(Vec2 centre, const IDamageable& primaryTarget, const AttackValues& attack,
                                        double damage) const
{
    // Enemies spare their own side, also while they look for the charmed there.
    const int foes = m_Camp == CampType::Enemy ? BattleTargetLayers::EnemySidePlayerMask : GetTargetLayer();
    ForEachSplashed(centre, sputteringRadius, foes, &primaryTarget, [&](IDamageable& victim, float share) {
        if (share > 0)
            victim.TakeDamage(MakeHit(attack, damage * share));
    });
}

// Books the damage on the target, and lets the projectile go in time to land with the attack's hit.
Routine BaseCharacter::Shoot(std::shared_ptr<FlyEffectDataBase> shot)
{
    const float attackTime = m_Attack.attackTime, rest = m_Attack.attackActionTime - attackTime;
    Booking booking{shot};
    IDamageable* target = shot->target.Get();
    if (!target->IsBuilding())
        shot->damageReservationId = target->CheckDeadMark(
            shot->damageAmount, BattleDamageReservation::ComputeProjectileExpireTime(attackTime, m_FlyTimes));
    co_await Seconds(std::max(0.0f, attackTime - m_FlyTimes));

    auto weapon = std::make_shared<WeaponData>(Entity::GenerateSerialId(), static_cast<int>(weaponId), 1, m_Camp);
    weapon->Position = m_Animation->GetFlightBonePos();
    weapon->EffectData = shot;
    weapon->BlastEffectId = m_Attack.blastEffectId;
    weapon->BlastSoundId = m_Attack.blastSoundId;
    weapon->AddPos = addPos;
    EntityExtension::ShowWeapon(std::move(weapon));
    booking.shot.reset();
    co_await Seconds(m_FlyTimes + std::max(0.0f, rest));
}

} // namespace Corvane
