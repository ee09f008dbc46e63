#pragma once

#include "battle/combat/DamageData.h"
#include "engine/base/Event.h"

namespace engine
{
class SceneObject;
}

namespace Corvane
{

// Whoever can be hit: units and the two bases.
//
// Shots in flight book their damage on a unit, so that others know how much of its health is still to be had. Bases are
// large enough for every shot; nothing is ever booked on them.
class IDamageable
{
public:
    engine::Event<> OnDeath;

    virtual ~IDamageable() = default;

    virtual bool IsBuilding() const = 0;

    // Where kills decide a battle, the enemy's house only shows the way: nobody strikes it.
    virtual bool CanFall() const { return true; }

    // The charmed fight their own side without leaving their layer.
    virtual bool HasChangedSides() const { return false; }

    // Ask whether it is dead before you hit it.
    virtual void TakeDamage(const DamageData& damageData) = 0;
    virtual bool IsDead() const = 0;

    // What is booked covers its health.
    virtual bool IsDeadMark() const = 0;
    virtual void SetDeadMark(bool mark) = 0;
    virtual void RefreshDeadMark() = 0;

    // Books a shot until a moment of game time. Answers with the booking's number, 0 for none.
    virtual int CheckDeadMark(double damage, double expireTime) = 0;
    virtual void AddPendingDamage(double damage) = 0;
    virtual double GetPendingDamage() const = 0;
    virtual void RestPendingDamage() = 0; // to zero

    virtual double GetCurHealth() const = 0;
    virtual engine::SceneObject& GetTransform() const = 0;

    // What one hit would take, with the dice rolled now.
    virtual double ComputeProjectileRealDamage(const DamageData& damageData) = 0;
};

} // namespace Corvane
