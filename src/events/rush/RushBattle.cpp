/*
 * Starts a side battle: it clears the kill count, sets the field, loads it, starts the level and
 * notes where the player returns to.
 */
#include "events/rush/RushBattle.h"

#include "battle/GameManager.h"
#include "core/UISoundManager.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

void RushBattle::Enter() const
{
    CurrencyManager& store = CurrencyManager::Instance();
    BattleState::HideSetting(true);
    GameManager::Instance()->SetCurLevelType(levelType);
    // Must be zero before the kill counter opens over the battle, or kills left from the last one
    // would count.
    BattleState::defeatCur = 0;
    BattleState::activityMapId = mapId;
    BattleState::activitBuildId = buildId;
    BattleState::LaodActivityMap();
    GameManager::Instance()->LevelStart();
    UISoundManager::PlayButtonClickSound();
    // RushEntry compares this with its own mode when it is enabled again, and opens that mode's
    // screen.
    store.CurEnterPos = entry;
}

} // namespace Corvane
