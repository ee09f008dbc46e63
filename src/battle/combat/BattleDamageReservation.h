#pragma once

#include "battle/combat/IDamageable.h"

namespace Corvane
{

// Books the damage of shots in flight on their targets, never more than there is health. A booking ends when the shot
// lands or is called off, and by itself soon after it should have landed.
class BattleDamageReservation
{
public:
    static constexpr float DefaultExpireBuffer = 0.2f; // seconds

    static double ComputeProjectileExpireTime(float attackTime, float flyTime, float buffer = DefaultExpireBuffer);

    // Answers with the booking's number, 0 when nothing was left to book.
    static int Reserve(IDamageable& target, double damage, double expireTime);
    static void Release(IDamageable& target, int reservationId);
    static void ClearAll(IDamageable& target);

    static void Tick();  // once a frame while a battle goes on
    static void Reset(); // with its result
};

} // namespace Corvane
