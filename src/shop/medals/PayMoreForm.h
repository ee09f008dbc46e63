#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "shop/medals/PayMoreItem.h"

namespace Corvane
{

// The medal track: how many medals the player has, and what the tiers give.
class PayMoreForm : public UGuiForm
{
public:
    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    void UiUpdate();
    float CalculateProgress(int medals) const;

    std::vector<engine::Ref<PayMoreItem>> m_Items;
    engine::Ref<engine::SceneObject> rewardListObject;
    engine::Ref<engine::Text> medalNumText;
    engine::Ref<engine::Image> medalProcess;
};

} // namespace Corvane
