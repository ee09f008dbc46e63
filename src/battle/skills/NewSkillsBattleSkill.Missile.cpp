// Missile: one great blow in the middle of the field.

#include "battle/skills/NewSkillsBattleSkill.h"

#include "battle/entities/EntityExtension.h"
#include "core/SoundExtension.h"
#include "state/BattleState.h"

using namespace engine;

namespace Corvane
{
namespace
{

constexpr float MissileEffectKeepTime = 4.5f;
constexpr double MissileExplosionDelay = 4;
constexpr float MissileDamageRadius = 6, BuffMissileDamageRadius = 5;

Routine Strike(Vec3 centre, float radius, float multiplier)
{
    co_await Seconds(MissileExplosionDelay);
    if (!BattleState::IsBattleEnd())
        NewSkillsBattleSkill::DealCircleDamageToEnemies(centre, radius, multiplier, "Missile");
}

} // namespace

// A second one before the first has struck takes its place.
void NewSkillsBattleSkill::CastMissile(const SkillCast& cast)
{
    if (cast.strength == 0)
        return;
    const float radius = cast.IsByCard() ? BuffMissileDamageRadius : MissileDamageRadius;
    const Vec3 centre = GetBattlefieldCenter();

    // It is drawn for the usual reach.
    const float size = radius / MissileDamageRadius;
    auto effect = std::make_shared<EffectData>(Entity::GenerateSerialId(), cast.effect);
    effect->Position = centre;
    effect->Scale = {size, size, 1};
    effect->KeepTime = MissileEffectKeepTime;
    EntityExtension::ShowEffect(std::move(effect));

    SoundExtension::PlaySound(cast.sound);
    Restart(s_missileCoroutine, Strike(centre, radius, cast.strength));
}

} // namespace Corvane
