/*
 * Builds the description of a battle skill for its two sources. The player's button looks up the
 * trained value and uses one id for both effect and sound; a card brings its own strength and has
 * separate ids for the two. Both raise a negative strength to 0.
 */
#include "battle/buffs/SkillCast.h"

#include "battle/buffs/BattleBuffRuntimeManager.h"
#include "collection/PlayerAttributeManager.h"
#include "engine/base/Log.h"
#include "state/CurrencyManager.h"

#include <algorithm>

namespace Corvane
{

SkillCast SkillCast::ByPlayer(SkillType skill)
{
    float strength = 0;
    // On failure only a warning is logged: the cast is still made, with strength 0 unless the
    // lookup has written something else.
    if (!BattleBuffRuntimeManager::TryGetSkillCurrentEffectNum(RowOf(skill), strength, false))
        engine::Log::Warning("The battle skill {0} of effect {1} has no value.", RowOf(skill), EffectOf(skill));
    return {.skill = skill, .strength = std::max(strength, 0.0f), .effect = EffectOf(skill), .sound = EffectOf(skill)};
}

SkillCast SkillCast::ByCard(SkillType skill, float strength, BattleBuffQuality quality)
{
    // Setting the quality is what makes IsByCard answer true.
    return {.skill = skill,
            .strength = std::max(strength, 0.0f),
            .effect = CardEffectOf(skill),
            .sound = CardSoundOf(skill),
            .quality = quality};
}

double SkillCast::GetSkillAttack()
{
    return PlayerAttributeManager::GetRealValue(CardAttribute::damage,
                                                CurrencyManager::Instance().GetSkillDamageByAtk());
}

} // namespace Corvane
