/*
 * Turns a weapon's data into a flight: when the entity is shown, its timing and angles go to the
 * FlyEffect on the same object, and the shot is completed with target layer, start place, depth
 * and blast before the flight starts.
 */
#include "battle/shots/Weapon.h"

#include "battle/combat/BattleTargetLayers.h"
#include "battle/shots/FlyEffect.h"
#include "engine/base/Log.h"

namespace Corvane
{

REGISTER_COMPONENT(Weapon);

void Weapon::OnShow(const framework::UserData& userData)
{
    Entity::OnShow(userData);
    const auto data = GetData<WeaponData>();
    if (!data || !data->EffectData) {
        engine::Log::Error("Weapon data is invalid.");
        return;
    }
    auto* flyEffect = Object().Get<FlyEffect>();
    if (!flyEffect)
        return;
    flyEffect->flyTime = data->FlyTimes;
    flyEffect->startAngle = data->StartAngle;
    flyEffect->endAngle = data->EndAngle;
    flyEffect->destroyTime = data->RemoveTime;

    // The flight gets this same object, so everything it needs has to be written here before
    // StartFlying.
    FlyEffectDataBase& shot = *data->EffectData;
    if (data->OwnerCamp == CampType::Player)
        shot.targetLayer = BattleTargetLayers::PlayerSideEnemyMask;
    else if (data->OwnerCamp == CampType::Enemy)
        shot.targetLayer = BattleTargetLayers::EnemySidePlayerMask;
    shot.startPosition = Object().Position().XY();
    // If the target is gone, posZ keeps the value it came with.
    if (const IDamageable* target = shot.target.Get())
        shot.posZ = target->GetTransform().Position().z;
    shot.reverseScaleX = data->OwnerCamp == CampType::Enemy;
    shot.blastEffectId = data->BlastEffectId;
    shot.blastSoundId = data->BlastSoundId;
    shot.addPos = data->AddPos;
    flyEffect->StartFlying(data->EffectData);
}

} // namespace Corvane
