// Petrify: soldiers of stone, who stand still and last long.

#include "battle/skills/NewSkillsBattleSkill.h"

#include "battle/units/Player.h"
#include "battle/units/PlayerHealth.h"
#include "engine/base/Log.h"

namespace Corvane
{

// They stay so until they fall, leave or merge, or until the battle is over.
void NewSkillsBattleSkill::CastPetrify()
{
    const float multiplier = GetStrength(SkillType::Petrify);
    if (multiplier == 0)
        return;
    int allies = 0;
    for (Player* soldier : CollectSoldiers()) {
        if (soldier->HasPetrifyState())
            continue;
        soldier->playerHealth->ScaleMaxHealth(multiplier);
        if (IsCastByBuff(SkillType::Petrify))
            soldier->EnterPetrifyBuffState();
        else
            soldier->EnterPetrifyState(GetEffectId(SkillType::Petrify));
        ++allies;
    }
    PlaySkillSound(SkillType::Petrify);
    engine::Log::Info("[Petrify] allies={0} hpMult={1}", allies, multiplier);
}

void NewSkillsBattleSkill::ReleaseAllPetrify()
{
    for (Player* soldier : CollectSoldiers())
        soldier->ExitPetrifyState(false);
}

} // namespace Corvane
