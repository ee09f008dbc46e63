/*
 * Holds the fighting that soldiers and enemies share. Taking an attack from a row also sets up the
 * weapon's flight time and the animation's blow. Melee goes through Strike, which deals damage,
 * splash, effect and sound at once; a shot goes through Shoot, a routine that books damage on the
 * target and hands effect and sound to the projectile. Both read the values taken at the last
 * show.
 */
#include "battle/BaseCharacter.h"

#include "battle/UnitAnimation.h"
#include "battle/UnitHealth.h"
#include "battle/combat/BattleDamageReservation.h"
#include "battle/combat/FlyEffect.h"
#include "core/GameEntry.h"
#include "core/SoundExtension.h"
#include "core/entities/EntityExtension.h"
#include "datatables/BattleTables.h"
#include "engine/base/Log.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Fields.h"
#include "state/CurrencyManager.h"

#include <algorithm>
#include <array>
#include <cmath>

using namespace engine;

namespace Corvane
{
namespace
{

// Describe uses the value of an AttackType as an index here and the index as a value, so the order
// has to match the enum.
constexpr std::array<std::string_view, 12> AttackTypeNames = {
    "Stick", "Javelin", "Axe", "Arrow", "Crossbow", "Gun", "LongGun", "Cannon", "Gatling", "Tank", "PulseGun", "Laser"};

constexpr float MassWalk = 10, MassAttack = 100;
constexpr float RangedMassFactor = 4;

void Play(int soundId)
{
    if (soundId != 0)
        SoundExtension::PlaySound(soundId);
}

// What a shot has booked is given back, unless it has left: then its projectile sees to that.
struct Booking
{
    // Set while the shot is still ours. Ending or stopping the routine destroys this object, and
    // with it any booking that has not been handed over.
    std::shared_ptr<FlyEffectDataBase> shot;

