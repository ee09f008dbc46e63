#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Listeners.h"
#include "engine/ui/Touch.h"

namespace Corvane
{

// For what is no button and yet answers: it turns pale under a pointer, and paler when it is pressed. It acts on the
// press, not on the click.
class CommonButton : public engine::Component, public engine::TouchListener
{
public:
    engine::Listeners<> m_OnHover, m_OnClick;

    void OnCreated() override { m_CanvasGroup = &Object().GetOrAdd<engine::CanvasGroup>(); }
    void OnDisabled() override { m_CanvasGroup->SetAlpha(1); }
    void OnPointerEnter(const engine::Pointer&) override;
    void OnPointerExit(const engine::Pointer&) override;
    void OnPointerDown(const engine::Pointer&) override;
    void OnPointerUp(const engine::Pointer&) override;

private:
    void Fade(float alpha);

    engine::Ref<engine::CanvasGroup> m_CanvasGroup;
};

} // namespace Corvane
