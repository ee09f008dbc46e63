// Heal: all soldiers regain health each second.

#include "battle/skills/NewSkillsBattleSkill.h"

#include "battle/units/Player.h"
#include "battle/units/PlayerHealth.h"
#include "core/SoundExtension.h"
#include "state/BattleState.h"

using namespace engine;

namespace Corvane
{
namespace
{

constexpr float HealPercentPerSecond = 0.15f;
constexpr float EffectKeepSeconds = 2;

Routine HealSoldiers(int times, int effectId)
{
    for (int i = 0; i < times && !BattleState::IsBattleEnd(); ++i) {
        for (const Player* soldier : NewSkillsBattleSkill::CollectSoldiers())
            soldier->playerHealth->ApplyBattleSkillHeal(HealPercentPerSecond, effectId, EffectKeepSeconds);
        co_await Seconds(1);
    }
}

} // namespace

// At once and after each second that is not the last: 3.5 seconds heal four times.
void NewSkillsBattleSkill::CastHeal(const SkillCast& cast)
{
    if (cast.strength == 0)
        return;
    Restart(s_healCoroutine, HealSoldiers(static_cast<int>(std::ceil(cast.strength)), cast.effect));
    SoundExtension::PlaySound(cast.sound);
}

} // namespace Corvane
