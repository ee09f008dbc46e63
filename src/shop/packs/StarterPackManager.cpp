#include "shop/packs/StarterPackManager.h"

#include "state/CurrencyManager.h"

namespace Corvane
{

std::string StarterPackManager::GetStarterPackActivateStatus()
{
    return CurrencyManager::Instance().GetStarterPackBuyInfo();
}

void StarterPackManager::SaveStarterPackActivate()
{
    CurrencyManager::Instance().SaveStarterPackBuyInfo();
}

} // namespace Corvane
