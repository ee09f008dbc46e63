#include "events/rush/RushBattle.h"

#include "battle/GameManager.h"
#include "core/UISoundManager.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

void RushBattle::Enter() const
{
    CurrencyManager& store = CurrencyManager::Instance();
    store.HideSetting(true);
    GameManager::Instance()->SetCurLevelType(levelType);
    store.defeatCur = 0;
    store.activityMapId = mapId;
    store.activitBuildId = buildId;
    store.LaodActivityMap();
    GameManager::Instance()->LevelStart();
    UISoundManager::PlayButtonClickSound();
    store.CurEnterPos = entry;
}

} // namespace Corvane
