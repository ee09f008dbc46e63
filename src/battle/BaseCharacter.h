#pragma once

#include "battle/AttackType.h"
#include "battle/AttackValues.h"
#include "battle/TargetRef.h"
#include "battle/WeaponType.h"
#include "engine/physics/Body.h"
#include "engine/physics/CircleCollider.h"

namespace Corvane
{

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
    bool isAttacking = false;

    bool IsRangedUnit() const { return IsRangedAtk(atkType); }

    virtual void MoveTowardsTarget(IDamageable& target) = 0;
    virtual void Attack(IDamageable& target) = 0;

    void Describe(engine::Fields& f) override;
    void OnCreated() override;

protected:
    // Takes the values of the row, whose columns are the same for both sides.
    template <class Row>
    void TakeAttack(const Row& row)
    {
        m_Attack = AttackValues(row);
        attackRadius = row.AttackRadius;
        sputteringRadius = row.SputteringRadius;
    }

    // --- walking ----------------------------------------------------------------------------------------------------

    void Stop() { rb->SetVelocity({}); }
    bool IsStanding() const { return rb->Velocity().SquaredLength() < 1e-10f; }
    void SetWeight(bool attacking); // whoever fights stands firm, whoever shoots even more so

    // Straight to a unit, and level to a building: it is as tall as the field.
    engine::Vec2 DirectionTo(const IDamageable& target) const;
    float DistanceTo(const IDamageable& target) const;
    bool IsWithinAttackRange(const IDamageable& target) const { return DistanceTo(target) <= attackRadius; }

    // --- attacks ----------------------------------------------------------------------------------------------------

    void PlayAtkSound(const AttackValues& attack); // perhaps a little later
    // The effect and the sound where a blow lands.
    void PlayBlast(const AttackValues& attack, engine::Vec3 position) const;
    // Everybody around a hit takes a share of it, the less the further away.
    void TriggerSplashDamage(engine::Vec2 centre, const IDamageable& primaryTarget, double damage) const;

    engine::Ref<engine::CircleCollider> col;
    int targetLayer = 0; // whom it fights

    AttackValues m_Attack;
    float attackRadius = 1;
    float sputteringRadius = 0; // of the splash, 0 = none
    engine::Vec3 addPos;        // where on the target the present attack aims: higher on buildings

    TargetRef _target;
};

} // namespace Corvane
