#pragma once

#include "battle/buffs/BattleBuffType.h"

namespace Corvane
{

// How strong a battle skill is, and how it looks and sounds: as the player has trained it, or as the card has it that
// casts it right now. Ask before the first wait of a routine; later the card is forgotten.
//
// The effect of a skill type is 90100 + type.
class BattleBuffValueResolver
{
public:
    static float GetSkillValue(int skillEffect);
    static double GetBattleSkillDamage(int skillEffect); // of one blow, with what the collections add
    static int GetEffectId(int skillEffect);
    static int GetSoundId(int skillType);
    static bool IsBuffCastingSkill(int skillType);
    static bool TryGetCastingBuffQuality(BattleBuffQuality& quality); // of whatever card is cast

    // What a card of growth has left for the next soldier.
    static bool TryConsumePendingSpawnBuffValue(float& value);

    static int ConvertToSkillType(int skillEffect);
    static int ConvertToSkillEffect(int skillType);
};

} // namespace Corvane
