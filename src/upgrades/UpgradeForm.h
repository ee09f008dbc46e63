#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// Shows what the second and third unit slot cost, and whether the player can pay.
class UpgradeForm : public UGuiForm
{
public:
    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    engine::Ref<engine::Text> _buy2Text, _buy3Text;
    engine::Ref<engine::Button> _buy2Button, _buy3Button;
    int currentPrice2 = 0, currentPrice3 = 0;
};

} // namespace Corvane
