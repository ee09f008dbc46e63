#pragma once

#include "state/DailyTaskType.h"

#include <map>
#include <string>
#include <vector>

// What is saved of a player beyond single numbers. Members() tells the name of each member in the save format.
namespace Corvane
{

// The JSON of a record, or of a list or map of them. A member that is missing or does not fit keeps its first value, so
// that one odd member costs nobody a hero. No text is an empty record.
template <class T>
struct RecordText
{
    static std::string Write(const T& value);
    static T Read(const std::string& text);
};

using SkillSlots = std::map<std::string, int>; // a battle skill's number, 0 for none

// --- heroes ---------------------------------------------------------------------------------------------------------

struct HeroDO
{
    int id = 0;
    bool bought = false;
    bool equipped = false;
    int equipSlotIndex = 0; // 1 to 3, −1 after it was taken off
    int buyCount = 0;       // copies ever obtained, and those not yet spent
    int remainBuyCount = 0;

    void Members(auto&& member)
    {
        member("Id", id);
        member("Bought", bought);
        member("Equipped", equipped);
        member("EquipSlotIndex", equipSlotIndex);
        member("BuyCount", buyCount);
        member("RemainBuyCount", remainBuyCount);
    }
};

struct HeroEquipmentDO
{
    int id = 0;
    int rarity = 0;
    int buyCount = 0;
    int remainBuyCount = 0;
    int heroId = 0; // who wears it, and in which slot; 0 when nobody does
    int slotNum = 0;
    bool equipped = false;

    void Members(auto&& member)
    {
        member("Id", id);
        member("Rarity", rarity);
        member("BuyCount", buyCount);
        member("RemainBuyCount", remainBuyCount);
        member("HeroId", heroId);
        member("SlotNum", slotNum);
        member("Equipped", equipped);
    }
};

// --- every day ------------------------------------------------------------------------------------------------------

struct DailyTask
{
    int order = 0;
    int id = 0;
    std::string name;
    std::string playerName; // the soldier whom the task is about
    DailyTaskType type{};
    int targetNum = 0;
    std::string rewardType;
    int rewardNum = 0;
    bool isCompleted = false;
    double currentTargetNum = 0;
    std::string playerLevel;

    void Members(auto&& member)
    {
        member("Order", order);
        member("ID", id);
        member("Name", name);
        member("PlayerName", playerName);
        member("Type", type);
        member("TargetNum", targetNum);
        member("RewardType", rewardType);
        member("RewardNum", rewardNum);
        member("IsCompleted", isCompleted);
        member("CurrentTargetNum", currentTargetNum);
        member("PlayerLevel", playerLevel);
    }
};

// One day of a sign-in track.
struct DailyBonusBO
{
    int signDay = 0;
    std::string signType;
    bool isSign = false;
    bool showSign = false;
    std::string signDate; // "yyyyMMdd"

    void Members(auto&& member)
    {
        member("SignDay", signDay);
        member("SignType", signType);
        member("IsSign", isSign);
        member("ShowSign", showSign);
        member("SignDate", signDate);
    }
};
using DailyBonusDays = std::map<std::string, DailyBonusBO>;

struct WheelSpinTodayRecord
{
    int spinFreeTodayNum = 0;
    int spinAdsTodayNum = 0;
    int spinAdsDoneTodayNum = 0;
    std::string spinFreeTodayDate; // "yyyyMMdd"
    int spinPayTodayNum = 0;
    std::string spinPayTodayDate;
    int spinTotalNum = 0; // since the great prize

    void Members(auto&& member)
    {
        member("SpinFreeTodayNum", spinFreeTodayNum);
        member("SpinAdsTodayNum", spinAdsTodayNum);
        member("SpinAdsDoneTodayNum", spinAdsDoneTodayNum);
        member("SpinFreeTodayDate", spinFreeTodayDate);
        member("SpinPayTodayNum", spinPayTodayNum);
        member("SpinPayTodayDate", spinPayTodayDate);
        member("SpinTotalNum", spinTotalNum);
    }
};

// A quest or a quest chest.
struct QuestDO
{
    int id = 0;
    bool getReward = false;
    std::string questType;
    int processNum = 0;

    void Members(auto&& member)
    {
        member("Id", id);
        member("GetReward", getReward);
        member("QuestType", questType);
        member("ProcessNum", processNum);
    }
};

struct DailyGuideDO
{
    int battleCount = 0;
    std::string guideDateStr; // "yyyyMMdd"
    std::vector<std::string> guideName;

