// Petrify: soldiers of stone, who stand still and last long.

#include "battle/skills/NewSkillsBattleSkill.h"

#include "battle/units/Player.h"
#include "battle/units/PlayerHealth.h"
#include "core/SoundExtension.h"
#include "engine/base/Log.h"

namespace Corvane
{

// They stay so until they fall, leave or merge, or until the battle is over.
void NewSkillsBattleSkill::CastPetrify(const SkillCast& cast)
{
    if (cast.strength == 0)
        return;
    int allies = 0;
    for (Player* soldier : CollectSoldiers()) {
        if (soldier->HasPetrifyState())
            continue;
        soldier->playerHealth->ScaleMaxHealth(cast.strength);
        if (cast.IsByCard())
            soldier->EnterPetrifyBuffState();
        else
            soldier->EnterPetrifyState(cast.effect);
        ++allies;
    }
    SoundExtension::PlaySound(cast.sound);
    engine::Log::Info("[Petrify] allies={0} hpMult={1}", allies, cast.strength);
}

void NewSkillsBattleSkill::ReleaseAllPetrify()
{
    for (Player* soldier : CollectSoldiers())
        soldier->ExitPetrifyState(false);
}

} // namespace Corvane
