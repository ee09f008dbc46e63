#pragma once

#include "core/reports/SysLogEnum.h"
#include "core/utils/Singleton.h"
#include "state/BattleState.h"

#include <cstdint>
#include <string>

namespace Corvane
{

// The life of a battle: its start, its end as won, lost or left, and the way back to the main screen. A battle is not a
// scene of its own; this is one object of the main scene.
class GameManager : public Singleton<GameManager>, public BattleState
{
public:
    static inline engine::Event<> OnLoadingEnd;    // the loading screen has opened on the main screen
    static inline engine::Event<> OnLevelComplete; // nothing raises it

    void SetCurLevelType(LevelType type) { CurLevelType = type; }

    // Battle earnings are flying into the wallet.
    bool IsFlyWait = false;

    bool IsDropCoinLevel() const { return !IsActivityLevel(); }
    bool IsDropDiamondLevel() const { return IsZombieLevel(); }
    bool IsDropredBottleLevel() const { return IsRomeLevel(); }
    bool IsDropredBellLevel() const { return IsHolidayActivityLevel(); }
    bool IsVideoLevel() const { return !IsZombieLevel() && !IsRomeLevel() && !IsBossLevel(); }

    void LevelStart();
    void LevelStartNow();
    void SetBattleType(BattleType type);
    void LevelComplete();
    void LevelFail(int waitTime, bool isExit);
    void SkipTimeline();
    void UpgradeCivilization();
    void UpgradeCivilizationMax();
    void OnLoadingEndvent() { OnLoadingEnd.Raise(); }

    void OnAwake() override;
    void OnDestroyed() override;
    void OnStep() override;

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
};

} // namespace Corvane
