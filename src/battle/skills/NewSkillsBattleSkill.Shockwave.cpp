// Shockwave as a buff choice casts it: every soldier strikes around him, three times.

#include "battle/skills/NewSkillsBattleSkill.h"

#include "battle/combat/BattleTargetLayers.h"
#include "battle/combat/Victims.h"
#include "battle/units/AttachedEffect.h"
#include "battle/units/GFPlayer.h"
#include "battle/units/Player.h"
#include "battle/units/PlayerHealth.h"
#include "core/SoundExtension.h"
#include "engine/base/Log.h"
#include "state/BattleState.h"

using namespace engine;

namespace Corvane
{
namespace
{

// The segments fall at 0, 1 and 2 seconds after the cast: three hits with two pauses between them.
constexpr int BuffShockwaveHitCount = 3;
constexpr double BuffShockwaveInterval = 1;
constexpr float BuffShockwaveHitRadius = 2;

using Soldiers = std::vector<framework::EntityRef<PlayerHealth>>;

// Each segment resolves the references anew, so whoever has fallen or been hidden since the last
// one drops out and the others go on.
void ApplyBuffShockwaveSegment(const Soldiers& soldiers, const SkillCast& cast, int segment)
{
    for (const auto& reference : soldiers) {
        // Asked inside the loop and not once before it, because a hit dealt for one soldier may
        // send away another who is still to come.
        PlayerHealth* soldier = reference.Get();
        if (!soldier || soldier->isDead || !soldier->IsActiveAndEnabled())
            continue;
        SceneObject& object = soldier->Object();
        AttachedEffect().Show(object, cast.effect, EffectData::UsualTime);
        // Strength is a percentage here: with attack 40 and strength 150 each victim takes 60. The
        // attack is read at every segment, so a change between two of them counts.
        const DamageData hit{.AttackerName = "BuffShockwave_" + std::to_string(segment),
                             .BaseDamage = soldier->atk * (cast.strength / 100),
                             .PositionZ = object.Position().z};
        ForEachVictim(object.Position().XY(), BuffShockwaveHitRadius, BattleTargetLayers::PlayerSideEnemyMask,
                      [&](IDamageable& victim) { victim.TakeDamage(hit); });
    }
}

// Both arguments are taken by value, since the routine outlives the call that started it and would
// find references dangling after a wait.
Routine Pulse(Soldiers soldiers, SkillCast cast)
{
    for (int segment = 1; segment <= BuffShockwaveHitCount; ++segment) {
        if (segment > 1)
            co_await Seconds(BuffShockwaveInterval);
        // Asked after the wait and before the sound, so a battle that ends during a pause hears
        // and feels no further segment.
        if (BattleState::IsBattleEnd())
            co_return;
        SoundExtension::PlaySound(cast.sound);
        ApplyBuffShockwaveSegment(soldiers, cast, segment);
    }
    Log::Info("[BuffShockwave] soldiers={0} segments={1} ratio={2}", soldiers.size(), BuffShockwaveHitCount,
              cast.strength / 100);
}

} // namespace

// Whoever comes later does not join in.
void NewSkillsBattleSkill::CastBuffShockwave(const SkillCast& cast)
{
    Soldiers soldiers;
    for (const Player* soldier : CollectSoldiers())
        soldiers.emplace_back(soldier->playerHealth.Get(), soldier->gfPlayer->Id());
    // Started without Restart, so a second cast pulses beside the first and does not cut it short.
    if (!soldiers.empty())
        GetRunner().StartRoutine(Pulse(std::move(soldiers), cast));
}

} // namespace Corvane
