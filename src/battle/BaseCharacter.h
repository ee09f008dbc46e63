#pragma once

#include "battle/AttackType.h"
#include "battle/AttackValues.h"
#include "battle/TargetRef.h"
#include "battle/WeaponType.h"
#include "core/entities/EntityData.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"

#include <memory>

namespace Corvane
{

class UnitAnimation;
class UnitHealth;
struct FlyEffectDataBase;

// What soldiers and enemies have in common: a body that walks by its velocity, a target, and an attack on it.
class BaseCharacter : public engine::Component
{
public:
    // How a unit fights belongs to its template, how well to its row.
    AttackType atkType = AttackType::Stick;
    WeaponType weaponId = WeaponType::None;
    float searchRadius = 5;
    float movementSpeed = 0.76f; // units a second
    float attackSpeed = 1;

    engine::Ref<engine::Body> rb;

    bool IsRangedUnit() const { return IsRangedAtk(atkType); }

    virtual void MoveTowardsTarget(IDamageable& target) = 0;
    virtual void Attack(IDamageable& target) = 0;

    // An attack is one routine, from raising the weapon until the next attack can begin. Whoever stops it gives back
    // what a shot that has not left yet had booked.
    bool IsAttacking() const { return m_AttackRoutine.IsRunning(); }
    void StopAttack() { StopRoutine(m_AttackRoutine); }

    void Describe(engine::Fields& f) override;
    void OnCreated() override;

protected:
    // At each show. The columns are the same for both sides.
    template <class Row>
    void TakeAttack(const Row& row)
    {
        m_Attack = AttackValues(row);
        attackRadius = row.AttackRadius;
        sputteringRadius = row.SputteringRadius;
        TakeWeapon();
    }

    // --- walking ----------------------------------------------------------------------------------------------------

    void Stop() { rb->SetVelocity({}); }
    bool IsStanding() const { return rb->Velocity().SquaredLength() < 1e-10f; }
    void SetWeight(bool attacking); // whoever strikes stands firm, and whoever shoots even more so

    // Straight to a unit, and level to a building: it is as tall as the field.
    engine::Vec2 DirectionTo(const IDamageable& target) const;
    bool IsWithinAttackRange(const IDamageable& target) const;

    // --- attacks ----------------------------------------------------------------------------------------------------

    void StartAttack(engine::Routine attack) { m_AttackRoutine = StartRoutine(std::move(attack)); }
    void AimAt(const IDamageable& target) { addPos = {0, target.IsBuilding() ? 1.0f : 0.0f}; }
    void PlayAtkSound(const AttackValues& attack); // perhaps a little later

    // A blow has reached its victim: damage, splash, effect and sound. Answers whether it was the last one.
    bool Strike(IDamageable& victim, const AttackValues& attack, double damage, HitType type);

    // Books the damage on the target, and lets the projectile go in time to land with the attack's hit.
    engine::Routine Shoot(std::shared_ptr<FlyEffectDataBase> shot, CampType camp);

    engine::Ref<engine::CircleCollider> col;
    int targetLayer = 0; // whom it fights

    AttackValues m_Attack;
    float attackRadius = 1;
    float sputteringRadius = 0; // of the splash, 0 = none
    float m_FlyTimes = 0;       // of its projectile
    engine::Vec3 addPos;        // where on the target it aims: higher on buildings

    TargetRef _target;

private:
    void TakeWeapon();
    void TriggerSplashDamage(engine::Vec2 centre, const IDamageable& primaryTarget, const AttackValues& attack,
                             double damage) const;
    DamageData MakeHit(const AttackValues& attack, double damage) const;

    engine::Ref<UnitAnimation> m_Animation;
    engine::Ref<UnitHealth> m_Health;
    engine::RoutineHandle m_AttackRoutine;
};

} // namespace Corvane
