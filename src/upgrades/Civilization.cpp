/*
 * Answers questions about the player's way through the buildings, straight from CurrencyManager,
 * CivilizationManager and the building table. It keeps no state of its own, so an answer holds
 * only until the store changes. IsNextFree is the base of both NeedsCoins and IsHandDue.
 */
#include "upgrades/Civilization.h"

#include "core/GameEntry.h"
#include "core/NumberUtility.h"
#include "core/utils/AssetUtility.h"
#include "datatables/BattleTables.h"
#include "engine/ui/Text.h"
#include "state/CivilizationManager.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

const DRBuilding* Civilization::Find(int chapter, int building)
{
    // The row key packs side, chapter and building: chapter 2, building 3 is found under
    // PlayersSide + 203.
    return GameEntry::DataTable->GetDataTable<DRBuilding>()->Find(CurrencyManager::PlayersSide + chapter * 100 +
                                                                  building);
}

bool Civilization::IsLastHome()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    return store.GetPlayerBuild() == LastBuilding && !store.HasNextChapter();
}

bool Civilization::NeedsCoins()
{
    CurrencyManager& store = CurrencyManager::Instance();
    // A home that is free already gives no reason to save, so the other three conditions decide
    // then.
    return (!IsLastHome() && !IsNextFree()) || !store.HasAllSoldiers() ||
           !CivilizationManager::GetFoodProduce(store.GetFoodAmount()).IsMax ||
           !CivilizationManager::GetBuildingPrice(store.GetPlayerBuild(), store.GetHealthAmount()).IsMax;
}

bool Civilization::IsNextFree()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    return store.GetPlayerBuild() < store.GetEnemyBuild();
}

bool Civilization::IsHandDue()
{
    CurrencyManager& store = CurrencyManager::Instance();
    if (IsNextFree())
        return !store.IsEvolutionGuide() && !store.upgradeGuide;
    // Without a free home the hand can only point out of the chapter's last building, and only if
    // another chapter follows.
    if (!store.IsLastPassed() || store.GetPlayerBuild() != LastBuilding || !store.HasNextChapter())
        return false;
    const DRBuilding* home = store.GetPlayerBuildingDR();
    return home && store.GetCoins() >= home->OpenCost;
}

std::string Civilization::TextKey(const std::string& what, const DRBuilding& building)
{
    // Takes the side off again: with a BuildId of PlayersSide + 203, "CivName" becomes
    // "CivName203".
    return what + std::to_string(building.BuildId - CurrencyManager::PlayersSide);
}

std::string Civilization::PictureAsset(const DRBuilding& building)
{
    return AssetUtility::GetCivilizationAsset("Civilization_" + building.CivilizationIcon);
}

void Civilization::ShowTimeline(engine::Text& chapter, engine::Text& difficulty)
{
    CurrencyManager& store = CurrencyManager::Instance();
    chapter.Fill(std::to_string(store.GetPlayerChapter()));
    const double factor = store.GetEnemyDiff();
    // A factor of exactly 1 empties the text, which clears what an earlier call wrote.
    difficulty.SetContent(factor == 1 ? ""
                                      : GameEntry::Localization->GetString("Difficulty") + " x" +
                                            NumberUtility::SimplifyAndRoundNumber(factor));
}

} // namespace Corvane
