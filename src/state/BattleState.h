#pragma once

#include "engine/base/Event.h"
#include "state/LevelType.h"

namespace Corvane
{

// What everybody may know of the battle that goes on: its level, how it stands, and its great moments. GameManager
// leads it from one to the next.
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

protected:
    static inline bool s_Returning = false;

private:
    static bool HasResult()
    {
        return CurBattleType == BattleType::BattleWin || CurBattleType == BattleType::BattleFail;
    }
};

} // namespace Corvane
