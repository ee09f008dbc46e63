#pragma once

namespace Corvane
{

// Raises the fallen. Nobody can cast it yet.
class NecromancyBattleSkill
{
public:
    static void ResetBattle() {}
    static void Cast() {}
};

} // namespace Corvane