    void Members(auto&& member)
    {
        member("BattleCount", battleCount);
        member("GuideDateStr", guideDateStr);
        member("GuideName", guideName);
    }
};

struct MailParam
{
    std::string key, value;

    void Members(auto&& member)
    {
        member("Key", key);
        member("Value", value);
    }
};

struct MailAttachment
{
    std::string type;
    int count = 0;

    void Members(auto&& member)
    {
        member("Type", type);
        member("Count", count);
    }
};

struct MailData
{
    std::string id;
    std::string mailType;
    std::vector<MailParam> paramList;
    int expireDays = 0;
    std::string sendTime; // "yyyy/MM/dd HH:mm:ss"
    bool isClaimed = false;
    bool isRead = false;
    bool isDeleted = false;
    bool hasAttachment = false;
    std::vector<MailAttachment> attachmentItems;

    void Members(auto&& member)
    {
        member("Id", id);
        member("MailType", mailType);
        member("ParamList", paramList);
        member("ExpireDays", expireDays);
        member("SendTime", sendTime);
        member("IsClaimed", isClaimed);
        member("IsRead", isRead);
        member("IsDeleted", isDeleted);
        member("HasAttachment", hasAttachment);
        member("AttachmentItems", attachmentItems);
    }
};

// --- seasons and rankings -------------------------------------------------------------------------------------------

struct SeasonRewardBO
{
    int level = -1; // when it was never stored
    bool getFree = false;
    bool getPay = false;

    void Members(auto&& member)
    {
        member("Level", level);
        member("GetFree", getFree);
        member("GetPay", getPay);
    }
};

struct SeasonQuestBO
{
    int id = 0;
    int indexId = 0;
    std::string type;
    std::string name;
    bool payLock = false;
    int rewardNum = 0;
    int processNum = 0;
    int totalNum = 0;
    bool getReward = false;
    bool processStart = false;
    std::string lastfreshDate; // "yyyy-MM-dd"

    void Members(auto&& member)
    {
        member("Id", id);
        member("IndexId", indexId);
        member("Type", type);
        member("Name", name);
        member("PayLock", payLock);
        member("RewardNum", rewardNum);
        member("ProcessNum", processNum);
        member("TotalNum", totalNum);
        member("GetReward", getReward);
        member("ProcessStart", processStart);
        member("LastfreshDate", lastfreshDate);
    }
};

struct SeasonInfoBO
{
    int sessonCycleIndex = 0;
    int seasonMonthIndex = 0;
    bool seasonActivate = false; // the second reward track

    void Members(auto&& member)
    {
        member("SessonCycleIndex", sessonCycleIndex);
        member("SeasonMonthIndex", seasonMonthIndex);
        member("SeasonActivate", seasonActivate);
    }
};

struct RankingRewardDO
{
    std::string goldCupGetDay, kingGetDay; // "yyyy-MM-dd"

    void Members(auto&& member)
    {
        member("GoldCupGetDay", goldCupGetDay);
        member("KingGetDay", kingGetDay);
    }
};

// --- shop and offers ------------------------------------------------------------------------------------------------

struct FundBO
{
    std::string timelineAge; // "2-3": chapter and building
    bool getFree = false;
    bool getPay = false;

    void Members(auto&& member)
    {
        member("timelineAge", timelineAge);
        member("getFree", getFree);
        member("getPay", getPay);
    }
};

struct BuildingPackBoxDO
{
    int id = 0;
    bool getReward = false;
    bool canGetReward = false;
    int processNum = 0;

    void Members(auto&& member)
    {
        member("id", id);
        member("getReward", getReward);
        member("canGetReward", canGetReward);
        member("processNum", processNum);
    }
};

struct PayMoreItemDO
{
    int id = 0;
    bool getReward = false;

    void Members(auto&& member)
    {
        member("id", id);
        member("getReward", getReward);
    }
};

// How often an offer was taken, and what was claimed of it.
struct ShopBuyLimitDO
{
    std::string shopId;
    std::string buyDate;
    int buyCount = 0;
    int claimCount = 0;
    std::string claimDate;

    void Members(auto&& member)
    {
        member("ShopId", shopId);
        member("BuyDate", buyDate);
        member("BuyCount", buyCount);
        member("ClaimCount", claimCount);
        member("ClaimDate", claimDate);
    }
};

} // namespace Corvane
