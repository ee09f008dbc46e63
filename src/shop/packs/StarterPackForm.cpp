/*
 * Shows the starter pack and hands it out through a single button. Take gives the rewards of the
 * items under packList, records the pack as taken, refreshes the screen, and then tells the menu
 * entry and counts the medals.
 */
#include "shop/packs/StarterPackForm.h"

#include "badges/RedPointManager.h"
#include "core/UISoundManager.h"
#include "engine/scene/Fields.h"
#include "framework/settings/SettingComponent.h"
#include "shop/medals/PayMoreManager.h"
#include "shop/packs/StarterPackItem.h"
#include "shop/packs/StarterPackManager.h"

namespace Corvane
{

REGISTER_COMPONENT(StarterPackForm);

void StarterPackForm::Describe(engine::Fields& f)
{
    f("packList", packList);
    f("getRewardButton", getRewardButton);
    f("getRewardButtonText", getRewardButtonText);
    f("payMoreTips", payMoreTips);
}

void StarterPackForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    getRewardButton->OnClick.Add(this, &StarterPackForm::Take);
}

void StarterPackForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    // Keeps the pack on offer from now on until it is taken, and stops Introduce from opening it
    // again.
    StarterPackManager::IsKnown = true;
    refreshUI();
    UISoundManager::PlayButtonClickSound();
    RedPointManager::SetRedPointVisible(RedPointId::DailySign, false);
}

void StarterPackForm::refreshUI()
{
    const bool isTaken = StarterPackManager::IsTaken();
    if (isTaken)
        getRewardButtonText->SetKey("Dialog.ConfirmButton");
    payMoreTips->Show(Shop::StarterPack, !isTaken);
}

void StarterPackForm::Take()
{
    if (StarterPackManager::IsTaken())
        return Close();
    // Held to the end of Take, so the medals are covered too.
    const framework::HoldSaves together;
    for (const auto& place : packList->Children())
        if (auto* item = place->Get<StarterPackItem>())
            item->Give();
    // Must come before refreshUI and OnPaySuccess, whose readers ask IsTaken.
    StarterPackManager::SaveStarterPackActivate();
    refreshUI();
    OnPaySuccess.Raise();
    PayMoreManager::CountOffer(Shop::StarterPack, getRewardButton->Object());
}

} // namespace Corvane
