#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/ScrollView.h"
#include "shop/fund/FundItem.h"

namespace Corvane
{

// The growth fund: its milestones along a line, scrolled to where the player is.
class FundForm : public UGuiForm
{
public:
    void OpenFoudActivate();

    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    void refreshForm();
    engine::Routine ScrollToCurrentProgressDirect();

    std::vector<engine::Ref<FundItem>> fundItemList; // in the order of the milestones
    engine::Ref<engine::SceneObject> activateButton, isBuy; // one or the other
    engine::Ref<engine::ScrollView> scrollView;
    float scrollAnimDuration = 0.8f;
};

} // namespace Corvane
