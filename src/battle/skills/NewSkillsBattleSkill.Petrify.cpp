// Petrify: soldiers of stone, who stand still and last long.

#include "battle/skills/NewSkillsBattleSkill.h"

#include "battle/units/Player.h"
#include "battle/units/PlayerHealth.h"
#include "engine/base/Log.h"

#include <unordered_set>

using namespace engine;

namespace Corvane
{
namespace
{

std::unordered_set<int> s_Petrified; // their objects

} // namespace

// They stay so until they fall, leave or merge, or until the battle is over.
void NewSkillsBattleSkill::CastPetrify()
{
    const float multiplier = GetStrength(SkillType::Petrify);
    if (multiplier == 0)
        return;
    int allies = 0;
    for (Player* soldier : CollectSoldiers()) {
        if (!s_Petrified.insert(soldier->InstanceId()).second)
            continue;
        soldier->playerHealth->ScaleMaxHealth(multiplier);
        if (IsCastByBuff(SkillType::Petrify))
            soldier->EnterPetrifyBuffState();
        else
            soldier->EnterPetrifyState(GetEffectId(SkillType::Petrify));
        ++allies;
    }
    PlaySkillSound(SkillType::Petrify);
    Log::Info("[Petrify] allies={0} hpMult={1}", allies, multiplier);
}

bool NewSkillsBattleSkill::IsPlayerPetrified(const Player& player)
{
    return !s_Petrified.empty() && s_Petrified.contains(player.InstanceId());
}

void NewSkillsBattleSkill::ClearPlayerPetrify(Player& player, bool forEntityHide)
{
    s_Petrified.erase(player.InstanceId());
    if (player.HasPetrifyState())
        player.ExitPetrifyState(forEntityHide);
}

void NewSkillsBattleSkill::ReleaseAllPetrify()
{
    for (Player* soldier : CollectSoldiers())
        ClearPlayerPetrify(*soldier, false);
    s_Petrified.clear();
}

} // namespace Corvane
