/*
 * Tells whether recovery passes a unit over: true for null, heroes, clones and skill summons, the
 * last known by flag or table row; player may be null.
 */
#include "battle/skills/SkillSummonedUnitHelper.h"

#include "battle/entities/GFPlayer.h"
#include "battle/units/Player.h"

namespace Corvane
{

bool SkillSummonedUnitHelper::ShouldSkipRecover(const GFPlayer* unit, const Player* player)
{
    if (!unit || unit->GetHeroId() != 0 || (player && (player->IsBattleSplitClone || player->IsHeroSkillClone)))
        return true;
    const auto data = unit->GetPlayerData();
    return data && (data->IsSkillSummonedUnit || IsKnownSkillSummonPlayerRow(data->ID));
}

} // namespace Corvane
