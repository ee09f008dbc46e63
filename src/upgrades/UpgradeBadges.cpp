// When coins buy something on the upgrades tab.

#include "badges/RedPointManager.h"
#include "datatables/BattleTables.h"
#include "state/CivilizationManager.h"
#include "state/CurrencyManager.h"
#include "upgrades/Civilization.h"

namespace Corvane
{
namespace
{

// The camp can move on to its next building.
bool EvolutionEvolution()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    if (!store.IsEvolutionOpen() || Civilization::IsLastHome())
        return false;
    if (Civilization::IsNextFree() || (store.GetEnemyBuild() == Civilization::LastBuilding && store.IsLastPassed()))
        return true;
    const DRBuilding* home = store.GetPlayerBuildingDR();
    return home && home->OpenCost != 0 && store.GetCoins() >= home->OpenCost;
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
