/*
 * Skips null units and heroes outright; others are skipped when their data bears the summon mark
 * or a summon row.
 */
#include "battle/units/SkillSummonedUnitHelper.h"

#include "battle/units/GFPlayer.h"

namespace Corvane
{

bool SkillSummonedUnitHelper::ShouldSkipRecover(const GFPlayer* unit)
{
    if (!unit || unit->GetHeroId() != 0)
        return true;
    const auto data = unit->GetPlayerData();
    return data && (data->IsSkillSummonedUnit || IsKnownSkillSummonPlayerRow(data->ID));
}

} // namespace Corvane
