/*
 * Declares the screen whose button activates the fund's second set of rewards.
 */
#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/base/Event.h"
#include "engine/ui/Button.h"

namespace Corvane
{

// Opens the fund's second track.
class FundActivateForm : public UGuiForm
{
public:
    // Raised after IsActivated is set, so listeners can read the new state.
    static inline engine::Event<> OnFundPayInSuccess;

    void Activate();

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    engine::Ref<engine::Button> activateButton;
};

} // namespace Corvane
