#pragma once

#include "battle/AttackType.h"
#include "battle/AttackValues.h"
#include "battle/WeaponType.h"
#include "engine/scene/SceneObject.h"

namespace Corvane
{

class IDamageable;

// What soldiers and enemies have in common: they walk up to a target and attack it.
class BaseCharacter : public engine::Component
{
public:
    // How a unit fights belongs to its template, how well to its row.
    AttackType atkType = AttackType::Stick;
    WeaponType weaponId = WeaponType::None;
    float searchRadius = 5;
    float movementSpeed = 0.76f; // units a second
    float attackSpeed = 1;

    bool IsRangedUnit() const { return IsRangedAtk(atkType); }

    virtual void MoveTowardsTarget(IDamageable& target) = 0;
    virtual void Attack(IDamageable& target) = 0;

    void Describe(engine::Fields& f) override;

protected:
    // Where a blow lands, or where it would have: the effect and the sound.
    void PlayBlastEffect(const AttackValues& attack, engine::Vec3 position) const;
    void PlayAtkSound(const AttackValues& attack); // perhaps a little later

    // Everybody near a hit takes a share of it, the less the further away.
    void TriggerSplashDamage(const AttackValues& attack, engine::Vec2 centre, float radius, int layers,
                             const IDamageable& primaryTarget, double damage) const;
};

} // namespace Corvane
