/*
 * Lets the player confirm the reset of all runes: opening enables the button only if the diamonds
 * suffice, and pressing it leaves payment and refund to RuneUpgradeManager before the form closes.
 */
#include "runes/RuneResetForm.h"

#include "core/UISoundManager.h"
#include "core/visual/ColorUtils.h"
#include "engine/scene/Fields.h"
#include "runes/RuneUpgradeManager.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(RuneResetForm);

void RuneResetForm::Describe(engine::Fields& f)
{
    f("resetButton", resetButton);
    f("Reset", &RuneResetForm::Reset);
}

void RuneResetForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    // Exactly 30 diamonds are enough; ResetSetting compares again when the button is pressed.
    const bool canPay = CurrencyManager::Instance().GetDiamonds() >= RuneUpgradeManager::resetDiamonds;
    resetButton->SetInteractable(canPay);
    ColorUtils::SetButtonColorState(*resetButton, canPay);
    UISoundManager::PlayButtonClickSound();
}

void RuneResetForm::Reset()
{
    RuneUpgradeManager::ResetSetting();
    UISoundManager::PlayCardUpgradeSound();
    Close();
}

} // namespace Corvane
