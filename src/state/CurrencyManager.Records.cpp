// Which battle skills are taken along, and what has been collected.

#include "core/GameEntry.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

int CurrencyManager::GetModeSkillGroup(EnterPos enterPos) const
{
    return enterPos == EnterPos::None ? -1 : LoadOf(Saved::ModeSkillGroupOf, static_cast<int>(enterPos), -1);
}

void CurrencyManager::SetModeSkillGroup(EnterPos enterPos, int group)
{
    if (enterPos != EnterPos::None)
        SaveKey(Saved::ModeSkillGroupOf.key + std::to_string(static_cast<int>(enterPos)), group, true, false);
}

int CurrencyManager::GetBattleSkillGroup() const
{
    const int group = GetModeSkillGroup(CurEnterPos);
    return group >= 0 ? group : GetSelectedSkillGroup();
}

} // namespace Corvane
