#pragma once

#include "engine/ui/Control.h"

namespace engine
{

// Is on or off. The children `On` and `Off`, if it has them, are shown accordingly: `Toggle: { on: true }`.
// Below a ToggleGroup exactly one toggle is on.
class Toggle : public Control
{
public:
    // Raised only when the value changes, by a tap or by code.
    Listeners<bool> OnChanged;

    bool IsOn() const { return m_On; }
    void SetOn(bool on);

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnPointerClick(const Pointer&) override;

private:
    friend class ToggleGroup;
    void Change(bool on);

    bool m_On = false;
    Ref<SceneObject> m_OnObject, m_OffObject;
};

} // namespace engine
