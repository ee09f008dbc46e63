#pragma once

#include "battle/combat/AttackType.h"
#include "battle/combat/BattleDamageReservation.h"
#include "battle/combat/TargetRef.h"

#include <utility>
#include <vector>

namespace Corvane
{

struct DREnemy;
struct DRPlayer;

// A shot: who fired it at whom, and what it does where it lands.
struct FlyEffectDataBase
{
    FlyEffectDataBase(engine::SceneObject* self, AttackType atkType, TargetRef target, double damageAmount,
                      engine::Vec2 targetPosition)
        : self(self), atkType(atkType), target(std::move(target)), damageAmount(damageAmount),
          targetPosition(targetPosition)
    {
    }
    virtual ~FlyEffectDataBase() = default;

    float BlockChance = 0, CriticalChance = 0, CriticalDamage = 0; // the shooter's

    engine::Ref<engine::SceneObject> self;
    AttackType atkType;
    TargetRef target;
    double damageAmount;

    engine::Vec2 startPosition, targetPosition;
    float posZ = 0;
    bool reverseScaleX = false; // flies to the left

    int targetLayer = 0; // whom splash and surplus may meet
    int doubleHit = 1;
    std::vector<float> doubleHitTime;
    float sputteringRadius = 0; // of the splash
    int blastEffectId = 0, blastSoundId = 0;
    engine::Vec3 addPos; // of the blast, from where it lands

    int damageReservationId = 0; // 0 once it is released

    // Gives back what the shot has booked, once.
    void ReleaseFlyReservation()
    {
        IDamageable* booked = target.Get();
        const int reservation = std::exchange(damageReservationId, 0);
        if (booked && reservation > 0)
            BattleDamageReservation::Release(*booked, reservation);
    }
};

// With the shooter's row, which says how the shot hits.
struct PlayerFlyEffectData : FlyEffectDataBase
{
    using FlyEffectDataBase::FlyEffectDataBase;
    const DRPlayer* drPlayer = nullptr;
};
struct EnemyFlyEffectData : FlyEffectDataBase
{
    using FlyEffectDataBase::FlyEffectDataBase;
    const DREnemy* drEnemy = nullptr;
};

} // namespace Corvane
