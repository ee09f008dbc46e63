#pragma once

#include "datatables/BattleTables.h"
#include "datatables/EventTables.h"
#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "online/SysLogEnum.h"
#include "state/PlayerState.h"
#include "state/SavedEntries.h"
#include "state/SystemOpenId.h"

#include <algorithm>
#include <optional>
#include <string>
#include <type_traits>

namespace Corvane
{

struct DRSystemOpen;

// Everything that a player has earned. It is made on first use and lives as long as the process, restarts of the
// framework included: it keeps no row, screen or subscription of a run. What it holds stands in PlayerState.
//
// Each change is saved at once, and announced. Amounts may be negative, which spends them; whoever spends has checked
// before that there is enough. Each concern has its own source file, CurrencyManager.<Concern>.cpp.
class CurrencyManager : public engine::Component, public PlayerState
{
public:
    static CurrencyManager& Instance();

    // Loads the saved state, once; the launch of each run asks for it. With force again, after the entries were changed
    // behind its back.
    void Init(bool force);

    // --- announcements ----------------------------------------------------------------------------------------------

    template <class... Args>
    using Event = engine::Event<Args...>;

    static inline Event<int> OnExpUpgrade;
    static inline Event<double> OnBattleCoinUpgrade, OnCoinUpgrade;
    static inline Event<int> OnFoodUpgrade;
    static inline Event<int> OnDiamondUpgrade, OnBottleUpgrade, OnYellowBottleUpgrade, OnRedBottleUpgrade;
    static inline Event<> OnKeysUpgrade, OnKeysRomeUpgrade, OnKeysBossUpgrade;
    static inline Event<> OnBellUpgrade, OnDovelBottle, OnGoldenCupNumUpdate, OnBattleCoinMultiply;
    static inline Event<> OnBellNumUpdate, OnBattleSkillDecoy; // nothing raises them yet
    static inline Event<int> OnRLBtnClick;                     // −1 or +1: the stage to the left or right is wanted
    static inline Event<> OnRLMapLoaded, OnLaodActivityMap, OnHideActivityMap;
    static inline Event<const std::string&, const std::string&> OnPlayerDeath; // who died, and by whom
    static inline Event<> OnActivityCountDefeat;
    static inline Event<const std::string&> OnChangeMainTitle;
    static inline Event<> OnAttriuteUpgrade, OnBattleSunDrops, OnUpgradeCivilization;
    static inline Event<bool> OnHideSetting;
    static inline Event<> OnCloseLoading, OnKingLevelAward, OnFirebaseUserIdSet, OnLoginRewardClaimed;
    static inline Event<int> OnKingLevelUp;
    static inline Event<int> OnBattleMeatUpdate, OnBattleMeatHeroUse;
    static inline Event<> OnBattleSkillFreeze, OnBattleSkillShockwave, OnBattleSkillMorale, OnBattleSkillBuff,
        OnBattleSkillMeteors, OnBattleSkillPush, OnBattleSkillRecover;
    static inline Event<double> OnBossHpUpdate;

    // --- wallet (Currencies) ----------------------------------------------------------------------------------------

    double GetCoins() const { return coins; }
    int64_t GetDiamonds() const { return diamonds; }
    int64_t GetBottles() const { return bottles; }
    int64_t GetYellowBottles() { return Read(Saved::YellowBottles, yellowbottles); }
    int64_t GetRedBottles() const { return redBottles; }
    int64_t GetDovelBottles() const { return dovelBottles; }
    int64_t GetTrophy() const { return trophy; }
    int64_t GetBell() const { return bell; }

    void AddCoins(double amount, bool updateNow);
    void AddDiamonds(int amount, bool updateNow);
    void AddBottles(int amount);
    void AddYellowBottles(int amount, bool updateRedPoint);
    void AddRedBottles(int amount, bool updateRedPoint);
    void AddDovelBottles(int amount);
    void AddTrophy(int amount);
    void AddBell(int amount);
    void AddFood(int num) { OnFoodUpgrade.Raise(num); } // the food bar holds the battle's food

    void SaveTrophyByRankingWeekly(int64_t amount);
    int64_t GetTrophyByRankingWeekly(bool adapter) const;
    void SetTrophyZero() { Set(Saved::Trophy, trophy, 0); }
    void ResetDovelBottles() { Set(Saved::DovelBottles, dovelBottles, 0); }

    void RestoreCoins(double amount) { Set(Saved::Coins, coins, amount); }
    void RestoreDiamonds(int64_t amount) { Set(Saved::Diamonds, diamonds, amount); }
    void RestoreBottles(int64_t amount) { Set(Saved::Bottles, bottles, amount); }
    void RestoreYellowBottles(int64_t amount) { Set(Saved::YellowBottles, yellowbottles, amount); }
    void RestoreRedBottles(int64_t amount) { Set(Saved::RedBottles, redBottles, amount); }
    void RestoreDovelBottles(int64_t amount) { Set(Saved::DovelBottles, dovelBottles, amount); }
    void RestoreBell(int64_t amount) { Set(Saved::Bell, bell, amount); }
    void RestoreTrophy(int64_t amount) { Restore(Saved::Trophy, trophy, amount); }
    void RestoreTrophyByRankingWeekly(const std::string& key, int64_t amount);

    // --- earned in the battle, and moved into the wallet on the main screen -----------------------------------------

    double GetBattleCoins() { return Read(Saved::BattleCoins, battleCoins); }
    int64_t GetBattleDiamonds() { return Read(Saved::BattleDiamonds, battleDiamonds); }
    int64_t GetBattleRedBottles() { return Read(Saved::BattleRedBottles, battleRedBottles); }
    int GetBattleExp() { return Read(Saved::BattleExp, battleExp); }
    int GetBattleDovelBottles() { return Read(Saved::BattleDovels, battledovels); }
    int GetBattleTrophy() { return Read(Saved::BattleTrophy, battleTrophy); }
    int GetBattleBell() { return Read(Saved::BattleBell, battleBell); }
    int GetBattleEqBox() { return Read(Saved::BattleEqBox, battleEqBox); }

    void AddBattleCoins(double amount);
    void AddBattleDiamonds(int64_t amount) { Add(Saved::BattleDiamonds, battleDiamonds, amount); }
    void AddBattleRedBottles(int64_t amount) { Add(Saved::BattleRedBottles, battleRedBottles, amount); }
    void AddBattleExp(int amount) { Add(Saved::BattleExp, battleExp, amount); }
    void AddBattleDovelBottles(int amount) { Add(Saved::BattleDovels, battledovels, amount); }
    void AddBattleTrophy(int amount) { Add(Saved::BattleTrophy, battleTrophy, amount); }
    void AddBattleBell(int amount) { Add(Saved::BattleBell, battleBell, amount); }
    void AddBattleEqBox(int amount) { Add(Saved::BattleEqBox, battleEqBox, amount); }

