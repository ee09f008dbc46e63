/*
 * Decides, each time the tab is enabled, which offers it shows, and fits the scroll list to what
 * remains; its texts are localised once, on creation.
 */
#include "shop/exchange/ShopPanel.h"

#include "core/LocalStringUtils.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Layout.h"
#include "films/AdsManager.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(ShopPanel);

void ShopPanel::Describe(engine::Fields& f)
{
    f("heroBuyObject", heroBuyObject);
    f("tripleCoinsObject", tripleCoinsObject);
    f("Film", m_Film);
    f("List", m_List);
}

void ShopPanel::OnCreated()
{
    LocalStringUtils::UpdateLocalization(Object());
}

void ShopPanel::OnEnabled()
{
    heroBuyObject->SetActive(CurrencyManager::Instance().IsHeroOpen());
    tripleCoinsObject->SetActive(CurrencyManager::Instance().IsBuyCoinOpen());
    m_Film->SetActive(AdsManager::IsAvailable());
    // Measured last, since the three switches above decide which entries take up room.
    m_List->SetContentHeight(m_List->Object().Find("Content")->Get<engine::Layout>()->ContentLength());
}

} // namespace Corvane
