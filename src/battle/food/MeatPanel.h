#pragma once

#include "engine/scene/SceneObject.h"

namespace Corvane
{

// Shows the food bar during a battle. It sits on an object that is always active.
class MeatPanel : public engine::Component
{
public:
    void Describe(engine::Fields& f) override;
    void OnCreated() override { HidePanel(); }
    void OnStarted() override;

private:
    void ShowPanel() { _meatGenerationPanel->SetActive(true); }
    void HidePanel() { _meatGenerationPanel->SetActive(false); }

    engine::Ref<engine::SceneObject> _meatGenerationPanel;
};

} // namespace Corvane