    // True while one more may drop.
    bool IsDropDovelMax() const { return battledovels < dovelsDropMax; }
    bool IsDropTrophyMax() const { return battleTrophy < trophyDropMax; }
    bool IsDropBellMax() const { return battleBell < bellDropMax; }
    void SetDropBellMax(int amount) { bellDropMax = amount; }

    // A coin that jumps out of the field and flies to the counter.
    void DropCoin(int coin, engine::Vec3 pos, int dir, float range);

    // --- both sides (Progress) --------------------------------------------------------------------------------------

    // Has just lost, and could have had the next building for nothing.
    bool IsLevelLow() const
    {
        return upgradeGuide && IsEvolutionOpen() && playerChapter == 1 && playerBuilding < enemyBuilding;
    }

    int GetPlayerChapter() const { return playerChapter; }
    int GetPlayerBuild() const { return playerBuilding; }
    int GetEnemyChapter() const { return enemyChapter; }
    int GetEnemyBuild() const { return enemyBuilding; }
    int GetEnemyBuildCur() const { return enemyBuildingCur; }
    int GetLastPassed() const { return lastPassed; }
    bool IsLastPassed() const { return lastPassed == 1; }

    int GetPlayerBuildingDRID() const { return 40000 + playerChapter * 100 + playerBuilding; }
    int GetEnemyBuildingDRID() const { return 500000 + enemyChapter * 100 + enemyBuildingCur; }
    const DRBuilding* GetPlayerBuildingDR() const;
    const DRBuilding* GetEnemyBuildingDR() const;
    double GetEnemyDiff() const; // 1 when the stage has no row

    bool GetPlayerEnabled(int index) const; // whether the unit of slot 1, 2 or 3 can be sent
    void SetPlayerEnabled(int index, bool enabled);
    void AddPlayerChapter(int amount) { Add(Saved::PlayerChapter, playerChapter, amount); }
    void AddPlayerBuild(int amount);
    void AddEnemyChapter(int amount);
    // A won battle, or (with gm) a step that may lead into another chapter.
    void AddEnemyBuild(int amount, bool gm);
    void CompleteLevelData();
    void SetLastPassed(int num) { Set(Saved::LastPassed, lastPassed, num); }
    void AddEnemyBuildCur(int num);
    void SetEnemyBuildCur(); // none is viewed yet: the furthest
    bool IsShowLeftArrow() const { return enemyBuildingCur != 1 && enemyBuilding >= enemyBuildingCur; }
    bool IsShowRightArrow() const { return enemyBuilding != enemyBuildingCur; }

    int GetFoodAmount() { return Read(Saved::FoodAmount, foodAmount); }
    int GetHealthAmount() { return Read(Saved::HealthAmount, healthAmount); }
    void SaveFoodAmount(int count) { Set(Saved::FoodAmount, foodAmount, count); }
    void SaveHealthAmount(int count) { Set(Saved::HealthAmount, healthAmount, count); }

    void UpdateEnemyBuild(); // the enemy follows into the player's chapter
    void ResetEnemyBuilding();
    void ResetPlayerBuilding() { RestorePlayerBuild(1); }

    void RestorePlayerChapter(int value) { Set(Saved::PlayerChapter, playerChapter, value); }
    void RestorePlayerBuild(int value) { Set(Saved::PlayerBuilding, playerBuilding, value); }
    void RestoreEnemyChapter(int value) { Set(Saved::EnemyChapter, enemyChapter, value); }
    void RestoreEnemyBuild(int value) { Set(Saved::EnemyBuilding, enemyBuilding, value); }

    // --- statistics -------------------------------------------------------------------------------------------------

    int GetBattleIn() const;
    int GetBattleWin() const { return battleWin; }
    int GetBattleFail() const { return battleFail; }
    void AddBattleIn(int num);
    void AddBattleWin(int num) { Add(Saved::BattleWin, battleWin, num); }
    void AddBattleFail(int num);
    void CheckUpgradeGudie();
    void RestoreBattleIn(int num);
    void RestoreBattleWin(int num) { Set(Saved::BattleWin, battleWin, num); }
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
    void RestoreDailTaskTimes(int num) { Set(Saved::DailTaskTimes, dailTaskTimes, num); }
    int GetDailTaskTimes() const { return dailTaskTimes; }

    // --- kills ------------------------------------------------------------------------------------------------------

    void SetDefeatCur(int num) { defeatCur = num; }
    void AddDefeatCur(int num);
    void SetDefeatNeed(int num);
    void ClearEnemyCurKillNum() { enemyNum = enemyCurKillNum = 0; }
    float GetBattleKillPer() const;
    bool IsDecayBattle(int enemyLevel) const; // a stage that was beaten before

    // --- king -------------------------------------------------------------------------------------------------------

    int GetExp() const { return exp; }
    int GetKingLev() const { return kingLev; }
    int GetKingLevAwarded() const { return kingLevAwarded; }
    int HaveKingLevAwardNum() const { return kingLev - kingLevAwarded; }
    void AddExp(int amount, bool updateNow);
    void AddKingLev(int amount) { Add(Saved::KingLev, kingLev, amount); }
    void SetKingLevAwarded(int level);
    void SetExpUpgradeEvent(int amount) { OnExpUpgrade.Raise(amount); }
    void SetExp(int amount) { RestoreExp(amount); }
    void RestoreExp(int amount) { Set(Saved::Exp, exp, amount); }
    void RestoreKingLev(int amount) { Set(Saved::KingLev, kingLev, amount); }
    int GetLevelExp(int level) const;      // to reach it from the one below
    int GetLevelDiamonds(int level) const; // for reaching it

    // --- relays between the main screen and the battlefield ---------------------------------------------------------

    void RLBtnClick(int direction) { OnRLBtnClick.Raise(direction); }
    void ChangeMainTitle(const std::string& title) { OnChangeMainTitle.Raise(title); }
    void HideSetting(bool hide);
    void CloseLoading() { OnCloseLoading.Raise(); }
    void LaodActivityMap() { OnLaodActivityMap.Raise(); }
    void HideActivityMap() { OnHideActivityMap.Raise(); }

    // --- rush modes (Rush) ------------------------------------------------------------------------------------------

