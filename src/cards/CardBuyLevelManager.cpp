/*
 * Looks up the odds of a draw level, where 0 stands for the level that the player's paid draws
 * have reached.
 */
#include "cards/CardBuyLevelManager.h"

#include "core/GameEntry.h"
#include "datatables/ProgressionTables.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

int CardBuyLevelManager::GetTotalBuyCount()
{
    return CurrencyManager::Instance().GetCardTotalBuyCount();
}

CardBuyLevel CardBuyLevelManager::GetCardBuyLevel(int level)
{
    if (level == 0)
        level = GetBuyLevel();
    const auto* row = GameEntry::DataTable->GetDataRow<DRCardBuyLevel>(level);
    // Without a row the level is kept and the odds stay at their defaults.
    return row ? CardBuyLevel{level, row->Gray, row->Blue, row->Purple, row->Orange} : CardBuyLevel{level};
}

} // namespace Corvane
