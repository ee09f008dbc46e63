/*
 * Kinds of level and states of a battle; a value-initialised one of either is None.
 */
#pragma once

namespace Corvane
{

enum class LevelType
{
    None,
    MainLevel,
    ZombieLevel,
    RomeLevel,
    BossLevel,
    SeaLevel,
    ChristmasLevel,
};

enum class BattleType
{
    None,
    BattleStart, // and running
    BattleWin,
    BattleFail,
    BattlePause,
};

} // namespace Corvane