    int GetZombieRushLevel() const { return zombieRushLevel; }
    int GetZombieRushLevelCur() { return zombieRushLevelCur = std::max(zombieRushLevelCur, 1); }
    int GetZombieRushKeys() const { return zombieRushKeys; }
    int GetZombieRushVideo() const { return zombieRushVideo; }
    void AddZombieRushLevel(int amount)
    {
        AddRushLevel(Saved::ZombieRush, zombieRushLevel, zombieRushLevelCur, amount);
    }
    void AddZombieRushLevelCur(int amount) { Add(Saved::ZombieRush.levelCur, zombieRushLevelCur, amount); }
    void AddZombieRushKeys(int amount);
    void AddZombieRushVideo(int amount) { Add(Saved::ZombieRush.video, zombieRushVideo, amount); }
    void RestoreZombieRushLevel(int value) { Set(Saved::ZombieRush.level, zombieRushLevel, value); }
    void RestoreZombieRushLevelCur(int value) { Set(Saved::ZombieRush.levelCur, zombieRushLevelCur, value); }
    void RestoreZombieRushKeys(int value);
    void RestoreZombieRushVideo(int value) { Set(Saved::ZombieRush.video, zombieRushVideo, value); }

    int GetRomeRushLevel() const { return romeRushLevel; }
    int GetRomeRushLevelCur() { return romeRushLevelCur = std::max(romeRushLevelCur, 1); }
    int GetRomeRushKeys() const { return romeRushKeys; }
    int GetRomeRushVideo() const { return romeRushVideo; }
    void AddRomeRushLevel(int amount) { AddRushLevel(Saved::RomeRush, romeRushLevel, romeRushLevelCur, amount); }
    void AddRomeRushLevelCur(int amount) { Add(Saved::RomeRush.levelCur, romeRushLevelCur, amount); }
    void AddRomeRushKeys(int amount);
    void AddRomeRushVideo(int amount) { Add(Saved::RomeRush.video, romeRushVideo, amount); }
    void RestoreRomeRushLevel(int value) { Set(Saved::RomeRush.level, romeRushLevel, value); }
    void RestoreRomeRushLevelCur(int value) { Set(Saved::RomeRush.levelCur, romeRushLevelCur, value); }
    void RestoreRomeRushKeys(int value);
    void RestoreRomeRushVideo(int value) { Set(Saved::RomeRush.video, romeRushVideo, value); }

    int GetBossRushLevel() const { return bossRushLevel; }
    int GetBossRushLevelCur() { return bossRushLevelCur = std::max(bossRushLevelCur, 1); }
    int GetBossRushKeys() const { return bossRushKeys; }
    int GetBossRushVideo() const { return bossRushVideo; }
    void AddBossRushLevel(int amount) { AddRushLevel(Saved::BossRush, bossRushLevel, bossRushLevelCur, amount); }
    void AddBossRushLevelCur(int amount) { Add(Saved::BossRush.levelCur, bossRushLevelCur, amount); }
    void AddBossRushKeys(int amount);
    void AddBossRushVideo(int amount) { Add(Saved::BossRush.video, bossRushVideo, amount); }
    void RestoreBossRushLevel(int value) { Set(Saved::BossRush.level, bossRushLevel, value); }
    void RestoreBossRushLevelCur(int value) { Set(Saved::BossRush.levelCur, bossRushLevelCur, value); }
    void RestoreBossRushKeys(int value);
    void RestoreBossRushVideo(int value) { Set(Saved::BossRush.video, bossRushVideo, value); }

    // --- shop, videos, speed ----------------------------------------------------------------------------------------

    void SaveBattleCoinMultiply2(int multiply);
    void SaveBattleCoinMultiply3(int multiply);
    void RestoreBattleCoinMultiply2(int cloudValue); // never takes one away
    void RestoreBattleCoinMultiply3(int cloudValue);
    int GetBattleCoinMultiply2() const { return battleCoinMultiply2; }
    int GetBattleCoinMultiply3() const { return battleCoinMultiply3; }
    int GetBattleCoinMultiply(); // the factor on battle coins: 1, 2, 3 or 6
    void SavePassVip(int vip) { Set(Saved::PassVip, passVip, vip); }
    int GetPassVip() const { return passVip; }

    void SaveDoubleCoins(); // begins the new player's hour of double coins, once
    std::string GetDoubleCoins() const;
    int GetDoubleCoinsStatus() const; // 2 during that hour, else 1
    void RestoreDoubleCoins(const std::string& time);

    int GetShopVideoTimes() { return Read(Saved::ShopVideoTimes, shopVideoTimes); }
    void SaveShopVideoTimes(int times) { Set(Saved::ShopVideoTimes, shopVideoTimes, times); }

    int GetFoodVideoTimes() const { return foodVideoTimes; }
    bool IsFoodVideoTimesMax() const { return foodVideoTimes >= foodVideoTimesMax; }
    void AddFoodVideoTimes(int num) { Add(Saved::FoodVideoTimes, foodVideoTimes, num); }
    void RestoreFoodVideoTimes(int num) { Restore(Saved::FoodVideoTimes, foodVideoTimes, num); }

    bool IsBattleFoodFirstFreeAvailable() const { return Load(Saved::BattleFoodFirstFreeClaimed) == 0; }
    void ClaimBattleFoodFirstFree(bool grantFood);
    bool IsBattleFoodFirstFreeGuide(bool guided = false)
    {
        return IsGuideDue(Saved::BattleFoodFirstFreeGuide, guided, Flushed);
    }
    bool ShouldShowBattleFoodFirstFreeGuide()
    {
        return IsBattleFoodFirstFreeAvailable() && IsBattleFoodFirstFreeGuide();
    }
    int GetBattleFoodRewardAmount(bool isFirstFree) const;

    static constexpr float LowSpeed = 0.85f, NormalSpeed = 1, FastSpeed = 1.15f;
    float GetGameSpeed() const { return gameSpeed; }
    void SetGameSpeed(float speed) { Set(Saved::GameSpeed, gameSpeed, speed); }

    // --- battle skills, cards, runes, heroes (Collections) ----------------------------------------------------------

    // Up to three skills are taken along. There are three groups to choose from, one of them for main levels; each
    // other kind of level may remember its own.
    SkillSlots GetSkillEquipGroupIds();
    SkillSlots GetSkillEquipGroupIds(int group);
    void SaveSkillEquipGroupIds(const SkillSlots& slots);
    void AddSkillEquipGroup(const SkillSlots& slots) { SaveSkillEquipGroupIds(slots); }
    int GetSelectedSkillGroup() const { return Load(Saved::SelectedSkillGroup); }
    void SetSelectedSkillGroup(int group) { SaveUnflushed(Saved::SelectedSkillGroup, group); }
    int GetModeSkillGroup(EnterPos enterPos) const;
    void SetModeSkillGroup(EnterPos enterPos, int group);
    int GetBattleSkillGroup() const;
    SkillSlots GetSkillEquipIds() const;
    void SaveSkillEquipIds(const SkillSlots& slots) { Save(Saved::SkillEquip, slots); }
    void AddSkillEquip(const SkillSlots& slots) { SaveSkillEquipIds(slots); }

