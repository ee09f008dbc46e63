/*
 * Gives access to the counts, dates and records of a player that outlast one run. Each value is
 * named by an entry of Saved: Load and Save get the entry alone, while Add and Read are also
 * handed the member that mirrors it in memory. Battle totals, the sign-in tracks, the wheel record
 * and the advertisement cards have such members, so a change has to reach both places. Quests,
 * seasons, offers and mail are handed out as copies, and a change to a copy counts once it is
 * passed to the matching Save method.
 */
#pragma once

#include "state/SavedState.h"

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
    // Answers from the member without asking the store, so until the state is loaded it gives the
    // first value, 0.
    int GetBattleWin() const { return battleWin; }
    int GetBattleFail() const { return battleFail; }
    void AddBattleIn(int num);
    void AddBattleWin(int num) { Add(Saved::BattleWin, battleWin, num); }
    void AddBattleFail(int num);
    void CheckUpgradeGudie();
    void RestoreBattleIn(int num);

    // Battles at the viewed stage: its number (chapter × 10000 + building × 100) plus their count.
    int GetEnemyBattleNum() const { return enemyChapter * 10000 + enemyBuildingCur * 100; }
    // Follows the viewed building, enemyBuildingCur, and not the furthest one: chapter 2 and
    // building 3 give stage 20300. The building starts at 0, which would give 20000.
    int GetEnemyBattleIn() const { return BackupGetEnemyBattleIn(GetEnemyBattleNum()); }
    int GetEnemyBattleFail() const { return BackupGetEnemyBattleFail(GetEnemyBattleNum()); }
    // The stage goes in twice: as the id that completes the key, and as the value for a stage with
    // no entry yet. So stage 20300 reads 20300 before its first battle and 20303 after three; take
    // the stage off to get the count.
    int BackupGetEnemyBattleIn(int stage) const { return LoadOf(Saved::EnemyBattleInOf, stage, stage); }
    int BackupGetEnemyBattleFail(int stage) const { return LoadOf(Saved::EnemyBattleFailOf, stage, stage); }
    void RestoreEnemyBattleIn(int stage, int value);
    void RestoreEnemyBattleFail(int stage, int value);

    void AddDailTaskTimes(int num) { Add(Saved::DailTaskTimes, dailTaskTimes, num); }
    int GetDailTaskTimes() const { return dailTaskTimes; }

    // --- every day, seasons, offers, account, mail -------------------------------------------------------------------

    std::vector<DailyTask> GetDailyTasks();
    void SaveDailyTasks(const std::vector<DailyTask>& tasks);
    void CleanDailyTasks();
    // Reading also refreshes the member, which is why this one is not const.
    std::string GetDailyTaskRefreshTime() { return dailyTaskRefreshTime = Load(Saved::DailyTaskRefreshTime); }
    static std::string GetTodayDateStringForDailyTask();
    void SaveDailyTaskRefeshTime();

    // A reference to the member itself: changes made through it stay in memory until
    // SaveDailyBonus7Days is called.
    DailyBonusDays& GetDailyBonus7Days() { return dailyBouns7DaysSign; }
    DailyBonusDays& GetDailyBonus30Days() { return dailyBouns30DaysSign; }
    void SaveDailyBonus7Days(const DailyBonusDays& days);
    void SaveDailyBonus30Days(const DailyBonusDays& days);

    // Const, so a spin is counted on a copy that then goes to SaveWheelSpinTodayRecord.
    const WheelSpinTodayRecord& GetWheelSpinTodayRecord() const { return wheelSpinTodayRecord; }
    void SaveWheelSpinTodayRecord(const WheelSpinTodayRecord& record);

    std::vector<QuestDO> GetQuestDailys(bool isWeekly) const { return Load(Quests(isWeekly).quests); }
    std::vector<QuestDO> GetQuestDailyBoxs(bool isWeekly) const { return Load(Quests(isWeekly).boxes); }
    void SaveQuestDailys(const std::vector<QuestDO>& quests, bool isWeekly);
    void SaveQuestDailyBoxs(const std::vector<QuestDO>& boxes, bool isWeekly);
    void addOrUpdateQuestDailyBox(int id, bool isWeekly);
    std::string GetQuestDailyRefreshDate(bool isWeekly) const { return Load(Quests(isWeekly).refreshDate); }
    void SaveQuestDailyRefreshDate(const std::string& date, bool isWeekly) { Save(Quests(isWeekly).refreshDate, date); }

    std::string GetSeasonStartTime() const { return Load(Saved::SeasonStartTime); }
    void SaveSeasonStartTime(); // only the first time
    void SaveSeasonMonthIndex(int index) { Save(Saved::SeasonMonthIndex, index); }
    SeasonRewardBO GetSeasonBO(int level) const { return LoadOf(Saved::SeasonRewardOf, level); }
    // The id comes from the record, so level must be set first: what GetSeasonBO returns for a
    // level never stored still carries −1.
    void SaveSeasonBO(const SeasonRewardBO& reward) { SaveOf(Saved::SeasonRewardOf, reward.level, reward); }
    SeasonQuestBO GetSeasonQuestBO(int id) const { return LoadOf(Saved::SeasonQuestOf, id); }
    // Filed under indexId and not under id, so the number given to GetSeasonQuestBO must be an
    // indexId too.
    void SaveSeasonQuestBO(const SeasonQuestBO& quest) { SaveOf(Saved::SeasonQuestOf, quest.indexId, quest); }
    void ResetSeasonBO(int level);
    void ResetSeasonQuestBO(int id);
    std::map<std::string, SeasonInfoBO> GetSeasonInfoBOs() const { return Load(Saved::SeasonInfo); }
    void SaveSeasonInfoBO(const SeasonInfoBO& info);
    RankingRewardDO GetGoldCupReward() const { return Load(Saved::RankingsReward); }
    void SaveGoldCupReward(const RankingRewardDO& reward) { Save(Saved::RankingsReward, reward); }

    FundBO GetFundBO(const std::string& timelineAge) const { return LoadOf(Saved::FundOf, timelineAge); }
    // Here too the record names its own key; an unstored fund comes back with an empty
    // timelineAge, to be filled in before saving.
    void SaveFundBO(const FundBO& fund) { SaveOf(Saved::FundOf, fund.timelineAge, fund); }

    BuildingPackBoxDO GetBuildingPackBox(int building, int box) const;
    void SaveBuildingPackBox(int building, int box, const BuildingPackBoxDO& record);

    std::vector<PayMoreItemDO> GetPayMoreItems() const { return Load(Saved::PayMoreItems); }
    void addOrUpdatePayMoreItems(int id);
    int GetAdsCard() { return Read(Saved::AdsCard, adsCard); } // each stands for one advertisement
    // Takes no number because it stores adsCard as it stands, for a caller who has changed the
    // member himself.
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

    static constexpr std::string_view Nameless = "King"; // as our server hears of him
    std::string GetPlayerName(std::string_view otherwise = Nameless) const;
    bool CanModifyPlayerName() const; // once a week
    void SavePlayerName(const std::string& name);
    std::string GetPlayerNameModifiedTime() const { return Load(Saved::PlayerNameModifiedTime); }
    void RestorePlayerNameModifiedTime(const std::string& time) { Save(Saved::PlayerNameModifiedTime, time); }

    bool GetAccountPopFormFirstOpen() const { return Load(Saved::AccountPopFormFirstOpen); }
    void SaveAccountPopFormFirstOpen() { Save(Saved::AccountPopFormFirstOpen, true); }
    double GetAccountPopLastTime() const; // UTC; 0 for never
    void SaveAccountPopLastTime();
    int GetAccountPopBattleCount() const { return Load(Saved::AccountPopBattleCount); }
    // No member mirrors this count, so it is loaded, raised and saved in one go: from nothing
    // stored, 0 becomes 1.
    void AddAccountPopBattleCount() { Save(Saved::AccountPopBattleCount, GetAccountPopBattleCount() + 1); }
    std::vector<MailData> GetMailList() const { return Load(Saved::MailList); }
    void SaveMailList(const std::vector<MailData>& mails) { Save(Saved::MailList, mails); }
    bool IsMailFirstLoginSend() const { return Load(Saved::MailFirstLoginSend) == 1; }
    // Goes through SaveUnflushed, unlike its neighbours, so do not count on the mark being on disk
    // when this returns.
    void SaveMailFirstLoginSend() { SaveUnflushed(Saved::MailFirstLoginSend, 1); }
    void SaveNetworkCheckLastTime();

private:
    void CountEnemyBattle(const SavedEntry<int>& entry);

    // One flag picks list, chests and refresh date together. Use the same flag throughout one
    // refresh, or a weekly list would be judged by the daily date. The reference stays valid,
    // since both sets are constants of the program.
    static const Saved::QuestEntries& Quests(bool isWeekly)
    {
        return isWeekly ? Saved::WeeklyQuests : Saved::DailyQuests;
    }
    template <class T>
    void Claim(const SavedRecord<std::vector<T>>& entry, int id);
};

} // namespace Corvane
