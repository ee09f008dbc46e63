/*
 * Answers what a number of bought upgrades gives and what the next one costs. Both queries hand
 * FindStep a filter that picks the rows of their ladder, and copy the row it finds into a small
 * struct. No state is kept, so each call scans the table again.
 */
#include "state/CivilizationManager.h"

#include "core/GameEntry.h"
#include "datatables/ProgressionTables.h"

#include <span>

namespace Corvane
{
namespace
{

template <class Row>
struct Step
{
    const Row* row = nullptr;
    bool isLast = true;
};

// The highest step of a ladder that a count reaches, and whether it is the last one.
template <class Row, class Belongs>
Step<Row> FindStep(int count, const Belongs& belongs)
{
    Step<Row> step;
    const auto* table = GameEntry::DataTable->GetDataTable<Row>();
    for (const Row& row : table ? std::span(table->Rows()) : std::span<const Row>()) {
        if (!belongs(row))
            continue;
        // Rows may come in any order. With steps at 0, 1 and 2, a count of 1 keeps row 1 and row 2
        // clears isLast; a count of 5 keeps row 2 with isLast still true.
        if (row.BuyCount > count)
            step.isLast = false;
        else if (!step.row || row.BuyCount >= step.row->BuyCount)
            step.row = &row;
    }
    return step;
}

} // namespace

FoodProduce CivilizationManager::GetFoodProduce(int boughtUpgrades)
{
    const auto [row, isLast] = FindStep<DRFoodProduce>(boughtUpgrades, [](const DRFoodProduce&) { return true; });
    // A missing table or a count below the first step gives zeros with IsMax false.
    return row ? FoodProduce{row->FoodSpeed, row->FoodPrice, isLast} : FoodProduce();
}

BuildingPrice CivilizationManager::GetBuildingPrice(int civilizationLevel, int boughtUpgrades)
{
    const auto [row, isLast] =
        FindStep<DRBuildingPrice>(boughtUpgrades, [civilizationLevel](const DRBuildingPrice& candidate) {
            return candidate.CivilizationLevel == civilizationLevel;
        });
    return row ? BuildingPrice{row->BuildBlood, row->BuildBloodPrice, isLast} : BuildingPrice();
}

} // namespace Corvane
