#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// Shows whoever has too few coins where to get more.
class CoinTipsForm : public UGuiForm
{
public:
    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    void ShowCoins();
    void Help();

    engine::Ref<engine::Text> curCoins, buyx2CoinText;
    engine::Ref<engine::Button> buyx2CoinButton;
    engine::Ref<engine::SceneObject> buyx2CoinIcon, shopIcon;
};

} // namespace Corvane
