#pragma once

#include "state/PlayerRecords.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace Corvane
{

struct DRZombieRush;
struct DRRomeRush;
struct DRBossRush;
struct DRActivityRush;

// Where the present battle was entered from.
enum class EnterPos
{
    None,
    IsCivilization,
    IsCivilizationMax,
    IsZombieRush,
    IsRomeRush,
    IsBossRush,
    IsChristmasRush,
};

// The dungeons.
enum class RushKind
{
    Zombie,
    Rome,
    Boss,
};

// How far the player has come in one of them, and what lets him in.
struct RushLadder
{
    int level = 1, levelCur = 1; // the furthest, and the one that he has chosen
    int keys = 0, video = 0;     // films that bring a key today
};

// What the store holds of a player in memory, as it is before anything was loaded. Standing apart from the operations,
// it can be put back to this as a whole, so that a new player inherits nothing.
struct PlayerState
{
    static constexpr int BuildingsInChapter = 6; // on both sides

    // --- wallet
    double coins = 0;
    int64_t diamonds = 1000, bottles = 0, yellowbottles = 0, redBottles = 0, dovelBottles = 0, trophy = 0, bell = 0;

    // --- earned in the battle
    double battleCoins = 0;
    int64_t battleDiamonds = 0, battleRedBottles = 0;
    int battleExp = 0, battledovels = 0, battleTrophy = 0, battleBell = 0, battleEqBox = 0;
    int dovelsDropMax = 5, trophyDropMax = 5, bellDropMax = 5; // drops in one battle

    // --- both sides
    int playerChapter = 1, playerBuilding = 1;
    bool player2Enabled = false, player3Enabled = false;
    int enemyChapter = 1, enemyBuilding = 1; // the furthest
    int enemyBuildingCur = 0;                // the one viewed and played
    int lastPassed = 0;
    bool battleLevelUp = false;           // the last win has opened a stage
    bool upgradeGuide = false;            // a loss suggests to buy something
    int foodAmount = 0, healthAmount = 0; // upgrades bought in this building
    int battleIn = 0, battleWin = 0, battleFail = 0, dailTaskTimes = 0;
    int exp = 0, kingLev = 0, kingLevAwarded = 0;

    // --- rush modes
    std::array<RushLadder, 3> rushLadders; // by RushKind
    RushLadder& GetRush(RushKind kind) { return rushLadders[static_cast<size_t>(kind)]; }
    const RushLadder& GetRush(RushKind kind) const { return rushLadders[static_cast<size_t>(kind)]; }
    int activityRushLevelCur = 0;
    // The row of the level being played. Rows belong to the tables of one run of the framework.
    const DRZombieRush* drZombieRush = nullptr;
    const DRRomeRush* drRomeRush = nullptr;
    const DRBossRush* drBossRush = nullptr;
    const DRActivityRush* drActivityRush = nullptr;

    // --- shop, videos, speed
    int battleCoinMultiply2 = 0, battleCoinMultiply3 = 0, passVip = 0, shopVideoTimes = 0;
    int foodVideoTimes = 0, foodVideoTimesMax = 3, battleFoodFirstFreeAmount = 10;
    float gameSpeed = 1;
    int sunClick = 0; // a sun was tapped, or the player has been told

    // --- records
    int cardTotalBuyCount = 0; // of all cards, by draws
    std::vector<DailyTask> dailyTasks;
    std::string dailyTaskRefreshTime;
    DailyBonusDays dailyBouns7DaysSign, dailyBouns30DaysSign; // the sign-in works on them in place
    WheelSpinTodayRecord wheelSpinTodayRecord;
    int adsCard = 0;

    EnterPos CurEnterPos = EnterPos::None;
};

} // namespace Corvane
