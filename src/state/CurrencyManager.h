#pragma once

#include "datatables/BattleTables.h"
#include "datatables/EventTables.h"
#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "state/PlayerCollections.h"

#include <algorithm>
#include <string>

namespace Corvane
{

namespace SysLogEnum
{
enum class ActionObject;
}

enum class Income
{
    Coins,
    Diamonds,
    BlueBottles,
    RedBottles,
    KingExp,
    ZombieKeys,
    RomeKeys,
    BossKeys,
};

// Everything that a player has earned. It is made on first use and lives as long as the process, restarts of the
// framework included: it keeps no row, screen or subscription of a run.
//
// Each change is saved at once, and announced. Amounts may be negative, which spends them; whoever spends has checked
// before that there is enough.
//
// It is one object in several classes, each of which knows only those below it: what it holds (PlayerState), how that
// is saved (SavedState), what it remembers (PlayerHistory), what is open (PlayerGates), what is collected
// (PlayerCollections), and here the wallet and the way through the game. Each concern has a source file.
class CurrencyManager : public engine::Component, public PlayerCollections
{
public:
    static CurrencyManager& Instance();

    // Loads the saved state, once; the launch of each run asks for it. With force again, after the entries were changed
    // behind its back.
    void Init(bool force);

    // --- announcements ----------------------------------------------------------------------------------------------

    template <class... Args>
    using Event = engine::Event<Args...>;

    // What was earned, how much, and whether the player is to see it at once: for badges and quests. Spending is not told.
    static inline Event<Income, double, bool> OnEarned;
    static inline Event<> OnBattleEntered;

    static inline Event<int> OnExpUpgrade;
    static inline Event<double> OnBattleCoinUpgrade, OnCoinUpgrade;
    static inline Event<int> OnDiamondUpgrade, OnBottleUpgrade, OnYellowBottleUpgrade, OnRedBottleUpgrade;
    static inline Event<> OnKeysUpgrade, OnKeysRomeUpgrade, OnKeysBossUpgrade;
    static inline Event<> OnBellUpgrade, OnDovelBottle, OnGoldenCupNumUpdate, OnBattleCoinMultiply;
    static inline Event<> OnBellNumUpdate; // nothing raises it yet
    static inline Event<> OnAttriuteUpgrade, OnUpgradeCivilization;
    static inline Event<> OnKingLevelAward, OnFirebaseUserIdSet, OnLoginRewardClaimed;
    static inline Event<int> OnKingLevelUp;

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

    // --- both sides (Progress) --------------------------------------------------------------------------------------

    // Has just lost, and could have had the next building for nothing.
    bool IsLevelLow() const
    {
        return upgradeGuide && IsEvolutionOpen() && playerChapter == 1 && playerBuilding < enemyBuilding;
    }
    // The enemy's home at the viewed stage is a better one, and he can evolve his own.
    bool IsHomeBehind() const
    {
        return IsEvolutionOpen() && enemyChapter == playerChapter && playerBuilding < enemyBuildingCur;
    }

    int GetPlayerChapter() const { return playerChapter; }
    int GetPlayerBuild() const { return playerBuilding; }
    int GetEnemyChapter() const { return enemyChapter; }
    int GetEnemyBuild() const { return enemyBuilding; }
    int GetEnemyBuildCur() const { return enemyBuildingCur; }
    int GetLastPassed() const { return lastPassed; }
    bool IsLastPassed() const { return lastPassed == 1; }

    static constexpr int PlayersSide = 40000, EnemysSide = 500000; // of the rows in table Building
    int GetPlayerBuildingDRID() const { return PlayersSide + playerChapter * 100 + playerBuilding; }
    int GetEnemyBuildingDRID() const { return EnemysSide + enemyChapter * 100 + enemyBuildingCur; }
    const DRBuilding* GetPlayerBuildingDR() const;
    const DRBuilding* GetEnemyBuildingDR() const;
    bool HasNextChapter() const; // to live in
    double GetEnemyDiff() const; // 1 when the stage has no row

    bool GetPlayerEnabled(int index) const; // whether the unit of slot 1, 2 or 3 can be sent
    bool HasAllSoldiers() const { return player2Enabled && player3Enabled; }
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

    // A save or a copy may stand where no home is: a journey once led there, or a later game has written it. Both sides
    // go back to the last place that exists. Needs the tables; each start asks for it.
    void ReturnToLastHome();

    void UpdateEnemyBuild(); // the enemy follows into the player's chapter
    void ResetEnemyBuilding();
    void ResetPlayerBuilding() { RestorePlayerBuild(1); }

