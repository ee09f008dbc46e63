#pragma once

namespace Corvane
{

// How strong a battle skill is, and how it looks and sounds: a buff choice casts it with values of its own. Until there
// are buff choices and owned skills, every skill has its plain look and no strength.
class BattleBuffValueResolver
{
public:
    static float GetSkillValue(int /*skillEffect*/) { return 0; }
    static int GetEffectId(int skillEffect) { return skillEffect; }
    static int GetSoundId(int skillType) { return 90100 + skillType; }
    static bool IsBuffCastingSkill(int /*skillType*/) { return false; }
    static bool TryConsumePendingSpawnBuffValue(float& /*value*/) { return false; }
};

} // namespace Corvane
