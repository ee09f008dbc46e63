#pragma once

#include "state/SavedState.h"

#include <algorithm>
#include <map>
#include <string>
#include <vector>

namespace Corvane
{

// What is remembered of battles and days, of seasons, offers and mail, and of the account.
class PlayerHistory : public SavedState
{
public:
    // --- battles fought ----------------------------------------------------------------------------------------------

    int GetBattleIn() const;
    int GetBattleWin() const { return battleWin; }
    int GetBattleFail() const { return battleFail; }
    void AddBattleIn(int num);
    void AddBattleWin(int num) { Add(Saved::BattleWin, battleWin, num); }
    void AddBattleFail(int num);
    void CheckUpgradeGudie();
    void RestoreBattleIn(int num);
    void RestoreBattleFail(int num);

    // Battles at the viewed stage: its number (chapter × 10000 + building × 100) plus their count.
    int GetEnemyBattleNum() const { return enemyChapter * 10000 + enemyBuildingCur * 100; }
    int GetEnemyBattleIn() const { return BackupGetEnemyBattleIn(GetEnemyBattleNum()); }
    int GetEnemyBattleFail() const { return BackupGetEnemyBattleFail(GetEnemyBattleNum()); }
    int BackupGetEnemyBattleIn(int stage) const { return LoadOf(Saved::EnemyBattleInOf, stage, stage); }
    int BackupGetEnemyBattleFail(int stage) const { return LoadOf(Saved::EnemyBattleFailOf, stage, stage); }
    void RestoreEnemyBattleIn(int stage, int value);
    void RestoreEnemyBattleFail(int stage, int value);

    void AddDailTaskTimes(int num) { Add(Saved::DailTaskTimes, dailTaskTimes, num); }
    int GetDailTaskTimes() const { return dailTaskTimes; }

    // --- every day, seasons, offers, account, mail -------------------------------------------------------------------

    std::vector<DailyTask> GetDailyTasks() { return dailyTasks = Load(Saved::DailyTasks); }
    void SaveDailyTasks(const std::vector<DailyTask>& tasks);
    void CleanDailyTasks();
    std::string GetDailyTaskRefreshTime() { return dailyTaskRefreshTime = Load(Saved::DailyTaskRefreshTime); }
    static std::string GetTodayDateStringForDailyTask();
    void SaveDailyTaskRefeshTime();
    void RestoreDailyTaskRefeshTime(const std::string& day);
    bool IsDailyTaskFirstInitDone() const { return Load(Saved::DailyTaskFirstInit); }
    void SaveDailyTaskFirstInitDone() { RestoreDailyTaskFirstInitDone(true); }
    void RestoreDailyTaskFirstInitDone(bool done) { SaveUnflushed(Saved::DailyTaskFirstInit, done); }

    DailyBonusDays& GetDailyBonus7Days() { return dailyBouns7DaysSign; }
    DailyBonusDays& GetDailyBonus30Days() { return dailyBouns30DaysSign; }
    void SaveDailyBonus7Days(const DailyBonusDays& days);
    void SaveDailyBonus30Days(const DailyBonusDays& days);
    int GetDailyBonus30DaysSignCount() const { return Load(Saved::DailyBonus30DaysSignCount); }
    void SaveDailyBonus30DaysSignCount(int count) { Save(Saved::DailyBonus30DaysSignCount, count); }
    int GetDailyBonusLoopNum() const { return Load(Saved::DailyBonusLoopNum); }
    void SaveDailyBonusLoopNum() { Save(Saved::DailyBonusLoopNum, GetDailyBonusLoopNum() + 1); }

    const WheelSpinTodayRecord& GetWheelSpinTodayRecord() const { return wheelSpinTodayRecord; }
    void SaveWheelSpinTodayRecord(const WheelSpinTodayRecord& record);

    std::vector<QuestDO> GetQuestDailys(bool isWeekly) const { return Load(Quests(isWeekly).quests); }
    std::vector<QuestDO> GetQuestDailyBoxs(bool isWeekly) const { return Load(Quests(isWeekly).boxes); }
    void SaveQuestDailys(const std::vector<QuestDO>& quests, bool isWeekly);
    void SaveQuestDailyBoxs(const std::vector<QuestDO>& boxes, bool isWeekly);
    void addOrUpdateQuestDailyBox(int id, bool isWeekly) { Claim(Quests(isWeekly).boxes, id); }
    std::string GetQuestDailyRefreshDate(bool isWeekly) const { return Load(Quests(isWeekly).refreshDate); }
    void SaveQuestDailyRefreshDate(const std::string& date, bool isWeekly) { Save(Quests(isWeekly).refreshDate, date); }

    std::string GetLastRefreshPoint() const { return Load(Saved::LastRefreshPoint); }
    void SaveLastRefreshPoint(const std::string& time) { Save(Saved::LastRefreshPoint, time); }
    std::string GetRushKeysDay() const { return Load(Saved::RushKeysDay); }
    void SaveRushKeysDay(const std::string& day) { Save(Saved::RushKeysDay, day); }

