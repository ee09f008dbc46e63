#pragma once

#include "engine/base/Event.h"
#include "state/LevelType.h"

#include <string>

namespace Corvane
{

// What everybody may know of the battle that goes on: its level, how it stands, and its great moments. GameManager
// leads it from one to the next. Nothing of this is saved.
class BattleState
{
public:
    static inline engine::Event<> OnLevelStart; // before anything else of the battle
    static inline engine::Event<> OnBattleWin;  // these two by SetBattleType only, not by a fallen base
    static inline engine::Event<> OnBattleFail;
    static inline engine::Event<> OnAllDefeated; // where kills decide
    static inline engine::Event<> OnNothingWon;  // the player's base has fallen, and there is nothing to settle
    static inline engine::Event<> OnLevelFail;   // lost or left
    static inline engine::Event<> OnReturnMain;  // the field is cleared

    // Whoever leads into a level writes its kind first. The two bases write the battle state directly when they fall.
    static inline LevelType CurLevelType = LevelType::None;
    static inline BattleType CurBattleType = BattleType::None;

    // From its start until the player is back on the map, whatever became of it.
    static bool IsAway() { return s_IsAway; }

    static bool IsMainLevel() { return CurLevelType == LevelType::MainLevel; }
    static bool IsZombieLevel() { return CurLevelType == LevelType::ZombieLevel; }
    static bool IsRomeLevel() { return CurLevelType == LevelType::RomeLevel; }
    static bool IsBossLevel() { return CurLevelType == LevelType::BossLevel; }
    static bool IsHolidayActivityLevel() { return CurLevelType == LevelType::ChristmasLevel; }
    static bool IsActivityLevel()
    {
        return IsZombieLevel() || IsRomeLevel() || IsBossLevel() || IsHolidayActivityLevel();
    }

    static bool IsBattleEnd() { return CurBattleType == BattleType::None || HasResult(); }

    // The battle has its result, or is being left: nothing that happens now may give it another one.
    static bool IsBattleDecided() { return s_Returning || HasResult(); }

    // --- its level --------------------------------------------------------------------------------------------------

    static inline double difficulty = 1;                     // of its enemies
    static inline int activitBuildId = 0, activityMapId = 0; // the place of a rush level
    static inline int award = 0;                             // what it gives
    static inline bool canDropBells = false;                 // of the winter feast
    static inline double LevelInTime = 0;                    // since when it is fought, in local time
    static void RecordLevelEnterTime();

    static inline float spatterHurt = 0.9f; // what those beside the target take of a hit
    static inline int unlimitedSkills = 0;  // 1: a battle skill can be cast again and again

    // --- kills ------------------------------------------------------------------------------------------------------

    static inline engine::Event<> OnActivityCountDefeat;
    static inline int enemyNum = 0, enemyCurKillNum = 0;
    static inline int defeatCur = 0, defeatNeed = 0; // in levels that are won by kills

    static void SetDefeatCur(int num) { defeatCur = num; }
    static void AddDefeatCur(int num);
    static void SetDefeatNeed(int num);
    static void ClearEnemyCurKillNum() { enemyNum = enemyCurKillNum = 0; }
    static float GetBattleKillPer();

    static inline engine::Event<const std::string&, const std::string&> OnPlayerDeath; // who died, and by whom
    static void SendPlayerDeath(const std::string& dead, const std::string& attacker)
    {
        OnPlayerDeath.Raise(dead, attacker);
    }

    static inline engine::Event<double> OnBossHpUpdate;
    static void BossHpUpdateHandle(double damage) { OnBossHpUpdate.Raise(damage); }

    // --- food, which its bar holds ----------------------------------------------------------------------------------

    static inline engine::Event<int> OnFoodUpgrade; // so much more is wanted there
    static inline engine::Event<int> OnBattleMeatUpdate, OnBattleMeatHeroUse;
    static inline engine::Event<> OnBattleSunDrops;
    static inline int meatCount = 0;

    static void AddFood(int num) { OnFoodUpgrade.Raise(num); }
    static void BattleMeatUpdate(int food);
    static void BattleMeatHherUsed(int food) { OnBattleMeatHeroUse.Raise(food); }
    static void BattleSunDrops() { OnBattleSunDrops.Raise(); }

    // --- between the main screen and the battlefield ----------------------------------------------------------------

    static inline engine::Event<int> OnRLBtnClick; // −1 or +1: the stage to the left or right is wanted
    static inline engine::Event<> OnSwitchSuccess; // it stands there
    static inline engine::Event<> OnRLMapLoaded, OnLaodActivityMap, OnHideActivityMap, OnCloseLoading;
    static inline engine::Event<const std::string&> OnChangeMainTitle;
    static inline engine::Event<bool> OnHideSetting;

    static void RLBtnClick(int direction) { OnRLBtnClick.Raise(direction); }
    static void LaodActivityMap() { OnLaodActivityMap.Raise(); }
    static void HideActivityMap() { OnHideActivityMap.Raise(); }
    static void CloseLoading() { OnCloseLoading.Raise(); }
    static void ChangeMainTitle(const std::string& title) { OnChangeMainTitle.Raise(title); }
    static void HideSetting(bool hide);

protected:
    static inline bool s_Returning = false, s_IsAway = false;

private:
    static bool HasResult()
    {
        return CurBattleType == BattleType::BattleWin || CurBattleType == BattleType::BattleFail;
    }
};

} // namespace Corvane
