/*
 * Answers what a battle skill is worth at the moment of its cast. The buff manager is asked first,
 * since a card being cast brings its own value, effect and sound; otherwise the player's level
 * decides the value, and the plain ids stand. The class keeps no state, and the two converters tie
 * skill types to effect ids.
 */
#include "battle/buffs/BattleBuffValueResolver.h"

#include "battle/buffs/BattleBuffRuntimeManager.h"
#include "collection/PlayerAttributeManager.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "state/CurrencyManager.h"

namespace Corvane
{
namespace
{

constexpr int FirstSkillEffect = 90100, LastSkillType = engine::EnumNames::Count<SkillType>() - 1;

} // namespace

float BattleBuffValueResolver::GetSkillValue(int skillEffect)
{
    float value = 0;
    // The value of a card wins over the player's level.
    if (BattleBuffRuntimeManager::TryGetCastingOverride(SkillType{ConvertToSkillType(skillEffect)}, value))
        return value;
    // The row is one above the type: effect 90103 is type 3 but row 4.
    const int skillId = skillEffect - FirstSkillEffect + 1;
    if (!BattleBuffRuntimeManager::TryGetSkillCurrentEffectNum(skillId, value, false))
        engine::Log::Warning("The battle skill {0} of effect {1} has no value.", skillId, skillEffect);
    // Still 0 after the warning, so such a skill does no damage.
    return value;
}

double BattleBuffValueResolver::GetBattleSkillDamage(int skillEffect)
{
    // The skill value is a percentage: a real damage of 200 and a value of 150 give 300.
    return PlayerAttributeManager::GetRealValue(CardAttribute::damage,
                                                CurrencyManager::Instance().GetSkillDamageByAtk()) *
           GetSkillValue(skillEffect) / 100;
}

int BattleBuffValueResolver::GetEffectId(int skillEffect)
{
    int effectId = 0;
    return BattleBuffRuntimeManager::TryGetCastingEffectId(skillEffect, effectId) ? effectId : skillEffect;
}

int BattleBuffValueResolver::GetSoundId(int skillType)
{
    int soundId = 0;
    return BattleBuffRuntimeManager::TryGetCastingBuffSoundId(SkillType{skillType}, soundId)
               ? soundId
               : ConvertToSkillEffect(skillType);
}

bool BattleBuffValueResolver::IsBuffCastingSkill(int skillType)
{
    float value = 0;
    // Only the answer matters here; the value is dropped.
    return BattleBuffRuntimeManager::TryGetCastingOverride(SkillType{skillType}, value);
}

bool BattleBuffValueResolver::TryGetCastingBuffQuality(BattleBuffQuality& quality)
{
    return BattleBuffRuntimeManager::TryGetCastingBuffQuality(quality);
}

bool BattleBuffValueResolver::TryConsumePendingSpawnBuffValue(float& value)
{
    return BattleBuffRuntimeManager::TryConsumePendingSpawnBuffValue(value);
}

int BattleBuffValueResolver::ConvertToSkillType(int skillEffect)
{
    const int type = skillEffect - FirstSkillEffect;
    // Ids outside the range become 0, as does 90100 itself.
    return type > 0 && type <= LastSkillType ? type : 0;
}

int BattleBuffValueResolver::ConvertToSkillEffect(int skillType)
{
    // The way back: 3 gives 90103, and a type out of range gives 90100.
    return FirstSkillEffect + (skillType > 0 && skillType <= LastSkillType ? skillType : 0);
}

} // namespace Corvane