    DailyGuideDO GetDailyGuide() const { return Load(Saved::DailyGuide); }
    void SaveDailyGuide(const DailyGuideDO& guide) { Save(Saved::DailyGuide, guide); }

    int GetIdleAds() { return Read(Saved::IdleAds, idleAdsTimes); }
    void SaveIdleAds() { Save(Saved::IdleAds, idleAdsTimes); }
    void AddIdleAds() { Set(Saved::IdleAds, idleAdsTimes, GetIdleAds() - 1); }
    std::string GetIdleStartTime() const { return Load(Saved::IdleStartTime); }
    void SaveIdleStartTime(const std::string& time) { Save(Saved::IdleStartTime, time); }
    std::string GetIdleAdsFreshDate() const { return Load(Saved::IdleAdsRefreshDate); }
    void SaveIdleAdsRefreshDate(const std::string& date) { Save(Saved::IdleAdsRefreshDate, date); }

    std::string GetSeasonStartTime() const { return Load(Saved::SeasonStartTime); }
    void SaveSeasonStartTime(); // only the first time
    void SaveSeasonMonthIndex(int index) { Save(Saved::SeasonMonthIndex, index); }
    SeasonRewardBO GetSeasonBO(int level) const { return LoadOf(Saved::SeasonRewardOf, level); }
    void SaveSeasonBO(const SeasonRewardBO& reward) { SaveOf(Saved::SeasonRewardOf, reward.level, reward); }
    SeasonQuestBO GetSeasonQuestBO(int id) const { return LoadOf(Saved::SeasonQuestOf, id); }
    void SaveSeasonQuestBO(const SeasonQuestBO& quest) { SaveOf(Saved::SeasonQuestOf, quest.indexId, quest); }
    void ResetSeasonBO(int level);
    void ResetSeasonQuestBO(int id);
    std::map<std::string, SeasonInfoBO> GetSeasonInfoBOs() const { return Load(Saved::SeasonInfo); }
    void SaveSeasonInfoBO(const SeasonInfoBO& info);
    bool GetSeasonFirstOpen() const { return Load(Saved::SeasonFirstOpen); }
    void SaveSeasonFirstOpen() { Save(Saved::SeasonFirstOpen, true); }
    RankingRewardDO GetGoldCupReward() const { return Load(Saved::RankingsReward); }
    void SaveGoldCupReward(const RankingRewardDO& reward) { Save(Saved::RankingsReward, reward); }

    FundBO GetFundBO(const std::string& timelineAge) const { return LoadOf(Saved::FundOf, timelineAge); }
    void SaveFundBO(const FundBO& fund) { SaveOf(Saved::FundOf, fund.timelineAge, fund); }
    bool GetFundActivate() const { return Load(Saved::FundActivate); }
    void SaveFundActivate(bool active) { Save(Saved::FundActivate, active); }
    bool GetFundFirstOpen() const { return Load(Saved::FundFirstOpen); }
    void SaveFundFirstOpen() { Save(Saved::FundFirstOpen, true); }

    bool GetStarterPackFirstOpen() const { return Load(Saved::StarterPackFirstOpen); }
    void SaveStarterPackFirstOpen() { Save(Saved::StarterPackFirstOpen, true); }
    std::string GetStarterPackTodayOpen() const { return Load(Saved::StarterPackTodayOpen); }
    void SaveStarterPackTodayOpen();
    std::string GetBuyCoinTodayOpen() const { return Load(Saved::BuyCoinTodayOpen); }
    void SaveBuyCoinTodayOpen();
    std::string GetStarterPackBuyInfo() const { return Load(Saved::StarterPackBuy); }
    void SaveStarterPackBuyInfo(); // only the first time
    bool GetStarterPackBuyDoubleCoinsStatus() const { return true; }
    bool GetCampaignMerryBuy() const { return Load(Saved::CampaignMerryBuy); }
    void SaveCampaignMerryBuy() { Save(Saved::CampaignMerryBuy, true); }
    ShopBuyLimitDO GetBuyMonthInfo() const { return Load(Saved::BuyMonth); }
    ShopBuyLimitDO GetBuy2000DiamondInfo() const { return Load(Saved::Buy2000Diamond); }
    ShopBuyLimitDO GetBuy6050DiamondInfo() const { return Load(Saved::Buy6050Diamond); }
    ShopBuyLimitDO GetBuy12200DiamondInfo() const { return Load(Saved::Buy12200Diamond); }
    void SaveBuyMonthInfo(const ShopBuyLimitDO& limit) { Save(Saved::BuyMonth, limit); }
    void SaveBuy2000DiamondInfo(const ShopBuyLimitDO& limit) { Save(Saved::Buy2000Diamond, limit); }
    void SaveBuy6050DiamondInfo(const ShopBuyLimitDO& limit) { Save(Saved::Buy6050Diamond, limit); }
    void SaveBuy12200DiamondInfo(const ShopBuyLimitDO& limit) { Save(Saved::Buy12200Diamond, limit); }
    BuildingPackBoxDO GetBuildingPackBox(int building, int box) const
    {
        return LoadOf(Saved::BuildingPackBoxOf, std::to_string(building) + std::to_string(box));
    }
    void SaveBuildingPackBox(int building, int box, const BuildingPackBoxDO& record)
    {
        SaveOf(Saved::BuildingPackBoxOf, std::to_string(building) + std::to_string(box), record);
    }

