/*
 * Subscribes the guide's battle counter, still an empty function, to the battle-entered event.
 */
#include "daily/tasks/DailyGuideManager.h"

#include "state/CurrencyManager.h"

namespace Corvane
{
namespace
{

const auto s_BattleEntered = CurrencyManager::OnBattleEntered.Subscribe(DailyGuideManager::SetBattleCountToday);

} // namespace
} // namespace Corvane
