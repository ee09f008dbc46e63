#pragma once

#include "battle/LevelType.h"
#include "core/reports/SysLogEnum.h"
#include "core/utils/Singleton.h"
#include "engine/base/Event.h"

#include <cstdint>
#include <string>

namespace Corvane
{

// The life of a battle: its start, its end as won, lost or left, and the way back to the main screen. A battle is not a
// scene of its own; this is one object of the main scene.
class GameManager : public Singleton<GameManager>
{
public:
    static inline engine::Event<> OnReturnMain;    // the field is cleared
    static inline engine::Event<> OnLoadingEnd;    // the loading screen has opened on the main screen
    static inline engine::Event<> OnLevelStart;    // before anything else of the battle
    static inline engine::Event<> OnLevelComplete; // nothing raises it
    static inline engine::Event<> OnLevelFail;     // lost or left
    static inline engine::Event<> OnBattleFail;    // raised by SetBattleType only, not by a fallen base
    static inline engine::Event<> OnBattleWin;
    static inline engine::Event<> OnShopWin, OnDungeonsOpen, OnCardOpen, OnMissionOpen, OnUpgradeOpen;

    // Whoever leads into a level writes its kind first. The two bases write the battle state directly when they fall.
    LevelType CurLevelType = LevelType::None;
    BattleType CurBattleType = BattleType::None;
    void SetCurLevelType(LevelType type) { CurLevelType = type; }

    // Battle earnings are flying into the wallet.
    bool IsFlyWait = false;

    bool IsMainLevel() const { return CurLevelType == LevelType::MainLevel; }
    bool IsZombieLevel() const { return CurLevelType == LevelType::ZombieLevel; }
    bool IsRomeLevel() const { return CurLevelType == LevelType::RomeLevel; }
    bool IsBossLevel() const { return CurLevelType == LevelType::BossLevel; }
    bool IsHolidayActivityLevel() const { return CurLevelType == LevelType::ChristmasLevel; }
    bool IsActivityLevel() const
    {
        return IsZombieLevel() || IsRomeLevel() || IsBossLevel() || IsHolidayActivityLevel();
    }
    bool IsDropCoinLevel() const { return !IsActivityLevel(); }
    bool IsDropDiamondLevel() const { return IsZombieLevel(); }
    bool IsDropredBottleLevel() const { return IsRomeLevel(); }
    bool IsDropredBellLevel() const { return IsHolidayActivityLevel(); }
    bool IsVideoLevel() const { return !IsZombieLevel() && !IsRomeLevel() && !IsBossLevel(); }

    // Without a manager there is no battle.
    static bool IsBattleEnd();

    // The battle has its result, or is being left: nothing that happens now may give it another one.
    bool IsBattleDecided() const;

    void LevelStart();
    void LevelStartNow();
    void SetBattleType(BattleType type);
    void LevelComplete();
    void LevelFail(int waitTime, bool isExit);
    void SkipTimeline();
    void OpenMapTab(int openType); // 1 dungeons, 2 upgrades, 3 mission, 4 cards, 5 shop
    void UpgradeCivilization();
    void UpgradeCivilizationMax();
    void OnLoadingEndvent() { OnLoadingEnd.Raise(); }

private:
    void ShowLoadingAndHideOtherUI();
    void CloseBattleUIForms();
    void ReturnMainScene();
    void ClearBattlefield();
    void LogBattle(int levelState, bool won, bool isExit);

    // The level that was entered: when it is won, the next one stands in its place.
    struct Entered
    {
        std::string Name;
        SysLogEnum::ActionObject Kind = SysLogEnum::ActionObject::BattleMain;
        int64_t Level = 0;
    };
    Entered m_Entered;

    bool m_Returning = false;
};

} // namespace Corvane
