/*
 * Hands out a holiday pack a single time and shows whether it has been taken. The saved flag
 * s_IsTaken decides: the form reads it when it starts, and Take checks it, sets it, credits the
 * rows below itemList and then switches the view. A row carries a reward's name and an amount, and
 * the Rewards table turns that name into a way to credit it and an icon to fly.
 */
#include "events/holiday/CampaignForm.h"

#include "engine/scene/Fields.h"
#include "framework/settings/SettingComponent.h"
#include "heroes/equipment/HeroEquipmentManager.h"
#include "rewards/PackRewards.h"
#include "shop/medals/PayMoreManager.h"
#include "state/CurrencyManager.h"
#include "state/SavedValue.h"

#include <algorithm>

namespace Corvane
{

REGISTER_COMPONENT(CampaignForm);
REGISTER_COMPONENT(CampaignItem);

namespace
{

SavedValue<bool> s_IsTaken{"buyCampaignMerryKey"};

struct Reward
{
    std::string_view name;
    void (*credit)(int amount);
    FlyType icon;
};

constexpr Reward Rewards[] = {
    {"equip515", [](int amount) { HeroEquipmentManager::HandleNewHeroEquipment(515, amount); }, FlyType::HeroEquip515},
    {"diamond", [](int amount) { Store().AddDiamonds(amount, true); }, FlyType::DiamondsUi},
    {"kingExp", [](int amount) { Store().AddExp(amount, true); }, FlyType::ExpUi},
    {"yellowBottle", [](int amount) { Store().AddYellowBottles(amount, true); }, FlyType::YellowBottleUi},
};

} // namespace

void CampaignForm::Describe(engine::Fields& f)
{
    f("buyButton", buyButton);
    f("buyObject", buyObject);
    f("itemList", itemList);
    f("Take", &CampaignForm::Take);
}

void CampaignForm::OnStarted()
{
    SetBuyStatus();
}

void CampaignForm::SetBuyStatus()
{
    const bool isTaken = s_IsTaken;
    buyButton->Object().SetActive(!isTaken);
    buyObject->SetActive(isTaken);
}

void CampaignForm::Take()
{
    if (s_IsTaken)
        return;
    const framework::HoldSaves together;
    // Set before the rewards are credited, so a second Take finds the pack gone.
    s_IsTaken = true;
    GetPayItems();
    PayMoreManager::CountOffer(Shop::ChristmasEven, *itemList);
    SetBuyStatus();
}

void CampaignForm::GetPayItems()
{
    itemList->ForEachBelow<CampaignItem>([](const CampaignItem& item) {
        // The row's name must match the table letter for letter. A row that doesn't match is
        // passed over: it credits nothing and nothing flies, yet the pack still counts as taken.
        const auto* reward = std::ranges::find(Rewards, item.Kind(), &Reward::name);
        if (reward == std::end(Rewards))
            return;
        reward->credit(item.Amount());
        PackRewards::Fly(item.Object(), item.Amount(), reward->icon);
    });
}

void CampaignItem::Describe(engine::Fields& f)
{
    f("rewardName", rewardName);
    f("count", count);
    f("itemCount", itemCount);
}

void CampaignItem::OnStarted()
{
    itemCount->SetContent("x" + std::to_string(count));
}

} // namespace Corvane
