#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/base/Event.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "shop/medals/PayMoreTips.h"

namespace Corvane
{

// Shows the starter pack and gives it. Once it is taken the button only closes.
class StarterPackForm : public UGuiForm
{
public:
    static inline engine::Event<> OnPaySuccess;

    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    void refreshUI();
    void Take();

    engine::Ref<engine::SceneObject> packList; // its rewards
    engine::Ref<engine::Button> getRewardButton;
    engine::Ref<engine::Text> getRewardButtonText;
    engine::Ref<PayMoreTips> payMoreTips;
};

} // namespace Corvane