    // Copies obtained and copies spent on levels.
    int GetCardTotalBuyCount() const { return cardTotalBuyCount; }
    void SaveCardTotalBuyCount() { Save(Saved::CardTotalBuyCount, cardTotalBuyCount); }
    int GetCardBuyCount(int id) const { return LoadOf(Saved::CardBuyCountOf, id, 0); }
    int GetCardUsedCount(int id) const { return LoadOf(Saved::CardUsedCountOf, id, 0); }
    int GetSkillBuyCount(int id) const { return LoadOf(Saved::SkillBuyCountOf, id, 0); }
    int GetSkillUsedCount(int id) const { return LoadOf(Saved::SkillUsedCountOf, id, 0); }
    int GetSkillAscendCount(int id) const { return LoadOf(Saved::SkillAscendOf, id, 0); }
    int GetRuneLevel(int id) const { return LoadOf(Saved::RuneLevelOf, id, 0); }
    void SaveCardBuyCount(int id, int count) { SaveOf(Saved::CardBuyCountOf, id, count); }
    void SaveCardUsedCount(int id, int count) { SaveOf(Saved::CardUsedCountOf, id, count); }
    void SaveSkillBuyCount(int id, int count) { SaveOf(Saved::SkillBuyCountOf, id, count); }
    void SaveSkillUsedCount(int id, int count) { SaveOf(Saved::SkillUsedCountOf, id, count); }
    void SaveSkillAscendCount(int id, int count) { SaveOf(Saved::SkillAscendOf, id, count); }
    void SaveRuneLevel(int id, int level) { SaveOf(Saved::RuneLevelOf, id, level); }
    void AddCardFreeCount(int id, int amount) { SaveCardBuyCount(id, GetCardBuyCount(id) + amount); }
    void AddCardBuyCount(int id, int amount);
    void AddCardUsedCount(int id, int amount) { SaveCardUsedCount(id, GetCardUsedCount(id) + amount); }
    void AddSkillBuyCount(int id, int amount) { SaveSkillBuyCount(id, GetSkillBuyCount(id) + amount); }
    void AddSkillUsedCount(int id, int amount) { SaveSkillUsedCount(id, GetSkillUsedCount(id) + amount); }
    void AddSkillAscendCount(int id, int amount) { SaveSkillAscendCount(id, GetSkillAscendCount(id) + amount); }
    void AddRuneLevel(int id, int amount) { SaveRuneLevel(id, GetRuneLevel(id) + amount); }
    void ResetRuneLevel(int id) { SaveRuneLevel(id, 0); }
    void RestoreCardTotalBuyCount(int count) { Restore(Saved::CardTotalBuyCount, cardTotalBuyCount, count); }
    void RestoreCardFreeCount(int id, int count) { SaveCardBuyCount(id, count); }
    void RestoreCardUsedCount(int id, int count) { SaveCardUsedCount(id, count); }
    void RestoreSkillBuyCount(int id, int count) { SaveSkillBuyCount(id, count); }
    void RestoreSkillUsedCount(int id, int count) { SaveSkillUsedCount(id, count); }
    void RestoreSkillAscendCount(int id, int count) { SaveSkillAscendCount(id, count); }
    void RestoreRuneLevel(int id, int level) { SaveRuneLevel(id, level); }
    void SaveSkillAscend(int id); // one ascension more, and the copies begin anew

    std::optional<HeroDO> GetHeroInfo(int id) const { return Find(Saved::HeroInfoOf, id); }
    void SaveHeroInfo(const HeroDO& hero) { SaveOf(Saved::HeroInfoOf, hero.id, hero); }
    void AddHeroInfo(const HeroDO& hero) { SaveHeroInfo(hero); }
    std::optional<HeroEquipmentDO> GetHeroEquipment(int id) const { return Find(Saved::HeroEquipmentOf, id); }
    void SaveHeroEquipment(const HeroEquipmentDO& item) { SaveOf(Saved::HeroEquipmentOf, item.id, item); }
    void AddHeroEquipment(const HeroEquipmentDO& item) { SaveHeroEquipment(item); }
    int GetHeroEquipmenHeroEquipmentPityRare() const { return Load(Saved::RarePityCounter); }
    int GetHeroEquipmenHeroEquipmentPityEpic() const { return Load(Saved::EpicPityCounter); }
    int GetHeroEquipmenHeroEquipmentPityLegendary() const { return Load(Saved::LegendaryPityCounter); }
    void SaveHeroEquipmentPityRare(int count) { Save(Saved::RarePityCounter, count); }
    void SaveHeroEquipmentPityEpic(int count) { Save(Saved::EpicPityCounter, count); }
    void SaveHeroEquipmentPityLegendary(int count) { Save(Saved::LegendaryPityCounter, count); }
    bool GetHeroSlot2Buy() const { return Load(Saved::HeroSlot2Buy) || IsHeroSlot2Open(); }
    bool GetHeroSlot3Buy() const { return Load(Saved::HeroSlot3Buy); }
    void SaveHeroSlot2Buy(bool isBuy, bool isUpload) { Save(Saved::HeroSlot2Buy, isBuy, isUpload); }
    void SaveHeroSlot3Buy(bool isBuy, bool isUpload) { Save(Saved::HeroSlot3Buy, isBuy, isUpload); }

    // --- daily records, seasons, offers, account, mail (Records) ----------------------------------------------------

    std::vector<DailyTask> GetDailyTasks() { return dailyTasks = Load(Saved::DailyTasks); }
    void SaveDailyTasks(const std::vector<DailyTask>& tasks, bool syncNow);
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
    void SaveDailyBonus7Days(const DailyBonusDays& days, bool syncNow);
    void SaveDailyBonus30Days(const DailyBonusDays& days, bool syncNow);
    int GetDailyBonus30DaysSignCount() const { return Load(Saved::DailyBonus30DaysSignCount); }
    void SaveDailyBonus30DaysSignCount(int count, bool syncNow)
    {
        Save(Saved::DailyBonus30DaysSignCount, count, syncNow);
    }
    int GetDailyBonusLoopNum() const { return Load(Saved::DailyBonusLoopNum); }
    void SaveDailyBonusLoopNum() { Save(Saved::DailyBonusLoopNum, GetDailyBonusLoopNum() + 1); }
    void RestoreDailyBonusLoopNum(int count) { Save(Saved::DailyBonusLoopNum, count, Local); }

    const WheelSpinTodayRecord& GetWheelSpinTodayRecord() const { return wheelSpinTodayRecord; }
    void SaveWheelSpinTodayRecord(const WheelSpinTodayRecord& record, bool syncNow);

