#pragma once

namespace Corvane
{

struct SkillCast;

// Raises zombies for the player where somebody has fallen last, friend or foe.
class NecromancyBattleSkill
{
public:
    static void Cast(const SkillCast& cast);
    static int GetRevivableCount(); // how many a cast would raise now

    static void ResetBattle(); // nobody has fallen yet
};

} // namespace Corvane
