#pragma once

#include "datatables/DataRowBase.h"

namespace Corvane
{

// By season level.
struct DRSeasonReward : DataRow<DRSeasonReward>
{
    COLUMN(int, LevelUpNum);             // season bottles from the level below
    COLUMN(std::string, FreeRewardType); // a DailyBonusRewardType
    COLUMN(int, FreeRewardNum);
    COLUMN(std::string, PayRewardType);
    COLUMN(int, PayRewardNum);
};

struct DRSeasonQuest : DataRow<DRSeasonQuest>
{
    COLUMN(std::string, Name);
    COLUMN(std::string, ValueRange); // the target is drawn from "min;max"
    COLUMN(std::string, Type);
    COLUMN(int, RewardNum);
};

// Reward brackets of the rankings, best first.
struct DRRankings : DataRow<DRRankings>
{
    COLUMN(std::string, RewardType); // "king" or "goldCup"
    COLUMN(int, RewardRange);        // the last rank of the bracket
    COLUMN(int, Diamond);
    COLUMN(int, YellowBottle);
    COLUMN(float, Damage); // 0.02 = +2 %
};

struct DRActivityConfig : DataRow<DRActivityConfig>
{
    COLUMN(std::string, Name);
    COLUMN(std::string, StartTime); // "yyyy-MM-dd HH:mm:ss"
    COLUMN(std::string, EndTime);
    COLUMN(int, DailyFree);
    COLUMN(int, DailyAd);
};

struct DRActivityDifficultyConfig : DataRow<DRActivityDifficultyConfig>
{
    COLUMN(int, ActivityId);
    COLUMN(std::string, Name);
    COLUMN(int, MinBells);
    COLUMN(int, MaxBells);
};

struct DRActivityGiftBoxConfig : DataRow<DRActivityGiftBoxConfig>
{
    COLUMN(int, ActivityId);
    COLUMN(std::string, Name);
    COLUMN(int, Price); // bells
    COLUMN(int, MaxPurchase);
};

struct DRActivityRewardPoolConfig : DataRow<DRActivityRewardPoolConfig>
{
    static constexpr size_t CommentCell = 3;

    COLUMN(int, GiftBoxId);
    COLUMN(int, RewardId);
    COLUMN(int, Amount);
    COLUMN(int, Weight);
    COLUMN(int, MinLevel);
};

// Never loaded; its reader has medals of its own.
struct DRMedal : DataRow<DRMedal>
{
    COLUMN(int, ActivityId);
    COLUMN(int, MedalType);
    COLUMN(std::string, Name);
    COLUMN(float, AtkBonus);
    COLUMN(float, HpBonus);
};

// The levels of the rush modes and of the holiday battle have these two parts in common.
struct RushPlace
{
    COLUMN(std::string, LevelTitle);
    COLUMN(int, BuildId); // entity of the enemy's base and row of the player's building
    COLUMN(int, MapId);
};

struct RushUnits
{
    COLUMN(int, PlayerId); // row of the first soldier; the next two rows are the other slots
    COLUMN(float, Atk_1);  // attack and health of the three slots, in place of their rows'
    COLUMN(float, Hp_1);
    COLUMN(float, Atk_2);
    COLUMN(float, Hp_2);
    COLUMN(float, Atk_3);
    COLUMN(float, Hp_3);
    COLUMN(std::string, EnemyList); // "enemy|attack|health;…", one for each entry of a group

    FAMILY(float, Atk_)
    FAMILY(float, Hp_)
};

struct DRZombieRush : DataRow<DRZombieRush>, RushPlace, RushUnits
{
    COLUMN(int, Num);   // kills that win the level
    COLUMN(int, Award); // diamonds
    COLUMN(double, Difficulty);
    COLUMN(int, Wave_1);
    COLUMN(std::string, Ids_1);

    FAMILY(int, Wave_)
    FAMILY(std::string, Ids_)
};

struct DRRomeRush : DataRow<DRRomeRush>, RushPlace, RushUnits
{
    COLUMN(int, Award); // red bottles
    COLUMN(double, Difficulty);
    COLUMN(int, Num);
    COLUMN(int, Wave_1);
    COLUMN(std::string, Ids_1);

    FAMILY(int, Wave_)
    FAMILY(std::string, Ids_)
};

struct DRBossRush : DataRow<DRBossRush>, RushPlace, RushUnits
{
    COLUMN(int, BossSkill);         // 0 none, 1 a heavy blow, 2 calls others
    COLUMN(std::string, SkillInfo); // its damage, or "enemy|attack|health"
    COLUMN(int, Award);
    COLUMN(int, AwardEquip); // equipment boxes
    COLUMN(double, Difficulty);
    COLUMN(int, Num);
    COLUMN(int, Wave_1);
    COLUMN(std::string, Ids_1);

    FAMILY(int, Wave_)
    FAMILY(std::string, Ids_)
};

struct RushMusic
{
    COLUMN(int, MusicId);
};

struct DRActivityRush : DataRow<DRActivityRush>, RushPlace, RushMusic, RushUnits
{
    COLUMN(int, Award);
    COLUMN(float, Difficulty); // multiplied by the viewed stage's Addition
    COLUMN(int, Num);
    COLUMN(int, Wave_1);
    COLUMN(std::string, Ids_1);

    FAMILY(int, Wave_)
    FAMILY(std::string, Ids_)
};

// Never loaded.
struct DRZombie2Rush : DataRow<DRZombie2Rush>, RushPlace, RushUnits
{
    COLUMN(int, Num);
    COLUMN(int, Award);
    COLUMN(float, Difficulty);
    COLUMN(int, Wave_1);
    COLUMN(std::string, Ids_1);

    FAMILY(int, Wave_)
    FAMILY(std::string, Ids_)
};

} // namespace Corvane
