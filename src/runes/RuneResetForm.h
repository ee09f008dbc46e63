#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Button.h"

namespace Corvane
{

// Asks whether all runes shall be taken back, which has its price.
class RuneResetForm : public UGuiForm
{
public:
    void Reset();

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    engine::Ref<engine::Button> resetButton;
};

} // namespace Corvane
