/*
 * Shows on an offer how many medals it brings and opens the medal screen. Show and OpenPayMore ask
 * the same IsPayMoreOpen, so the badge and its tap depend on one condition.
 */
#include "shop/medals/PayMoreTips.h"

#include "badges/RedPointManager.h"
#include "core/screens/UIExtension.h"
#include "engine/scene/Fields.h"
#include "shop/medals/PayMoreManager.h"

namespace Corvane
{

REGISTER_COMPONENT(PayMoreTips);

void PayMoreTips::Describe(engine::Fields& f)
{
    f("medalNum", medalNum);
    f("OpenPayMore", &PayMoreTips::OpenPayMore);
}

void PayMoreTips::Show(Shop offer, bool visible)
{
    Object().SetActive(visible && PayMoreManager::IsPayMoreOpen());
    // An offer without a row shows 0.
    medalNum->SetContent(std::to_string(PayMoreManager::GetMedalNumByShopId(offer)));
}

void PayMoreTips::OpenPayMore()
{
    if (!PayMoreManager::IsPayMoreOpen())
        return;
    UIExtension::OpenUIForm(UIFormId::PayMoreForm);
    RedPointManager::SetRedPointVisible(RedPointId::PayMore, false);
}

} // namespace Corvane