    std::vector<QuestDO> GetQuestDailys(bool isWeekly) const { return Load(Quests(isWeekly).quests); }
    std::vector<QuestDO> GetQuestDailyBoxs(bool isWeekly) const { return Load(Quests(isWeekly).boxes); }
    void SaveQuestDailys(const std::vector<QuestDO>& quests, bool isWeekly, bool syncNow);
    void SaveQuestDailyBoxs(const std::vector<QuestDO>& boxes, bool isWeekly, bool syncNow);
    void addOrUpdateQuestDaily(int id, bool isWeekly) { Claim(Quests(isWeekly).quests, id); }
    void addOrUpdateQuestDailyBox(int id, bool isWeekly) { Claim(Quests(isWeekly).boxes, id); }
    std::string GetQuestDailyRefreshDate(bool isWeekly) const { return Load(Quests(isWeekly).refreshDate); }
    void SaveQuestDailyRefreshDate(const std::string& date, bool isWeekly) { Save(Quests(isWeekly).refreshDate, date); }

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
    void RestoreSeasonStartTime(const std::string& time) { Save(Saved::SeasonStartTime, time, true); }
    void SaveSeasonMonthIndex(int index) { Save(Saved::SeasonMonthIndex, index); }
    SeasonRewardBO GetSeasonBO(int level) const { return LoadOf(Saved::SeasonRewardOf, level); }
    void SaveSeasonBO(const SeasonRewardBO& reward, bool isSyncNow)
    {
        SaveOf(Saved::SeasonRewardOf, reward.level, reward, isSyncNow);
    }
    SeasonQuestBO GetSeasonQuestBO(int id) const { return LoadOf(Saved::SeasonQuestOf, id); }
    void SaveSeasonQuestBO(const SeasonQuestBO& quest, bool isSyncNow)
    {
        SaveOf(Saved::SeasonQuestOf, quest.indexId, quest, isSyncNow);
    }
    void ResetSeasonBO(int level);
    void ResetSeasonQuestBO(int id);
    std::map<std::string, SeasonInfoBO> GetSeasonInfoBOs() const { return Load(Saved::SeasonInfo); }
    void SaveSeasonInfoBO(const SeasonInfoBO& info);
    void RestoreSeasonInfoBO(const std::map<std::string, SeasonInfoBO>& cycles)
    {
        Save(Saved::SeasonInfo, cycles, Local);
    }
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
    void RestoreStarterPackBuyInfo(const std::string& time) { Save(Saved::StarterPackBuy, time, Local); }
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
    void SaveBuildingPackBox(int building, int box, const BuildingPackBoxDO& record, bool syncNow)
    {
        SaveOf(Saved::BuildingPackBoxOf, std::to_string(building) + std::to_string(box), record, syncNow);
    }
    void RestoreBuildingPackBox(const std::string& key, const BuildingPackBoxDO& record);

    std::vector<PayMoreItemDO> GetPayMoreItems() const { return Load(Saved::PayMoreItems); }
    void SavePayMoreItems(const std::vector<PayMoreItemDO>& items, bool syncNow)
    {
        Save(Saved::PayMoreItems, items, syncNow);
    }
    void addOrUpdatePayMoreItems(int id) { Claim(Saved::PayMoreItems, id); }
    int GetPayMoreMedal() { return Read(Saved::PayMoreMedal, payMoreMedal); }
    void SavePayMoreMedal() { Save(Saved::PayMoreMedal, payMoreMedal); }
    void AddPayMoreMedal(int amount) { Add(Saved::PayMoreMedal, payMoreMedal, amount); }
    void RestorePayMoreMedal(int count) { Restore(Saved::PayMoreMedal, payMoreMedal, count); }
    int GetAdsCard() { return Read(Saved::AdsCard, adsCard); } // each stands for one advertisement
    void SaveAdsCard() { Save(Saved::AdsCard, adsCard); }
    void AddAdsCard(int amount) { Add(Saved::AdsCard, adsCard, amount); }
    void RestoreAdsCard(int count) { Restore(Saved::AdsCard, adsCard, count); }

    std::string GetFirebaseLoginUserId() const { return Load(Saved::FirebaseUserId); }
    void SaveFirebaseLoginUserId(const std::string& id);
    std::string GetSyncDataTime() const { return Load(Saved::SyncDataTime); }
    void SaveSyncDataTime();
    void ResetSyncDataTime();
    std::string GetRUuid(); // the installation's own name at our server
    void SaveRUuid(const std::string& id) { Save(Saved::RUuid, id); }
    std::string GetUserLoginAccount() const { return Load(Saved::LoginAccount); }
    void SaveUserLoginAccount(const std::string& account) { Save(Saved::LoginAccount, account); }
    bool GetLoginRewardClaimed() const { return Load(Saved::LoginRewardClaimed); }
    void SaveLoginRewardClaimed();
    void RestoreLoginRewardClaimed(bool claimed) { Save(Saved::LoginRewardClaimed, claimed); }
    std::vector<std::string> GetGiftRedemptionList() const { return Load(Saved::GiftRedemption); }
    void SaveGiftRedemptionCode(const std::string& code);
    void RestoreGiftRedemptionCode(const std::vector<std::string>& codes) { Save(Saved::GiftRedemption, codes, Local); }

    std::string GetPlayerName() const;
    bool CanModifyPlayerName() const; // once a week
    void SavePlayerName(const std::string& name);
    std::string GetPlayerNameModifiedTime() const { return Load(Saved::PlayerNameModifiedTime); }
    void RestorePlayerNameModifiedTime(const std::string& time) { Save(Saved::PlayerNameModifiedTime, time, Local); }

    bool GetAccountPopFormFirstOpen() const { return Load(Saved::AccountPopFormFirstOpen); }
    void SaveAccountPopFormFirstOpen() { Save(Saved::AccountPopFormFirstOpen, true); }
    double GetAccountPopLastTime() const; // UTC; 0 for never
    void SaveAccountPopLastTime();
    int GetAccountPopBattleCount() const { return Load(Saved::AccountPopBattleCount); }
    void AddAccountPopBattleCount() { Save(Saved::AccountPopBattleCount, GetAccountPopBattleCount() + 1); }
    bool GetScoreFirstOpen() const { return Load(Saved::ScoreFirstOpen); }
    void SaveScoreFirstOpen() { Save(Saved::ScoreFirstOpen, true); }
    std::vector<MailData> GetMailList() const { return Load(Saved::MailList); }
    void SaveMailList(const std::vector<MailData>& mails, bool syncNow) { Save(Saved::MailList, mails, syncNow); }
    bool IsMailFirstLoginSend() const { return Load(Saved::MailFirstLoginSend) == 1; }
    void SaveMailFirstLoginSend() { SaveUnflushed(Saved::MailFirstLoginSend, 1); }
    void SaveNetworkCheckLastTime();

    // --- gates and tutorial (Gates) ---------------------------------------------------------------------------------

    int GetTypeHaveNum(int openType) const;
    const DRSystemOpen* GetSystemOpenDR(int id) const;
    bool IsCommonOpen(SystemOpenId id) const { return IsCommonOpen(static_cast<int>(id)); }
    bool IsCommonOpen(int id) const;
    bool IsCommonOpenExact(int id) const; // at the very moment when the need is met

