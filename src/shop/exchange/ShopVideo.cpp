/*
 * Pays diamonds for a watched video and counts down the day's remaining turns in CurrencyManager.
 * A press goes through Buy to m_Offer; the payment comes later, when the success event leads to
 * GiveReward. News about loading renews the offer and redraws the button. The shop's badge follows
 * the same count.
 */
#include "shop/exchange/ShopVideo.h"

#include "badges/RedPointManager.h"
#include "core/visual/ColorUtils.h"
#include "daily/DailyRefreshManager.h"
#include "engine/scene/Fields.h"
#include "framework/settings/SettingComponent.h"
#include "rewards/PackRewards.h"
#include "state/CurrencyManager.h"
#include "state/Deeds.h"

#include <fmt/format.h>

namespace Corvane
{

REGISTER_COMPONENT(ShopVideo);

namespace
{

bool CanWatch()
{
    CurrencyManager& store = CurrencyManager::Instance();
    return store.IsShopOpen() && store.GetShopVideoTimes() > 0;
}

const Badge s_ShopVideoBadge{RedPointId::Shop, CanWatch};
// The count can change with the day and without a press, so the badge has to be asked again here.
const auto s_NewDay = DailyRefreshManager::OnDayRefreshed.Subscribe([] { RedPointManager::Refresh(RedPointId::Shop); });

} // namespace

void ShopVideo::Describe(engine::Fields& f)
{
    ShopCommodity::Describe(f);
    f("m_LoadingObj", m_LoadingObj);
    f("m_LoadedObj", m_LoadedObj);
    f("m_TiemsTxt", m_TiemsTxt);
}

void ShopVideo::OnEnabled()
{
    m_Events += AdsManager::ActRewardedAdsLoaded.Subscribe([this](bool) {
        m_Offer.Renew();
        Refresh();
    });
    // The event names its reward; without the comparison a video watched for something else would
    // pay here too.
    m_Events += AdsManager::ActRewardedAdsSuc.Subscribe([this](const std::string& reward) {
        if (reward == AdsManager::NameOf(AdsManager::RewardType::ShopRewarded))
            GiveReward();
    });
    m_Offer.Renew();
    ShopCommodity::OnEnabled();
}

void ShopVideo::Refresh()
{
    constexpr int TimesADay = 3;
    const int left = CurrencyManager::Instance().GetShopVideoTimes();
    const bool isLoaded = AdsManager::Instance().AdLoadedStatus();
    m_LoadingObj->SetActive(!isLoaded);
    m_LoadedObj->SetActive(isLoaded);
    m_TiemsTxt->SetContent(fmt::format("{}/{}", left, TimesADay));
    // Only the count blocks the button. With 2 left and no video loaded it reads 2/3 and its
    // colour state is false, yet a press still reaches m_Offer.
    _buyButton->SetInteractable(left > 0);
    ColorUtils::SetButtonColorState(*_buyButton, left > 0 && isLoaded);
}

void ShopVideo::Buy()
{
    if (CurrencyManager::Instance().GetShopVideoTimes() > 0)
        m_Offer.Take();
}

void ShopVideo::GiveReward()
{
    CurrencyManager& store = CurrencyManager::Instance();
    {
        // The hold spans the diamonds and the count, since one stored without the other would give
        // away or cost a turn.
        const framework::HoldSaves together;
        store.AddDiamonds(Amount(), false);
        store.SaveShopVideoTimes(std::max(store.GetShopVideoTimes() - 1, 0));
        Deeds::Tell(Deed::ShopFilmSeen);
    }
    PackRewards::Fly(_buyButton->Object(), Amount(), FlyType::DiamondsUi);
    Refresh();
}

} // namespace Corvane
