/*
 * Switches on the fund's second set of rewards, once, and tells the listeners so that the fund's
 * screen can redraw.
 */
#include "shop/fund/FundActivateForm.h"

#include "core/UISoundManager.h"
#include "engine/scene/Fields.h"
#include "framework/settings/SettingComponent.h"
#include "shop/fund/FundManager.h"
#include "shop/medals/PayMoreManager.h"

namespace Corvane
{

REGISTER_COMPONENT(FundActivateForm);

void FundActivateForm::Describe(engine::Fields& f)
{
    f("activateButton", activateButton);
    f("Activate", &FundActivateForm::Activate);
}

void FundActivateForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    UISoundManager::PlayButtonClickSound();
}

void FundActivateForm::Activate()
{
    if (FundManager::IsActivated)
        return;
    {
        const framework::HoldSaves together;
        // Set before the event is raised, because FundForm's handler reads this flag to choose
        // between activateButton and isBuy.
        FundManager::IsActivated = true;
        OnFundPayInSuccess.Raise();
        PayMoreManager::CountOffer(Shop::Fund, activateButton->Object());
    }
    Close();
}

} // namespace Corvane