    bool IsCoinOpen() const { return IsCommonOpen(SystemOpenId::Coin); }
    bool IsUpgradleOpen() const { return IsCommonOpen(SystemOpenId::Upgradle); }
    bool IsLenelEndOpen() const { return IsCommonOpen(SystemOpenId::LenelEnd); }
    bool IsEvolutionOpen() const { return IsCommonOpen(SystemOpenId::UpgradleChapter); }
    bool IsDailyTaskOpen() const { return IsCommonOpen(SystemOpenId::DailyTask); }
    bool IsDiamondsOpen() const { return IsCommonOpen(SystemOpenId::Diamonds); }
    bool IsCardOpen() const { return IsCommonOpen(SystemOpenId::Card); }
    bool IsCardTenOpen() const { return IsCommonOpen(SystemOpenId::CardTen); }
    bool IsBattleFoodVideoOpen() const { return IsCommonOpen(SystemOpenId::BattleFoodVideo); }
    bool IsBattlePauseOpen() const { return IsCommonOpen(SystemOpenId::BattlePause); }
    bool IsActivityOpen() const { return IsCommonOpen(SystemOpenId::Activity); }
    bool IsBuyCoinOpen() const { return IsCommonOpen(SystemOpenId::BuyCoin); }
    bool IsBuyCardOpen() const { return IsCommonOpen(SystemOpenId::BuyCard); }
    bool IsShopOpen() const { return IsCommonOpen(SystemOpenId::Shop); }
    bool IsLuckSpinOpen() const { return IsCommonOpen(SystemOpenId::LuckSpin); }
    bool IsSkillOpen() const { return IsCommonOpen(SystemOpenId::Skill); }
    bool IsSkillTenOpen() const { return IsCommonOpen(SystemOpenId::SkillTen); }
    bool IsSkillSlot2Open() const { return IsCommonOpen(SystemOpenId::SkillSlot2); }
    bool IsSkillSlot3Open() const { return IsCommonOpen(SystemOpenId::SkillSlot3); }
    bool IsSignInOpen() const { return IsCommonOpen(SystemOpenId::SignIn); }
    bool IsSpeedOpen() const { return IsCommonOpen(SystemOpenId::Speed); }
    bool IsRuneOpen() const { return IsCommonOpen(SystemOpenId::Rune); }
    bool IsRomeOpen() const { return IsCommonOpen(SystemOpenId::RomeRush); }
    bool IsFoudOpen() const { return IsCommonOpen(SystemOpenId::Foud); }
    bool IsSeasonOpen() const { return IsCommonOpen(SystemOpenId::Season); }
    bool IsDoubleCoinOpen() const { return IsCommonOpen(SystemOpenId::DoubleCoin); }
    bool IsStarterPackOpen() const { return IsCommonOpen(SystemOpenId::StarterPack); }
    bool IsBuildingPackOpen() const { return IsCommonOpen(SystemOpenId::BuildingPack); }
    bool IsSunDropOpen() const { return IsCommonOpen(SystemOpenId::SunDrop); }
    bool IsScoreFormOpen() const { return IsCommonOpen(SystemOpenId::ScoreForm); }
    bool IsHeroOpen() const { return IsCommonOpen(SystemOpenId::Hero); }
    bool IsHeroArmRightOpen() const { return IsCommonOpen(SystemOpenId::HeroArmRight); }
    bool IsHeroArmLeftOpen() const { return IsCommonOpen(SystemOpenId::HeroArmLeft); }
    bool IsHeroHelmetOpen() const { return IsCommonOpen(SystemOpenId::HeroHelmet); }
    bool IsHeroNecklaceOpen() const { return IsCommonOpen(SystemOpenId::HeroNecklace); }
    bool IsHeroRingOpen() const { return IsCommonOpen(SystemOpenId::HeroRing); }
    bool IsHeroClothOpen() const { return IsCommonOpen(SystemOpenId::HeroCloth); }
    bool IsKingHeaderOpen() const { return IsCommonOpen(SystemOpenId::KingHead); }
    bool IsBattleHeroOpen() const { return IsCommonOpen(SystemOpenId::BattleHero); }
    bool IsBossOpen() const { return IsCommonOpen(SystemOpenId::BossRush); }
    bool IsAccountPopFormOpen() const { return IsCommonOpen(SystemOpenId::AccountPopForm); }
    bool IsUpdateBaseHealthOpen() const { return IsCommonOpen(SystemOpenId::UpdateBaseHealth); }
    bool IsRankingOpen() const { return IsCommonOpen(SystemOpenId::Ranking); }
    bool IsChristmasActOpen() const { return IsCommonOpen(SystemOpenId::ChristmasAct); }
    bool IsFirstBattleOpen() const { return IsCommonOpen(SystemOpenId::FirstBattle); }
    bool IsDailyGuideOpen() const { return IsCommonOpen(SystemOpenId::DailyGuide); }
    bool IsHeroSlot2Open() const { return IsCommonOpen(SystemOpenId::HeroSlot2); }
    bool IsIdleOpen() const { return IsCommonOpen(SystemOpenId::Idle); }
    bool IsQuestOpen() const { return IsCommonOpen(SystemOpenId::Quest); }
    bool IsMailFirstLoginOpen() const { return IsCommonOpen(SystemOpenId::MailFirstLogin); }

    bool IsPayMoreOpen() { return GetPayMoreMedal() > 0 || IsCommonOpen(SystemOpenId::PayMore); }
    bool IsPlayerBtnOpen();
    void IsPlayerBtnOpened() { IsGuideDue(Saved::PlayerBtnGuide, true); }
    bool IsDailyTaskAwardOpen();
    void IsDailyTaskAwardOpened();

