#pragma once

#include "datatables/DataRowBase.h"

namespace Corvane
{

// Days of the two sign-in tracks.
struct DRDailyBonus : DataRow<DRDailyBonus>
{
    COLUMN(int, LoopNum); // of the track of seven days: 0 = the first week, 1 = every later one
    COLUMN(int, SignDay);
    COLUMN(std::string, SignType); // "7days" or "30days"
    COLUMN(int, Diamond);
    COLUMN(int, Coin);  // only whether there are coins; how many is computed
    COLUMN(int, Skill); // blue bottles
    COLUMN(int, Key);
    COLUMN(int, Card); // the card's id
    COLUMN(int, AdsCard);
};

// Daily tasks. The places of the rows matter, not their ids: the last five are the first day's.
struct DRDailyTask : DataRow<DRDailyTask>
{
    COLUMN(std::string, Name);
    COLUMN(std::string, Type); // a DailyTaskType
    COLUMN(int, TargetNum);
    COLUMN(std::string, RewardType);
    COLUMN(int, RewardNum);
};

// Pages that advertise a feature after battles.
struct DRDailyGuide : DataRow<DRDailyGuide>
{
    COLUMN(std::string, FormName); // a DailyGuideEnum
    COLUMN(std::string, Title);
    COLUMN(std::string, Desc);
    COLUMN(std::string, DescImagePath); // whole asset names
    COLUMN(std::string, RewardImage);
};

struct DRQuest : DataRow<DRQuest>
{
    COLUMN(std::string, Name);
    COLUMN(std::string, Type);      // a QuestType
    COLUMN(std::string, Frequency); // "daily" or "weekly"
    COLUMN(int, TargetNum);
    COLUMN(int, Medal);
    COLUMN(int, Diamond);
};

// Segments of the wheel of fortune. A segment gives the first that is not 0 of Diamond, Skill, Key, Card, Coin.
struct DRWheelSpinAward : DataRow<DRWheelSpinAward>
{
    COLUMN(int, Segment);
    COLUMN(std::string, Type); // a WheelSpinType
    COLUMN(int, Probability);
    COLUMN(int, Diamond);
    COLUMN(int, Coin); // only whether there are coins
    COLUMN(int, Skill);
    COLUMN(int, Key);
    COLUMN(int, Card);
};

struct DRWheelSpinDailyCount : DataRow<DRWheelSpinDailyCount>
{
    COLUMN(std::string, Type); // a WheelSpinType
    COLUMN(int, Count);
    COLUMN(int, MinCost);
    COLUMN(int, Inc);
    COLUMN(int, MaxCost);
};

struct DRShop : DataRow<DRShop>
{
    COLUMN(std::string, ProductId);
    COLUMN(std::string, ProductType);
    COLUMN(float, Price);
    COLUMN(int, Diamond);
    COLUMN(int, SkillPoints); // blue bottles
    COLUMN(int, GoldenKey);
    COLUMN(int, TalentPoints);
    COLUMN(int, BuyTimes);
    COLUMN(int, PayMoreMedal);
    COLUMN(int, AdsCard);
};

// The three boxes of an enemy stage, by running stage number. Types are PackRewardType values.
struct DRBuildingPack : DataRow<DRBuildingPack>
{
    // clang-format off
    COLUMN(int, Box11Type); COLUMN(int, Box11Num);
    COLUMN(int, Box12Type); COLUMN(int, Box12Num);
    COLUMN(int, Box21Type); COLUMN(int, Box21Num);
    COLUMN(int, Box22Type); COLUMN(int, Box22Num);
    COLUMN(int, Box31Type); COLUMN(int, Box31Num);
    COLUMN(int, Box32Type); COLUMN(int, Box32Num);
    // clang-format on
};

struct DRMailTemplate : DataRow<DRMailTemplate>
{
    COLUMN(std::string, MailType);
    COLUMN(int, Diamond);
    COLUMN(int, Coin);
    COLUMN(int, BlueBottle);
};

// Lines of the story dialogs.
struct DRDialogLine : DataRow<DRDialogLine>
{
    COLUMN(int, StoryId);
    COLUMN(int, DialogIndex);
    COLUMN(std::string, Expression); // of the speaker
    COLUMN(std::string, TextKey);
    COLUMN(float, AutoDelay);        // seconds until the next line, 0 = waits for the player
    COLUMN(std::string, DialogType); // names the template of the line
    COLUMN(std::string, PicPath);
    COLUMN(int, VoiceSoundId);
};

// Loaded and never read.
struct DRIntroComicPanel : DataRow<DRIntroComicPanel>
{
    COLUMN(int, PanelIndex);
    COLUMN(std::string, SpineAssetPath);
    COLUMN(float, MinDisplayTime);
};

} // namespace Corvane
