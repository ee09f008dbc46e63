/*
 * Joins the table of runes with the saved levels in s_Runes, on the first request that finds it
 * empty. Without a table it stays empty, and the next request tries again. Which runes are open is
 * worked out from the levels once all are read, and has to be worked out again by whoever changes
 * a level. The badge asks the same runes whether one can grow.
 */
#include "runes/RuneShop.h"

#include "badges/RedPointManager.h"
#include "boosts/CardAttributeExtensions.h"
#include "boosts/Catalogue.h"
#include "datatables/ProgressionTables.h"
#include "engine/base/Log.h"
#include "runes/RuneAttributeManager.h"
#include "runes/RuneUpgradeManager.h"
#include "state/CurrencyManager.h"
#include "state/PlayerRun.h"

#include <algorithm>
#include <cstdlib>
#include <sstream>

namespace Corvane
{
namespace
{

constexpr int Root = 1;

PerPlayer<ByArrival<RuneBO>> s_Runes;
const Badge s_RuneBadge{RedPointId::Cards_Runes, &RuneShop::GetRedPointStatus4Runes, {Income::RedBottles}};

std::vector<int> ReadIds(const std::string& text) // "3,4"
{
    std::vector<int> ids;
    std::istringstream numbers(text);
    for (std::string number; std::getline(numbers, number, ',');)
        ids.push_back(std::atoi(number.c_str()));
    return ids;
}

RuneBO ReadRune(const DRRune& row)
{
    RuneBO rune;
    rune.Id = row.Id;
    rune.IdNext = ReadIds(row.IdNext);
    rune.Name = row.Name;
    rune.Description = row.Description;
    if (const auto attribute = CardAttributeExtensions::GetCardAttributeFromString(row.Type))
        rune.Type = *attribute;
    else
        engine::Log::Warning("Rune {0} raises '{1}', which is no attribute.", row.Id, row.Type);
    // The row must have at least the levels 0 and 1, or the clamp has no valid range. A MaxLevel
    // of 5 with four levels becomes 3, and LevelUpgradeMap then has an entry for each level from 0
    // to 3.
    rune.MaxLevel = std::clamp(row.MaxLevel, 1, row.LevelCount() - 1);
    for (int level = 0; level <= rune.MaxLevel; ++level)
        rune.LevelUpgradeMap.push_back(row.GetLevel(level));

    const int saved = CurrencyManager::Instance().GetRuneLevel(row.Id);
    rune.Level = std::clamp(saved, 0, rune.MaxLevel);
    if (rune.Level != saved) {
        engine::Log::Warning("The save names level {0} of rune {1}. It is {2} now.", saved, row.Id, rune.Level);
        CurrencyManager::Instance().SaveRuneLevel(row.Id, rune.Level);
    }
    return rune;
}

void PlantTree()
{
    const auto* table = CatalogueTable<DRRune>();
    if (!table)
        return;
    for (const DRRune& row : table->Rows())
        s_Runes.Put(row.Id, ReadRune(row));
    RuneShop::RefreshRunesOpenStatus();
    RuneAttributeManager::Calculate();
}

} // namespace

ByArrival<RuneBO>& RuneShop::GetAllRuneBOs()
{
    if (s_Runes.empty())
        PlantTree();
    return s_Runes;
}

RuneBO* RuneShop::GetRuneBO(int id)
{
    return GetAllRuneBOs().Find(id);
}

// In the order of the table, so that a full rune that has just been opened opens others in turn.
void RuneShop::RefreshRunesOpenStatus()
{
    // Starts afresh, so that a reset also closes runes. A level above 0 keeps a rune open by
    // itself, whatever the state of those below.
    for (auto& [id, rune] : s_Runes)
        rune.IsOpen = id == Root || rune.Level > 0;
    for (const auto& [id, rune] : s_Runes)
        if (rune.IsOpen && rune.IsFull())
            for (const int next : rune.IdNext)
                if (RuneBO* opened = s_Runes.Find(next))
                    opened->IsOpen = true;
}

bool RuneShop::GetRedPointStatus4Runes()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    // The tree is looked through last, only when there are bottles enough for a level.
    return store.IsRuneOpen() && store.GetRedBottles() >= RuneUpgradeManager::upgardeRedBottoms &&
           std::ranges::any_of(GetAllRuneBOs(), [](const auto& entry) { return entry.second.CanGrow(); });
}

} // namespace Corvane