    void RestorePlayerChapter(int value) { Set(Saved::PlayerChapter, playerChapter, value); }
    void RestorePlayerBuild(int value) { Set(Saved::PlayerBuilding, playerBuilding, value); }
    void RestoreEnemyChapter(int value) { Set(Saved::EnemyChapter, enemyChapter, value); }
    void RestoreEnemyBuild(int value) { Set(Saved::EnemyBuilding, enemyBuilding, value); }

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

    // --- rush modes (Rush) ------------------------------------------------------------------------------------------

    int GetRushLevelCur(RushKind kind) { return GetRush(kind).levelCur = std::max(GetRush(kind).levelCur, 1); }
    void AddRushLevel(RushKind kind, int amount); // a win, which leads on from the furthest level only
    void AddRushLevelCur(RushKind kind, int amount) { RestoreRushLevelCur(kind, GetRush(kind).levelCur + amount); }
    void AddRushKeys(RushKind kind, int amount);
    void AddRushVideo(RushKind kind, int amount) { RestoreRushVideo(kind, GetRush(kind).video + amount); }
    void RestoreRushLevel(RushKind kind, int value);
    void RestoreRushLevelCur(RushKind kind, int value);
    void RestoreRushKeys(RushKind kind, int value);
    void RestoreRushVideo(RushKind kind, int value);

    // Keys are also given by the names of their dungeons.
    int GetZombieRushKeys() const { return GetRush(RushKind::Zombie).keys; }
    int GetRomeRushKeys() const { return GetRush(RushKind::Rome).keys; }
    int GetBossRushKeys() const { return GetRush(RushKind::Boss).keys; }
    void AddZombieRushKeys(int amount) { AddRushKeys(RushKind::Zombie, amount); }
    void AddRomeRushKeys(int amount) { AddRushKeys(RushKind::Rome, amount); }
    void AddBossRushKeys(int amount) { AddRushKeys(RushKind::Boss, amount); }
    void RestoreZombieRushKeys(int value) { RestoreRushKeys(RushKind::Zombie, value); }
    void RestoreRomeRushKeys(int value) { RestoreRushKeys(RushKind::Rome, value); }
    void RestoreBossRushKeys(int value) { RestoreRushKeys(RushKind::Boss, value); }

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
    void RestoreFoodVideoTimes(int num) { Set(Saved::FoodVideoTimes, foodVideoTimes, num); }

    bool IsBattleFoodFirstFreeAvailable() const { return Load(Saved::BattleFoodFirstFreeClaimed) == 0; }
    void ClaimBattleFoodFirstFree(bool grantFood);
    bool ShouldShowBattleFoodFirstFreeGuide()
    {
        return IsBattleFoodFirstFreeAvailable() && IsBattleFoodFirstFreeGuide();
    }
    int GetBattleFoodRewardAmount(bool isFirstFree) const;

    static constexpr float LowSpeed = 0.85f, NormalSpeed = 1, FastSpeed = 1.15f;
    float GetGameSpeed() const { return gameSpeed; }
    void SetGameSpeed(float speed) { Set(Saved::GameSpeed, gameSpeed, speed); }

    // --- services for battles (Battle) ------------------------------------------------------------------------------

    const DRPlayer* GetPlayer(int rowId) const;
    const DREnemy* GetEnemy(int rowId) const;
    const DREnemyBoss* GetEnemyBoss(int rowId) const;
    const DRPlayer* GetSoldier(int slot) const; // of his home, 1 to 3
    const DRPlayer* GetPlayerIndex(int slot);   // of the level that is or was fought
    const DREnemy* GetEnemyIndex(int slot) const;
    double GetSkillDamageByAtk();
    double GetSkillHealthByHp();
    std::string GetCurPlayerNameByIndex(int index) const;
    std::string GetEnemyName(int rowId) const;

    int GetGFPlayerCount(const std::string& entityGroup) const;

    // The constants of the table GameConf, in place of those that the store begins with.
    void LoadGameConfTest();

    SysLogEnum::ActionObject GetSysLogBattleName() const;
    int64_t GetSysLogBattleLevel() const;
    std::string GetLevelName() const;
    int GetLevel() const { return (playerChapter - 1) * BuildingsInChapter + playerBuilding; }
    int GetBattleLevel() const { return (enemyChapter - 1) * BuildingsInChapter + enemyBuildingCur; }

    void AttriuteUpgrade() { OnAttriuteUpgrade.Raise(); }

    void UpgradeCivilizationData(); // the next building, and all that begins anew with it
    void CleanData();               // a new player; the caller restarts the game
    void ReStart();
    void ForgetPlayer(); // the saves are another one's: he is read with the next Init

private:
    template <class Visit>
    auto VisitRushRow(const Visit& visit); // the row of the activity level that is being played

    bool _isinit = false;
};

inline CurrencyManager& Store()
{
    return CurrencyManager::Instance();
}

} // namespace Corvane
