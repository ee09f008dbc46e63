// When coins buy something on the upgrades tab.

#include "badges/RedPointManager.h"
#include "core/GameEntry.h"
#include "state/CivilizationManager.h"
#include "state/CurrencyManager.h"

namespace Corvane
{
namespace
{

// The camp can move on to its next building.
bool EvolutionEvolution()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    const bool isLastHome = store.GetPlayerBuild() == CurrencyManager::BuildingsInChapter && !store.HasNextChapter();
    if (!store.IsEvolutionOpen() || isLastHome)
        return false;
    if (store.GetPlayerBuild() < store.GetEnemyBuild() || (store.GetEnemyBuild() == 6 && store.IsLastPassed()))
        return true;
    const auto* camp = GameEntry::DataTable->GetDataRow<DRBuilding>(store.GetPlayerBuildingDRID());
    return camp && camp->OpenCost != 0 && store.GetCoins() >= camp->OpenCost;
}

// The base can have more health or food.
bool EvolutionUpgrade()
{
    CurrencyManager& store = CurrencyManager::Instance();
    if (!store.IsUpgradleOpen())
        return false;
    const auto health = CivilizationManager::GetBuildingPrice(store.GetPlayerBuild(), store.GetHealthAmount());
    const auto food = CivilizationManager::GetFoodProduce(store.GetFoodAmount());
    return (!health.IsMax && store.GetCoins() >= health.BuildingBloodPrice) ||
           (!food.IsMax && store.GetCoins() >= food.FoodPrice);
}

const Badge s_Evolution{RedPointId::Evolution_Evolution, EvolutionEvolution, {Income::Coins}};
const Badge s_Upgrades{RedPointId::Evolution_Upgrades, EvolutionUpgrade, {Income::Coins}};

} // namespace
} // namespace Corvane
