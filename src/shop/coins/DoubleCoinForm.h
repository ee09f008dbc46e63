#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// Offers the hour of double coins. While it runs the screen shows how long, and leads to what lasts.
class DoubleCoinForm : public UGuiForm
{
public:
    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    void RefreshTime();
    void Claim();

    engine::Ref<engine::Text> timeDescText, claimButtonText, titleText, m_Words;
    engine::Ref<engine::Button> claimButton;
    engine::Ref<engine::SceneObject> m_Free;
};

} // namespace Corvane