    std::vector<PayMoreItemDO> GetPayMoreItems() const { return Load(Saved::PayMoreItems); }
    void addOrUpdatePayMoreItems(int id) { Claim(Saved::PayMoreItems, id); }
    int GetPayMoreMedal() { return Read(Saved::PayMoreMedal, payMoreMedal); }
    void SavePayMoreMedal() { Save(Saved::PayMoreMedal, payMoreMedal); }
    void AddPayMoreMedal(int amount) { Add(Saved::PayMoreMedal, payMoreMedal, amount); }
    int GetAdsCard() { return Read(Saved::AdsCard, adsCard); } // each stands for one advertisement
    void SaveAdsCard() { Save(Saved::AdsCard, adsCard); }
    void AddAdsCard(int amount) { Add(Saved::AdsCard, adsCard, amount); }

    std::string GetFirebaseLoginUserId() const { return Load(Saved::FirebaseUserId); }
    void SaveFirebaseLoginUserId(const std::string& id);
    std::string GetSyncDataTime() const { return Load(Saved::SyncDataTime); }
    void SaveSyncDataTime();
    void ResetSyncDataTime(); // he is signed in, and has yet to choose between two copies
    bool IsCopyComplete() const { return Load(Saved::CopyIsComplete); }
    void SaveCopyComplete() { Save(Saved::CopyIsComplete, true); }
    std::string GetCopyLine() const { return Load(Saved::CopyLine); }
    void BeginCopyLine();   // from now on this device goes on from the copy, and no other
    std::string GetRUuid(); // the installation's own name at our server
    void SaveRUuid(const std::string& id) { Save(Saved::RUuid, id); }
    std::string GetUserLoginAccount() const { return Load(Saved::LoginAccount); }
    void SaveUserLoginAccount(const std::string& account) { Save(Saved::LoginAccount, account); }
    bool GetLoginRewardClaimed() const { return Load(Saved::LoginRewardClaimed); }
    void SaveLoginRewardClaimed();
    std::vector<std::string> GetGiftRedemptionList() const { return Load(Saved::GiftRedemption); }
    void SaveGiftRedemptionCode(const std::string& code);

    std::string GetPlayerName() const;
    bool CanModifyPlayerName() const; // once a week
    void SavePlayerName(const std::string& name);
    std::string GetPlayerNameModifiedTime() const { return Load(Saved::PlayerNameModifiedTime); }
    void RestorePlayerNameModifiedTime(const std::string& time) { Save(Saved::PlayerNameModifiedTime, time); }

    bool GetAccountPopFormFirstOpen() const { return Load(Saved::AccountPopFormFirstOpen); }
    void SaveAccountPopFormFirstOpen() { Save(Saved::AccountPopFormFirstOpen, true); }
    double GetAccountPopLastTime() const; // UTC; 0 for never
    void SaveAccountPopLastTime();
    int GetAccountPopBattleCount() const { return Load(Saved::AccountPopBattleCount); }
    void AddAccountPopBattleCount() { Save(Saved::AccountPopBattleCount, GetAccountPopBattleCount() + 1); }
    bool GetScoreFirstOpen() const { return Load(Saved::ScoreFirstOpen); }
    void SaveScoreFirstOpen() { Save(Saved::ScoreFirstOpen, true); }
    std::vector<MailData> GetMailList() const { return Load(Saved::MailList); }
    void SaveMailList(const std::vector<MailData>& mails) { Save(Saved::MailList, mails); }
    bool IsMailFirstLoginSend() const { return Load(Saved::MailFirstLoginSend) == 1; }
    void SaveMailFirstLoginSend() { SaveUnflushed(Saved::MailFirstLoginSend, 1); }
    void SaveNetworkCheckLastTime();

private:
    void CountEnemyBattle(const SavedEntry<int>& entry);

    static const Saved::QuestEntries& Quests(bool isWeekly)
    {
        return isWeekly ? Saved::WeeklyQuests : Saved::DailyQuests;
    }
    // Marks the record with that id as claimed; there may be none yet.
    template <class T>
    void Claim(const SavedRecord<std::vector<T>>& entry, int id)
    {
        std::vector<T> records = Load(entry);
        auto record = std::ranges::find(records, id, &T::id);
        if (record == records.end()) {
            records.emplace_back().id = id;
            record = records.end() - 1;
        }
        record->getReward = true;
        Save(entry, records);
    }
};

} // namespace Corvane
