// Reflect: soldiers return what hits them.

#include "battle/skills/NewSkillsBattleSkill.h"

#include "battle/units/Player.h"
#include "battle/units/PlayerHealth.h"
#include "core/SoundExtension.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "state/BattleState.h"

using namespace engine;

namespace Corvane
{
namespace
{

constexpr float EffectAfterglow = 0.5f; // nobody loses his shield before the time is over

void EndReflection()
{
    for (const Player* soldier : NewSkillsBattleSkill::CollectSoldiers())
        soldier->playerHealth->HideBattleReflectEffect();
}

Routine Reflect(float seconds)
{
    const double end = Clock::GameTime() + seconds;
    co_await Until([&end] { return Clock::GameTime() >= end || BattleState::IsBattleEnd(); });
    EndReflection();
}

} // namespace

// Whoever comes after the cast is not among them.
void NewSkillsBattleSkill::CastReflect(const SkillCast& cast)
{
    if (cast.strength == 0)
        return;
    for (const Player* soldier : CollectSoldiers())
        soldier->playerHealth->ShowBattleReflectEffect(cast.effect, cast.strength + EffectAfterglow);
    Restart(s_reflectCoroutine, Reflect(cast.strength));
    SoundExtension::PlaySound(cast.sound);
    Log::Info("[Reflect] duration={0}s", cast.strength);
}

void NewSkillsBattleSkill::ReleaseAllReflect()
{
    EndReflection();
}

} // namespace Corvane
