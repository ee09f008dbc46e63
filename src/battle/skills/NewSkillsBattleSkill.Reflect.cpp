// Reflect: soldiers return what hits them.

#include "battle/skills/NewSkillsBattleSkill.h"

#include "battle/units/Player.h"
#include "battle/units/PlayerHealth.h"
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
void NewSkillsBattleSkill::CastReflect()
{
    const float seconds = GetStrength(SkillType::Reflect);
    if (seconds == 0)
        return;
    for (const Player* soldier : CollectSoldiers())
        soldier->playerHealth->ShowBattleReflectEffect(GetEffectId(SkillType::Reflect), seconds + EffectAfterglow);
    Restart(s_reflectCoroutine, Reflect(seconds));
    PlaySkillSound(SkillType::Reflect);
    Log::Info("[Reflect] duration={0}s", seconds);
}

void NewSkillsBattleSkill::ReleaseAllReflect()
{
    EndReflection();
}

} // namespace Corvane
