#pragma once

#include "engine/base/Clock.h"
#include "engine/platform/Store.h"
#include "state/CurrencyManager.h"
#include "state/SavedValue.h"

#include <algorithm>
#include <fmt/format.h>
#include <functional>
#include <string>

// Each saved entry of a player who has done everything: under which key it stands, and how it is written.
namespace Corvane::EveryEntry
{

using S = CurrencyManager;

struct Entry
{
    std::string key, stored;
    std::function<void(S&)> save;
    bool (*isKept)(S&); // none where nothing reads it
};

inline std::string KeyOf(const SavedValues::Entry& value)
{
    return std::visit([](const auto& entry) { return entry.key; }, value);
}

// What a feature keeps itself. Saving throws when none does, or none of that type.
template <class T>
Entry Kept(const std::string& key, const T& value, const std::string& stored)
{
    const auto save = [key, value](S&) {
        const auto& known = *std::ranges::find(SavedValues::All(), key, KeyOf);
        if constexpr (std::is_arithmetic_v<T>)
            S::Save(std::get<SavedEntry<T>>(known), value);
        else
            S::Save(SavedRecord<T>{std::get<SavedRecord<void>>(known).key}, value);
    };
    return {key, stored, save, nullptr};
}

inline const Entry Entries[] = {
    // Progress
    {"Setting.PlayerChapter", "3", [](S& s) { s.RestorePlayerChapter(3); },
     [](S& s) { return s.GetPlayerChapter() == 3; }},
    {"Setting.PlayerBuilding", "4", [](S& s) { s.RestorePlayerBuild(4); },
     [](S& s) { return s.GetPlayerBuild() == 4; }},
    {"Setting.Player2Enabled", "1", [](S& s) { s.SetPlayerEnabled(2, true); },
     [](S& s) { return s.GetPlayerEnabled(2); }},
    {"Setting.Player3Enabled", "1", [](S& s) { s.SetPlayerEnabled(3, true); },
     [](S& s) { return s.GetPlayerEnabled(3); }},
    {"Setting.EnemyChapter", "2", [](S& s) { s.RestoreEnemyChapter(2); },
     [](S& s) { return s.GetEnemyChapter() == 2; }},
    {"Setting.EnemyBuilding", "5", [](S& s) { s.RestoreEnemyBuild(5); },
     [](S& s) { return s.GetEnemyBuild() == 5 && s.GetEnemyBuildCur() == 5; }},
    {"Setting.LastPassed", "1", [](S& s) { s.SetLastPassed(1); }, [](S& s) { return s.IsLastPassed(); }},
    {"Setting.FoodAmount", "7", [](S& s) { s.SaveFoodAmount(7); }, [](S& s) { return s.GetFoodAmount() == 7; }},
    {"Setting.HealthAmount", "8", [](S& s) { s.SaveHealthAmount(8); }, [](S& s) { return s.GetHealthAmount() == 8; }},
    {"Setting.BattleIn", "12", [](S& s) { s.AddBattleIn(12); }, [](S& s) { return s.GetBattleIn() == 12; }},
    {"Setting.BattleWin", "9", [](S& s) { s.AddBattleWin(9); }, [](S& s) { return s.GetBattleWin() == 9; }},
    {"Setting.BattleFail", "3", [](S& s) { s.AddBattleFail(3); }, [](S& s) { return s.GetBattleFail() == 3; }},
    {"Setting.EnemyBattleIn10300", "10305", [](S& s) { s.RestoreEnemyBattleIn(10300, 10305); },
     [](S& s) { return s.BackupGetEnemyBattleIn(10300) == 10305 && s.BackupGetEnemyBattleIn(10400) == 10400; }},
    {"Setting.EnemyBattleFail10300", "10302", [](S& s) { s.RestoreEnemyBattleFail(10300, 10302); },
     [](S& s) { return s.BackupGetEnemyBattleFail(10300) == 10302; }},
    {"Setting.DailTaskTimes", "2", [](S& s) { s.AddDailTaskTimes(2); }, [](S& s) { return s.GetDailTaskTimes() == 2; }},
    {"Setting.Exp", "30", [](S& s) { s.RestoreExp(30); }, [](S& s) { return s.GetExp() == 30; }},
    {"Setting.KingLev", "6", [](S& s) { s.AddKingLev(6); }, [](S& s) { return s.GetKingLev() == 6; }},
    {"Setting.KingLevAwarded", "4", [](S& s) { s.SetKingLevAwarded(4); },
     [](S& s) { return s.HaveKingLevAwardNum() == 2; }},

    // Wallet. Wide numbers are texts.
    {"Setting.Coins", "'12.5'", [](S& s) { s.AddCoins(12.5, true); }, [](S& s) { return s.GetCoins() == 12.5; }},
    {"Setting.Diamonds", "'1005'", [](S& s) { s.AddDiamonds(5, true); }, [](S& s) { return s.GetDiamonds() == 1005; }},
    {"Setting.Bottls", "'1'", [](S& s) { s.AddBottles(1); }, [](S& s) { return s.GetBottles() == 1; }},
    {"Setting.YellowBottls", "'2'", [](S& s) { s.AddYellowBottles(2, true); },
     [](S& s) { return s.GetYellowBottles() == 2; }},
    {"Setting.RedBottles", "'3'", [](S& s) { s.AddRedBottles(3, true); }, [](S& s) { return s.GetRedBottles() == 3; }},
    {"Setting.DovelBottles", "'4'", [](S& s) { s.AddDovelBottles(4); }, [](S& s) { return s.GetDovelBottles() == 4; }},
    {"Setting.Trophy", "'5'", [](S& s) { s.AddTrophy(5); }, [](S& s) { return s.GetTrophy() == 5; }},
    {"Setting.RankingTrophy202702", "'7'", [](S& s) { s.SaveTrophyByRankingWeekly(2); },
     [](S& s) { return s.GetTrophyByRankingWeekly(true) == 7; }},
    {"Setting.Bell", "'3000000000'", [](S& s) { s.RestoreBell(3000000000); },
     [](S& s) { return s.GetBell() == 3000000000; }},

    // Earned in the battle
    {"Setting.BattleCoins", "'0.30000000000000004'", [](S& s) { s.AddBattleCoins(0.1 + 0.2); },
     [](S& s) { return s.GetBattleCoins() == 0.1 + 0.2; }},
    {"Setting.BattleDiamonds", "'11'", [](S& s) { s.AddBattleDiamonds(11); },
     [](S& s) { return s.GetBattleDiamonds() == 11; }},
    {"Setting.BattleRedBottles", "'12'", [](S& s) { s.AddBattleRedBottles(12); },
     [](S& s) { return s.GetBattleRedBottles() == 12; }},
    {"Setting.BattleExp", "13", [](S& s) { s.AddBattleExp(13); }, [](S& s) { return s.GetBattleExp() == 13; }},
    {"Setting.Battledovels", "4", [](S& s) { s.AddBattleDovelBottles(4); },
     [](S& s) { return s.GetBattleDovelBottles() == 4 && s.IsDropDovelMax(); }},
    {"Setting.BattleTrophy", "5", [](S& s) { s.AddBattleTrophy(5); },
     [](S& s) { return s.GetBattleTrophy() == 5 && !s.IsDropTrophyMax(); }},
    {"Setting.BattleBell", "6", [](S& s) { s.AddBattleBell(6); }, [](S& s) { return s.GetBattleBell() == 6; }},
    {"BossRush.BattleEqBox", "2", [](S& s) { s.AddBattleEqBox(2); }, [](S& s) { return s.GetBattleEqBox() == 2; }},

    // Rush modes, shop, videos
    {"ZombieRush.Level", "11", [](S& s) { s.RestoreRushLevel(RushKind::Zombie, 11); },
     [](S& s) { return s.GetRush(RushKind::Zombie).level == 11; }},
    {"ZombieRush.LevelCur", "10", [](S& s) { s.RestoreRushLevelCur(RushKind::Zombie, 10); },
     [](S& s) { return s.GetRushLevelCur(RushKind::Zombie) == 10; }},
    {"ZombieRush.Kyes", "3", [](S& s) { s.AddZombieRushKeys(3); }, [](S& s) { return s.GetZombieRushKeys() == 3; }},
    {"ZombieRush.Video", "1", [](S& s) { s.AddRushVideo(RushKind::Zombie, 1); },
     [](S& s) { return s.GetRush(RushKind::Zombie).video == 1; }},
    {"RomeRush.Level", "13", [](S& s) { s.RestoreRushLevel(RushKind::Rome, 13); },
     [](S& s) { return s.GetRush(RushKind::Rome).level == 13; }},
    {"RomeRush.LevelCur", "12", [](S& s) { s.RestoreRushLevelCur(RushKind::Rome, 12); },
     [](S& s) { return s.GetRushLevelCur(RushKind::Rome) == 12; }},
    {"RomeRush.Kyes", "3", [](S& s) { s.AddRomeRushKeys(1); }, [](S& s) { return s.GetRomeRushKeys() == 3; }},
    {"RomeRush.Video", "1", [](S& s) { s.AddRushVideo(RushKind::Rome, -1); },
     [](S& s) { return s.GetRush(RushKind::Rome).video == 1; }},
    {"BossRush.Level", "15", [](S& s) { s.RestoreRushLevel(RushKind::Boss, 15); },
     [](S& s) { return s.GetRush(RushKind::Boss).level == 15; }},
    {"BossRush.LevelCur", "14", [](S& s) { s.RestoreRushLevelCur(RushKind::Boss, 14); },
     [](S& s) { return s.GetRushLevelCur(RushKind::Boss) == 14; }},
    {"BossRush.Kyes", "4", [](S& s) { s.AddBossRushKeys(2); }, [](S& s) { return s.GetBossRushKeys() == 4; }},
    {"BossRush.Video", "0", [](S& s) { s.AddRushVideo(RushKind::Boss, -2); },
     [](S& s) { return s.GetRush(RushKind::Boss).video == 0; }},
    {"Shop.BattleCoinMultiply2", "2", [](S& s) { s.SaveBattleCoinMultiply2(2); },
     [](S& s) { return s.GetBattleCoinMultiply2() == 2; }},
    {"Shop.BattleCoinMultiply3", "3", [](S& s) { s.SaveBattleCoinMultiply3(3); },
     [](S& s) { return s.GetBattleCoinMultiply3() == 3; }},
    {"NewUser.DoubleCoins", "'2027-01-04 08:00:00'", [](S& s) { s.SaveDoubleCoins(); },
     [](S& s) { return s.GetDoubleCoinsStatus() == 2; }},
    {"Shop.PassVip", "1", [](S& s) { s.SavePassVip(1); }, [](S& s) { return s.GetPassVip() == 1; }},
    {"Shop.VideoTimes", "2", [](S& s) { s.SaveShopVideoTimes(2); }, [](S& s) { return s.GetShopVideoTimes() == 2; }},
    {"Video.FoodVideoTimes", "3", [](S& s) { s.AddFoodVideoTimes(3); }, [](S& s) { return s.IsFoodVideoTimesMax(); }},
    {"Video.BattleFoodFirstFreeClaimed", "1", [](S& s) { s.ClaimBattleFoodFirstFree(true); },
     [](S& s) { return !s.IsBattleFoodFirstFreeAvailable(); }},
    {"Base.GameSpeed", "1.25 real", [](S& s) { s.SetGameSpeed(1.25f); },
     [](S& s) { return s.GetGameSpeed() == 1.25f; }},

    // Collections
    {"cardTotalBuyCount", "3", [](S& s) { s.AddCardBuyCount(101, 3); },
     [](S& s) { return s.GetCardTotalBuyCount() == 3; }},
    {"cardBuyCount101", "5", [](S& s) { s.AddCardFreeCount(101, 2); },
     [](S& s) { return s.GetCardBuyCount(101) == 5; }},
    {"cardUsedCount101", "4", [](S& s) { s.AddCardUsedCount(101, 4); },
     [](S& s) { return s.GetCardUsedCount(101) == 4; }},
    {"skillBuyCount7", "3", [](S& s) { s.AddSkillBuyCount(7, 3); }, [](S& s) { return s.GetSkillBuyCount(7) == 3; }},
    {"skillUsedCount7", "2", [](S& s) { s.AddSkillUsedCount(7, 2); }, [](S& s) { return s.GetSkillUsedCount(7) == 2; }},
    {"skillAscend7", "1", [](S& s) { s.AddSkillAscendCount(7, 1); },
     [](S& s) { return s.GetSkillAscendCount(7) == 1; }},
    {"runeLevelKey3", "6", [](S& s) { s.AddRuneLevel(3, 6); }, [](S& s) { return s.GetRuneLevel(3) == 6; }},
    {"skillEquip", R"('{"0":12,"1":0,"2":7}')",
     [](S& s) {
         s.AddSkillEquip({{"0", 12}, {"1", 0}, {"2", 7}});
     },
     [](S& s) { return s.GetSkillEquipIds().at("2") == 7; }},
    {"selectedSkillGroup", "1", [](S& s) { s.SetSelectedSkillGroup(1); },
     [](S& s) { return s.GetSelectedSkillGroup() == 1; }},
    {"modeSkillGroup_3", "2", [](S& s) { s.SetModeSkillGroup(EnterPos::IsZombieRush, 2); },
     [](S& s) { return s.GetModeSkillGroup(EnterPos::IsZombieRush) == 2; }},
    {"heroInfoKey2", R"('{"Id":2,"Bought":true,"Equipped":true,"EquipSlotIndex":1,"BuyCount":5,"RemainBuyCount":4}')",
     [](S& s) {
         s.AddHeroInfo({2, true, true, 1, 5, 4});
     },
     [](S& s) { return s.GetHeroInfo(2)->remainBuyCount == 4 && !s.GetHeroInfo(3); }},
    {"heroEquipmentKey101",
     R"('{"Id":101,"Rarity":2,"BuyCount":5,"RemainBuyCount":4,"HeroId":2,"SlotNum":6,"Equipped":true}')",
     [](S& s) {
         s.AddHeroEquipment({101, 2, 5, 4, 2, 6, true});
     },
     [](S& s) { return s.GetHeroEquipment(101)->slotNum == 6 && !s.GetHeroEquipment(102); }},
    {"rarePityCounter", "1", [](S& s) { s.SaveHeroEquipmentPityRare(1); },
     [](S& s) { return s.GetHeroEquipmenHeroEquipmentPityRare() == 1; }},
    {"epicPityCounter", "2", [](S& s) { s.SaveHeroEquipmentPityEpic(2); },
     [](S& s) { return s.GetHeroEquipmenHeroEquipmentPityEpic() == 2; }},
    {"legendaryPityCounter", "3", [](S& s) { s.SaveHeroEquipmentPityLegendary(3); },
     [](S& s) { return s.GetHeroEquipmenHeroEquipmentPityLegendary() == 3; }},
    {"HeroSlot2Buy", "1", [](S& s) { s.SaveHeroSlot2Buy(true); }, [](S& s) { return s.GetHeroSlot2Buy(); }},
    {"HeroSlot3Buy", "1", [](S& s) { s.SaveHeroSlot3Buy(true); }, [](S& s) { return s.GetHeroSlot3Buy(); }},

    // Every day
    {"dailyTask",
     R"('[{"Order":1,"ID":2,"Name":"n","PlayerName":"p","Type":4,"TargetNum":9,"RewardType":"r","RewardNum":3,)"
     R"("IsCompleted":true,"CurrentTargetNum":0.5,"PlayerLevel":"l"}]')",
     [](S& s) {
         s.SaveDailyTasks({{1, 2, "n", "p", DailyTaskType::defeatTotal, 9, "r", 3, true, 0.5, "l"}});
     },
     [](S& s) { return s.GetDailyTasks().at(0).currentTargetNum == 0.5; }},
    {"dailyTaskRefreshTimeKey", "'2027-01-04'", [](S& s) { s.SaveDailyTaskRefeshTime(); },
     [](S& s) { return s.GetDailyTaskRefreshTime() == S::GetTodayDateStringForDailyTask(); }},
    {"dailyBouns7DaysSign",
     R"('{"7days1":{"SignDay":1,"SignType":"7days","IsSign":true,"ShowSign":false,"SignDate":"20270104"}}')",
     [](S& s) {
         s.SaveDailyBonus7Days({{"7days1", {1, "7days", true, false, "20270104"}}});
     },
     [](S& s) { return s.GetDailyBonus7Days().at("7days1").isSign; }},
    {"dailyBouns30DaysSign",
     R"('{"30days2":{"SignDay":2,"SignType":"30days","IsSign":false,"ShowSign":true,"SignDate":""}}')",
     [](S& s) {
         s.SaveDailyBonus30Days({{"30days2", {2, "30days", false, true, ""}}});
     },
     [](S& s) { return s.GetDailyBonus30Days().at("30days2").showSign; }},
    {"wheelSpinTodayRecord",
     R"('{"SpinFreeTodayNum":1,"SpinAdsTodayNum":2,"SpinAdsDoneTodayNum":3,"SpinFreeTodayDate":"20270104",)"
     R"("SpinPayTodayNum":4,"SpinPayTodayDate":"20270103","SpinTotalNum":99}')",
     [](S& s) {
         s.SaveWheelSpinTodayRecord({1, 2, 3, "20270104", 4, "20270103", 99});
     },
     [](S& s) { return s.GetWheelSpinTodayRecord().spinTotalNum == 99; }},
    {"questDailyKey", R"('[{"Id":1,"GetReward":false,"QuestType":"login","ProcessNum":1}]')",
     [](S& s) {
         s.SaveQuestDailys({{1, false, "login", 1}}, false);
     },
     [](S& s) { return s.GetQuestDailys(false).size() == 1; }},
    {"questWeeklyKey", R"('[{"Id":5,"GetReward":true,"QuestType":"","ProcessNum":0}]')",
     [](S& s) {
         s.SaveQuestDailys({{5, true}}, true);
     },
     [](S& s) { return s.GetQuestDailys(true).at(0).getReward; }},
    {"questDailyBoxKey", R"('[{"Id":2,"GetReward":true,"QuestType":"","ProcessNum":0}]')",
     [](S& s) { s.addOrUpdateQuestDailyBox(2, false); }, [](S& s) { return s.GetQuestDailyBoxs(false).at(0).id == 2; }},
    {"questWeeklyBoxKey", R"('[]')", [](S& s) { s.SaveQuestDailyBoxs({}, true); },
     [](S& s) { return s.GetQuestDailyBoxs(true).empty(); }},
    {"questDailyRefreshDateKey", "'today'", [](S& s) { s.SaveQuestDailyRefreshDate("today", false); },
     [](S& s) { return s.GetQuestDailyRefreshDate(false) == "today"; }},
    {"questWeeklyRefreshDateKey", "'week'", [](S& s) { s.SaveQuestDailyRefreshDate("week", true); },
     [](S& s) { return s.GetQuestDailyRefreshDate(true) == "week"; }},

    // Seasons, rankings, offers
    {"seasonStartTimeKey", "'2027-01-04 08:00'", [](S& s) { s.SaveSeasonStartTime(); },
     [](S& s) { return s.GetSeasonStartTime() == "2027-01-04 08:00"; }},
    {"seasonMonthIndexKey", "4", [](S& s) { s.SaveSeasonMonthIndex(4); }, nullptr},
    {"seasonBOKey3", R"('{"Level":3,"GetFree":true,"GetPay":false}')",
     [](S& s) {
         s.SaveSeasonBO({3, true, false});
     },
     [](S& s) { return s.GetSeasonBO(3).getFree && s.GetSeasonBO(4).level == -1; }},
    {"seasonQuestBOKey24",
     R"('{"Id":5,"IndexId":24,"Type":"t","Name":"n","PayLock":true,"RewardNum":30,"ProcessNum":1,"TotalNum":2,)"
     R"("GetReward":false,"ProcessStart":true,"LastfreshDate":"2027-01-04"}')",
     [](S& s) {
         s.SaveSeasonQuestBO({5, 24, "t", "n", true, 30, 1, 2, false, true, "2027-01-04"});
     },
     [](S& s) { return s.GetSeasonQuestBO(24).totalNum == 2; }},
    {"seasonInfoKey", R"('{"2":{"SessonCycleIndex":2,"SeasonMonthIndex":20,"SeasonActivate":true}}')",
     [](S& s) {
         s.SaveSeasonInfoBO({2, 20, true});
     },
     [](S& s) { return s.GetSeasonInfoBOs().at("2").seasonActivate; }},
    {"rankingsRewardKey", R"('{"GoldCupGetDay":"2027-01-04","KingGetDay":""}')",
     [](S& s) {
         s.SaveGoldCupReward({"2027-01-04", ""});
     },
     [](S& s) { return s.GetGoldCupReward().goldCupGetDay == "2027-01-04"; }},
    {"fundBOKey2-3", R"('{"timelineAge":"2-3","getFree":true,"getPay":false}')",
     [](S& s) {
         s.SaveFundBO({"2-3", true, false});
     },
     [](S& s) { return s.GetFundBO("2-3").getFree; }},
    {"buildingPackItemGetKey42", R"('{"id":2,"getReward":true,"canGetReward":false,"processNum":70}')",
     [](S& s) {
         s.SaveBuildingPackBox(4, 2, {2, true, false, 70});
     },
     [](S& s) { return s.GetBuildingPackBox(4, 2).processNum == 70; }},
    {"payMoreItemKey", R"('[{"id":1,"getReward":true}]')", [](S& s) { s.addOrUpdatePayMoreItems(1); },
     [](S& s) { return s.GetPayMoreItems().size() == 1; }},
    {"adsCardKey", "2", [](S& s) { s.AddAdsCard(2); }, [](S& s) { return s.GetAdsCard() == 2; }},

    // Identity, account, mail
    {"firebaseUserIdKey", "'u'", [](S& s) { s.SaveFirebaseLoginUserId("u"); },
     [](S& s) { return s.GetFirebaseLoginUserId() == "u"; }},
    {"syncDataTimeKey", "'2027-01-04 08:00'", [](S& s) { s.SaveSyncDataTime(); },
     [](S& s) { return s.GetSyncDataTime() == "2027-01-04 08:00"; }},
    {"rUuidKey", "'id'", [](S& s) { s.SaveRUuid("id"); }, [](S& s) { return s.GetRUuid() == "id"; }},
    {"PlayerNameKey", "'Ada'", [](S& s) { s.SavePlayerName("Ada"); }, [](S& s) { return s.GetPlayerName() == "Ada"; }},
    {"PlayerNameModifiedTimeKey", "'01/03/2027 20:05:09'",
     [](S& s) { s.RestorePlayerNameModifiedTime("01/03/2027 20:05:09"); },
     [](S& s) { return !s.CanModifyPlayerName(); }},
    {"loginAccountKey", "'a'", [](S& s) { s.SaveUserLoginAccount("a"); },
     [](S& s) { return s.GetUserLoginAccount() == "a"; }},
    {"loginRewardClaimedKey", "1", [](S& s) { s.SaveLoginRewardClaimed(); },
     [](S& s) { return s.GetLoginRewardClaimed(); }},
    {"giftRedemptionKey", R"('["CODE"]')", [](S& s) { s.SaveGiftRedemptionCode("CODE"); },
     [](S& s) { return s.GetGiftRedemptionList().size() == 1; }},
    {"accountPopFormFirstOpenKey", "1", [](S& s) { s.SaveAccountPopFormFirstOpen(); },
     [](S& s) { return s.GetAccountPopFormFirstOpen(); }},
    {"accountPopLastTimeKey", "'2027-01-04T08:00:00.0000000Z'", [](S& s) { s.SaveAccountPopLastTime(); },
     [](S& s) { return s.GetAccountPopLastTime() == engine::Clock::UtcNow(); }},
    {"accountPopBattleCountKey", "1", [](S& s) { s.AddAccountPopBattleCount(); },
     [](S& s) { return s.GetAccountPopBattleCount() == 1; }},
    {"MailListKey",
     R"('[{"Id":"sys_1","MailType":"firstLogin","ParamList":[{"Key":"k","Value":"v"}],"ExpireDays":7,)"
     R"("SendTime":"2027/01/04 08:00:00","IsClaimed":false,"IsRead":true,"IsDeleted":false,"HasAttachment":true,)"
     R"("AttachmentItems":[{"Type":"Diamond","Count":50}]}]')",
     [](S& s) {
         s.SaveMailList({{"sys_1",
                          "firstLogin",
                          {{"k", "v"}},
                          7,
                          "2027/01/04 08:00:00",
                          false,
                          true,
                          false,
                          true,
                          {{"Diamond", 50}}}});
     },
     [](S& s) { return s.GetMailList().at(0).attachmentItems.at(0).count == 50; }},
    {"mailFirstLoginSendKey", "1", [](S& s) { s.SaveMailFirstLoginSend(); },
     [](S& s) { return s.IsMailFirstLoginSend(); }},
    {"networkNoticeKey", "'01/04/2027 08:00:00'", [](S& s) { s.SaveNetworkCheckLastTime(); }, nullptr},

    // What features keep themselves
    Kept("Setting.DailyTaskFirstInit", true, "1"),
    Kept("dailyBouns30DaysSignCount", 8, "8"),
    Kept("dailyBonusLoopNumd", 1, "1"),
    Kept<std::string>("LastRefreshPoint", "now", "'now'"),
    Kept<std::string>("rushKeysDayKey", "today", "'today'"),
    Kept<std::string>("idleStartTimeKey", "then", "'then'"),
    Kept("idleAdsKey", 2, "2"),
    Kept<std::string>("idleAdsRefreshDateKey", "today", "'today'"),
    Kept("seasonFirstOpenKey", true, "1"),
    Kept("fundActivateKey", true, "1"),
    Kept("fundFirstOpenKey", true, "1"),
    Kept("Setting.StarterPackFirstOpen", true, "1"),
    Kept<std::string>("Setting.StarterPackTodayOpen", "20270104", "'20270104'"),
    Kept<std::string>("Setting.BuyCoinTodayOpen", "20270104", "'20270104'"),
    Kept<std::string>("Setting.StarterPackBuy", "2027-01-04 08:00:00", "'2027-01-04 08:00:00'"),
    Kept("buyCampaignMerryKey", true, "1"),
    Kept("payMoreMedalKey", 100, "100"),
    Kept("scoreFirstOpenKey", true, "1"),
    Kept("buyMonthInfoKey", ShopBuyLimitDO{"m", "2027-01-04", 1, 2, ""},
         R"('{"ShopId":"m","BuyDate":"2027-01-04","BuyCount":1,"ClaimCount":2,"ClaimDate":""}')"),
    Kept("dailyGuideKey", DailyGuideDO{3, "20270104", {"Card"}},
         R"('{"BattleCount":3,"GuideDateStr":"20270104","GuideName":["Card"]}')"),
};

// What is saved under a key, and in which form.
inline std::string Stored(const std::string& key)
{
    const engine::Store& settings = engine::Store::Settings();
    if (const auto* number = settings.Get<int64_t>(key))
        return std::to_string(*number);
    if (const auto* real = settings.Get<double>(key))
        return fmt::format("{} real", *real);
    const auto* text = settings.Get<std::string>(key);
    return text ? "'" + *text + "'" : "nothing";
}

} // namespace Corvane::EveryEntry