    // Whether a step is still due; with `guided` it is done from now on.
    bool IsUpgradleGuide(bool guided = false) { return IsGuideDue(Saved::UpgradleGuide, guided); }
    bool IsUpgradleFoodGuide(bool guided = false) { return IsGuideDue(Saved::UpgradleFoodGuide, guided); }
    bool IsEvolutionGuide(bool guided = false) { return IsGuideDue(Saved::EvolutionGuide, guided); }
    bool IsDailyTaskAwardGuide(bool guided = false) { return IsGuideDue(Saved::DailyTaskAwardGuide, guided); }
    bool IsCardGuide(bool guided = false) { return IsGuideDue(Saved::CardGuide, guided); }
    bool IsCardTenGuide(bool guided = false) { return IsGuideDue(Saved::CardTenGuide, guided); }
    bool IsSignGuide(bool guided = false) { return IsGuideDue(Saved::SignGuide, guided); }
    bool IsWheelSpinGuide(bool guided = false) { return IsGuideDue(Saved::WheelSpinGuide, guided); }
    bool IsQuestGuide(bool guided = false) { return IsGuideDue(Saved::QuestGuide, guided); }
    bool IsFundGuide(bool guided = false) { return IsGuideDue(Saved::FundGuide, guided); }
    bool IsSeasonGuide(bool guided = false) { return IsGuideDue(Saved::SeasonGuide, guided); }
    bool IsDoubleCoinGuide(bool guided = false) { return IsGuideDue(Saved::DoubleCoinGuide, guided); }
    bool IsRuneGuide(bool guided = false) { return IsGuideDue(Saved::RuneGuide, guided); }
    bool IsRuneInCardGuide(bool guided = false) { return IsGuideDue(Saved::RuneInCardGuide, guided); }
    bool IsRuneSlotGuide(bool guided = false) { return IsGuideDue(Saved::RuneSlotGuide, guided); }
    bool IsHeroGuide(bool guided = false) { return IsGuideDue(Saved::HeroGuide, guided); }
    bool IsHeroEquipmentGuide(bool guided = false) { return IsGuideDue(Saved::HeroEquipmentGuide, guided); }
    bool IsHeroEquipmentSlotGuide(bool guided = false) { return IsGuideDue(Saved::HeroEquipmentSlotGuide, guided); }
    bool IsHeroEquipmentListGuide(bool guided = false) { return IsGuideDue(Saved::HeroEquipmentListGuide, guided); }
    bool IsHeroEquipmentEquipGuide(bool guided = false) { return IsGuideDue(Saved::HeroEquipmentEquipGuide, guided); }
    bool IsHeroBuyOneGuide(bool guided = false) { return IsGuideDue(Saved::HeroBuyOneGuide, guided); }
    bool IsHeroOpenListGuide(bool guided = false) { return IsGuideDue(Saved::HeroOpenListGuide, guided); }
    bool IsHeroOpenEquipGuide(bool guided = false) { return IsGuideDue(Saved::HeroOpenEquipGuide, guided); }
    bool IsHeroEquipGuide(bool guided = false) { return IsGuideDue(Saved::HeroEquipGuide, guided); }
    bool IsHeroUpgradeGuide(bool guided = false) { return IsGuideDue(Saved::HeroUpgradeGuide, guided); }
    bool IsFirstBattleGuide(bool guided = false) { return IsGuideDue(Saved::FirstBattleGuide, guided); }
    bool IsSkillGuide(bool guided = false) { return IsGuideDue(Saved::SkillGuide, guided); }
    bool IsSkillTenGuide(bool guided = false) { return IsGuideDue(Saved::SkillTenGuide, guided); }
    bool IsActivityGuide(bool guided = false) { return IsGuideDue(Saved::ActivityGuide, guided); }
    bool IsBattleHeroGuide(bool guided = false) { return IsGuideDue(Saved::BattleHeroGuide, guided); }
    bool IsBuyCoinGuide(bool guided = false) { return IsGuideDue(Saved::BuyCoinGuide, guided); }
    bool IsBuyCardGuide(bool guided = false) { return IsGuideDue(Saved::BuyCardGuide, guided); }
    bool IsChristmasActGuide(bool guided = false) { return IsGuideDue(Saved::ChristmasActGuide, guided); }
    bool IsSunGuide(bool guided);
    bool IsStoryDialog1Guide(bool guided = false) { return IsGuideDue(Saved::StoryDialog1Guide, guided); }
    bool IsStoryDialog2Guide(bool guided = false) { return IsGuideDue(Saved::StoryDialog2Guide, guided); }
    bool IsStoryDialog3Guide(bool guided = false) { return IsGuideDue(Saved::StoryDialog3Guide, guided); }
    bool IsStoryDialog4Guide(bool guided = false) { return IsGuideDue(Saved::StoryDialog4Guide, guided); }
    bool IsStoryDialog5Guide(bool guided = false) { return IsGuideDue(Saved::StoryDialog5Guide, guided); }
    bool IsStoryDialog6Guide(bool guided = false) { return IsGuideDue(Saved::StoryDialog6Guide, guided); }
    bool IsSkipTimelineGuide(bool guided) { return IsGuideDue(Saved::SkipTimelineGuide, guided, Flushed); }
    void RestSkipTimeline();
    int GetSunClick() const { return sunClick; }

    // --- services for battles (Battle) ------------------------------------------------------------------------------

    const DRPlayer* GetPlayer(int rowId) const;
    const DREnemy* GetEnemy(int rowId) const;
    const DREnemyBoss* GetEnemyBoss(int rowId) const;
    const DRPlayer* GetPlayerIndex(int slot);
    const DREnemy* GetEnemyIndex(int slot) const;
    double GetSkillDamageByAtk();
    double GetSkillHealthByHp();
    std::string GetCurPlayerNameByIndex(int index) const;
    std::string GetEnemyName(int rowId) const;

    // Puts a unit of the present level into the field, without a base that sends it.
    void AddPlayerEntity(engine::SceneObject& parent, int slot);
    void AddEnemyEntity(engine::SceneObject& parent, int slot) const;
    int GetGFPlayerCount(const std::string& entityGroup) const;

    // The constants of the table GameConf, in place of those that the store begins with.
    void LoadGameConfTest();

    void UseBattleSkill(int skillType);

    SysLogEnum::ActionObject GetSysLogBattleName() const;
    int64_t GetSysLogBattleLevel() const;
    std::string GetLevelName() const;
    int GetLevel() const { return (playerChapter - 1) * 6 + playerBuilding; }
    int GetBattleLevel() const { return (enemyChapter - 1) * 6 + enemyBuildingCur; }
    void RecordLevelEnterTime();

    void SendPlayerDeath(const std::string& dead, const std::string& attacker) { OnPlayerDeath.Raise(dead, attacker); }
    void BossHpUpdateHandle(double damage) { OnBossHpUpdate.Raise(damage); }
    void AttriuteUpgrade() { OnAttriuteUpgrade.Raise(); }
    void BattleSunDrops() { OnBattleSunDrops.Raise(); }
    void BattleMeatUpdate(int food);
    void BattleMeatHherUsed(int food) { OnBattleMeatHeroUse.Raise(food); }

    // The counters that rewards fly to. The screens that show them write them here, by field or by setter.
    using Target = engine::Ref<engine::SceneObject>;
    Target coinText, diamondsText, expObject, dungeonsObject, cardObject, dovelObj, trophyObject, payMoreMedalObject,
        dovelBottleObject, bellObject, questMedalObject, sunDropObject;

