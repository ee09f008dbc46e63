#include "shop/exchange/ShopPanel.h"

#include "core/LocalStringUtils.h"
#include "engine/scene/Fields.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(ShopPanel);

void ShopPanel::Describe(engine::Fields& f)
{
    f("heroBuyObject", heroBuyObject);
}

void ShopPanel::OnCreated()
{
    LocalStringUtils::UpdateLocalization(Object());
}

void ShopPanel::OnEnabled()
{
    heroBuyObject->SetActive(CurrencyManager::Instance().IsHeroOpen());
}

} // namespace Corvane