    ~Booking()
    {
        if (shot)
            FlyEffect::ReleaseFlyReservation(*shot);
    }
};

} // namespace

// --- life -----------------------------------------------------------------------------------------------------------

void BaseCharacter::Describe(Fields& f)
{
    std::string type(AttackTypeNames[static_cast<size_t>(atkType)]);
    f("atkType", type);
    f("weaponId", weaponId);
    f("searchRadius", searchRadius);
    f("movementSpeed", movementSpeed);
    f("attackSpeed", attackSpeed);
    const auto name = std::ranges::find(AttackTypeNames, type);
    if (name == AttackTypeNames.end())
        Log::Warning("There is no atkType '{0}'.", type);
    else
        atkType = static_cast<AttackType>(name - AttackTypeNames.begin());
}

void BaseCharacter::OnCreated()
{
    rb = Object().Get<Body>();
    col = Object().Get<CircleCollider>();
    m_Animation = Object().Get<UnitAnimation>();
    m_Health = Object().Get<UnitHealth>();
}

void BaseCharacter::TakeWeapon()
{
    const auto* row = GameEntry::DataTable->GetDataRow<DRWeapon>(static_cast<int>(weaponId));
    m_FlyTimes = row ? row->FlyTimes : 0;
    // The blow is the moment of release: with an attackTime of 0.5 and a flight of 0.2 it comes at
    // 0.3. A flight longer than attackTime gives 0.
    m_Animation->SetBlow("attack", std::max(m_Attack.attackTime - m_FlyTimes, 0.0f), m_Attack.attackActionTime);
}

// --- walking --------------------------------------------------------------------------------------------------------

void BaseCharacter::SetWeight(bool attacking)
{
    // Gives 10 walking and 100 attacking, or 40 and 400 for ranged units.
    rb->SetMass((attacking ? MassAttack : MassWalk) * (IsRangedUnit() ? RangedMassFactor : 1));
}

Vec2 BaseCharacter::DirectionTo(const IDamageable& target) const
{
    const Vec3 way = target.GetTransform().Position() - Object().Position();
    if (!target.IsBuilding())
        return way.Normalized().XY();
    // Only the side counts, as 1 or -1. Within 0.00001 of the same x it is 0, so the unit does not
    // tremble about the spot.
    return {std::abs(way.x) > 1e-5f ? std::copysign(1.0f, way.x) : 0, 0};
}

bool BaseCharacter::IsWithinAttackRange(const IDamageable& target) const
{
    const Vec3 way = target.GetTransform().Position() - Object().Position();
    return way.XY().SquaredLength() <= attackRadius * attackRadius;
}

// --- attacks --------------------------------------------------------------------------------------------------------

void BaseCharacter::PlayAtkSound(const AttackValues& attack)
{
    // The id is copied into the callback, which may run after the attack values have changed.
    if (attack.atkSoundDelay != 0)
        CallAfter(attack.atkSoundDelay, [id = attack.atkSoundId] { Play(id); });
    else
        Play(attack.atkSoundId);
}

DamageData BaseCharacter::MakeHit(const AttackValues& attack, double damage) const
{
    // Block and critical values are not filled in here; Strike adds them, while splash hits keep
    // the defaults of DamageData.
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
    // Read before the splash, so the answer tells of this blow alone.
    const bool dies = victim.IsDead();

    if (sputteringRadius > 0)
        TriggerSplashDamage(place.XY(), victim, attack, damage);
    if (attack.blastEffectId != 0) {
        auto blast = std::make_shared<EffectData>(EntityExtension::GenerateSerialId(), attack.blastEffectId);
        blast->Position = place + addPos;
        EntityExtension::ShowEffect(std::move(blast));
    }
    Play(attack.blastSoundId);
    return dies;
}

// The nearer somebody stands to the hit, the larger is his share of it.
void BaseCharacter::TriggerSplashDamage(Vec2 centre, const IDamageable& primaryTarget, const AttackValues& attack,
                                        double damage) const
{
    std::array<Collider*, 64> found;
    const int count = Physics::OverlapCircle(centre, sputteringRadius, static_cast<uint32_t>(targetLayer), found);
    for (int i = 0; i < count; ++i) {
        auto* victim = found[i]->Owner<IDamageable>();
        if (!victim || victim == &primaryTarget || victim->IsDead())
            continue;
        const float distance = (victim->GetTransform().Position().XY() - centre).Length();
        // Falls off evenly: with a radius of 2, a distance of 0.5 gives 0.75 of the damage, times
        // spatterHurt. A collider can touch the circle while its owner's position lies outside;
        // the share is then 0. The radius must be above 0, which Strike checks.
        const float share = Clamp01(1 - distance / sputteringRadius) * CurrencyManager::Instance().spatterHurt;
        if (share > 0)
            victim->TakeDamage(MakeHit(attack, damage * share));
    }
}

Routine BaseCharacter::Shoot(std::shared_ptr<FlyEffectDataBase> shot, CampType camp)
{
    const float attackTime = m_Attack.attackTime, rest = m_Attack.attackActionTime - attackTime;
    Booking booking{shot};
    // The target has to exist when the routine begins, as it is used unchecked. Buildings get no
    // reservation.
    IDamageable* target = shot->target.Get();
    if (!target->IsBuilding())
        shot->damageReservationId = target->CheckDeadMark(
            shot->damageAmount, BattleDamageReservation::ComputeProjectileExpireTime(attackTime, m_FlyTimes));
    co_await Seconds(std::max(0.0f, attackTime - m_FlyTimes));

    auto weapon =
        std::make_shared<WeaponData>(EntityExtension::GenerateSerialId(), static_cast<int>(weaponId), 1, camp);
    weapon->Position = m_Animation->GetFlightBonePos();
    weapon->EffectData = shot;
    weapon->BlastEffectId = m_Attack.blastEffectId;
    weapon->BlastSoundId = m_Attack.blastSoundId;
    weapon->AddPos = addPos;
    EntityExtension::ShowWeapon(std::move(weapon));
    // From here the projectile answers for the reservation. Clearing this any earlier would leave
    // the booking behind if the attack were stopped during the wait.
    booking.shot.reset();
    // With attackTime 0.6, flight 0.2 and attackActionTime 1.0 the shot leaves at 0.4, lands at
    // 0.6 and the routine ends at 1.0.
    co_await Seconds(m_FlyTimes + std::max(0.0f, rest));
}

} // namespace Corvane