    engine::SceneObject* GetCoinObj() const { return coinText.Get(); }
    engine::SceneObject* GetDiamondsObj() const { return diamondsText.Get(); }
    engine::SceneObject* GetDungeonsObject() const { return dungeonsObject.Get(); }
    engine::SceneObject* GetCardObject() const { return cardObject.Get(); }
    engine::SceneObject* GetSunDropObject() const { return sunDropObject.Get(); }
    engine::SceneObject* GetDovelObj() const { return dovelObj.Get(); }
    engine::SceneObject* GetDovelBottleObject() const { return OrDiamonds(dovelBottleObject); }
    engine::SceneObject* GetExpObject() const { return OrDiamonds(expObject); }
    engine::SceneObject* GetTrophyObject() const { return OrDiamonds(trophyObject); }
    engine::SceneObject* GetBellObject() const { return OrDiamonds(bellObject); }
    engine::SceneObject* GetQuestMedalObject() const { return GetExpObject(); }
    engine::SceneObject* GetPayMoreMedalObject() const
    {
        return payMoreMedalObject ? payMoreMedalObject.Get() : GetExpObject();
    }

    void SetCoinObj(engine::SceneObject* target) { coinText = target; }
    void SetDiamondsObj(engine::SceneObject* target) { diamondsText = target; }
    void SetDungeonsObject(engine::SceneObject* target) { dungeonsObject = target; }
    void SetDovelObj(engine::SceneObject* target) { dovelObj = target; }
    void SetCardObject(engine::SceneObject* target) { cardObject = target; }
    void SetSunObject(engine::SceneObject* target) { sunDropObject = target; }
    void SetDovelBottleObject(engine::SceneObject* target) { dovelBottleObject = target; }
    void SetExpObject(engine::SceneObject* target) { expObject = target; }
    void SetTrophyObject(engine::SceneObject* target) { trophyObject = target; }
    void SetBellObject(engine::SceneObject* target) { bellObject = target; }
    void SetQuestMedalObject(engine::SceneObject* target) { questMedalObject = target; }
    void SetPayMoreMedalObject(engine::SceneObject* target) { payMoreMedalObject = target; }

    void UpgradeCivilizationData(); // the next building, and all that begins anew with it
    void CleanData();               // a new player; the caller restarts the game
    void ReStart();

    void OnStep() override;

private:
    // Entries, read and written as their descriptions say. `id` goes on with the key.
    static std::string KeyOf(const char* stem, const std::string& id) { return stem + id; }
    static std::string KeyOf(const char* stem, int id) { return stem + std::to_string(id); }

    template <class T>
    T Load(const SavedEntry<T>& entry) const
    {
        return LoadKey(entry.key, entry.otherwise);
    }
    template <class T>
    T LoadOf(const SavedEntry<T>& entry, int id, T otherwise) const
    {
        return LoadKey(KeyOf(entry.key, id), otherwise);
    }
    template <class T>
    T Read(const SavedEntry<T>& entry, T& field) const
    {
        return field = Load(entry);
    }
    template <class T>
    void Save(const SavedEntry<T>& entry, std::type_identity_t<T> value, bool push)
    {
        SaveKey(entry.key, value, push, true);
    }
    template <class T>
    void Save(const SavedEntry<T>& entry, std::type_identity_t<T> value)
    {
        Save(entry, value, entry.pushed);
    }
    template <class T>
    void SaveOf(const SavedEntry<T>& entry, int id, std::type_identity_t<T> value)
    {
        SaveKey(KeyOf(entry.key, id), value, entry.pushed, true);
    }
    template <class T>
    void SaveUnflushed(const SavedEntry<T>& entry, std::type_identity_t<T> value)
    {
        SaveKey(entry.key, value, entry.pushed, false);
    }
    template <class T>
    void Set(const SavedEntry<T>& entry, T& field, std::type_identity_t<T> value)
    {
        field = value;
        Save(entry, field);
    }
    // What comes out of the cloud does not go back to it.
    template <class T>
    void Restore(const SavedEntry<T>& entry, T& field, std::type_identity_t<T> value)
    {
        field = value;
        Save(entry, field, Local);
    }
    template <class T>
    void Add(const SavedEntry<T>& entry, T& field, std::type_identity_t<T> amount)
    {
        Set(entry, field, field + amount);
    }

    template <class T>
    T Load(const SavedRecord<T>& entry) const
    {
        return LoadOf(entry, "");
    }
    template <class T>
    T LoadOf(const SavedRecord<T>& entry, const auto& id) const
    {
        std::string text = LoadText(KeyOf(entry.key, id));
        if constexpr (std::is_same_v<T, std::string>)
            return text;
        else
            return text.empty() ? T{} : RecordText<T>::Read(text);
    }
    template <class T>
    std::optional<T> Find(const SavedRecord<T>& entry, int id) const
    {
        return LoadText(KeyOf(entry.key, id)).empty() ? std::nullopt : std::optional(LoadOf(entry, id));
    }
    template <class T>
    void SaveOf(const SavedRecord<T>& entry, const auto& id, const std::type_identity_t<T>& value, bool push,
                bool flush = true)
    {
        if constexpr (std::is_same_v<T, std::string>)
            SaveKey(KeyOf(entry.key, id), value, push, flush);
        else
            SaveRecord(KeyOf(entry.key, id), RecordText<T>::Write(value), push, flush);
    }
    template <class T>
    void SaveOf(const SavedRecord<T>& entry, const auto& id, const std::type_identity_t<T>& value)
    {
        SaveOf(entry, id, value, entry.pushed);
    }
    template <class T>
    void Save(const SavedRecord<T>& entry, const std::type_identity_t<T>& value, bool push)
    {
        SaveOf(entry, "", value, push);
    }
    template <class T>
    void Save(const SavedRecord<T>& entry, const std::type_identity_t<T>& value)
    {
        Save(entry, value, entry.pushed);
    }

    static int LoadKey(const std::string& key, int otherwise);
    static bool LoadKey(const std::string& key, bool otherwise);
    static float LoadKey(const std::string& key, float otherwise);
    static int64_t LoadKey(const std::string& key, int64_t otherwise);
    static double LoadKey(const std::string& key, double otherwise);
    static std::string LoadText(const std::string& key);
    template <class T>
    void SaveKey(const std::string& key, T value, bool push, bool flush);
    void SaveRecord(const std::string& key, const std::string& text, bool push, bool flush);
    template <class T>
    void Sync2Firebase(const std::string& key, const T& value);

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

    static constexpr bool Flushed = true;
    bool IsGuideDue(const SavedEntry<int>& flag, bool guided, bool flush = false);
    void AddRushLevel(const Saved::RushEntries& entries, int& level, int& levelCur, int amount);
    void SetRushKeys(const char* name, const Saved::RushEntries& entries, int& keys, int value);
    void CountEnemyBattle(const SavedEntry<int>& entry);
    template <class Visit>
    auto VisitRushRow(const Visit& visit); // the row of the activity level that is being played
    engine::SceneObject* OrDiamonds(const Target& target) const { return target ? target.Get() : GetDiamondsObj(); }

    bool _isinit = false;
};

} // namespace Corvane
