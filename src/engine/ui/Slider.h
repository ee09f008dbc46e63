#pragma once

#include "engine/ui/Control.h"

namespace engine
{

// A value from 0 to 1, shown by how much of the image `Fill` is seen and where the object `Handle` stands. Without a
// handle it is a bar, which leaves touches to others: `Slider: { value: 0.75 }`.
class Slider : public Control, public DragListener
{
public:
    // Raised only when the value changes, by a finger or by code.
    Listeners<float> OnChanged;

    float Value() const { return m_Value; }
    void SetValue(float value);

    bool IsHit(Vec2 pixels) const override;
    bool AnswersTouches() const override;
    bool CanDrag() const override { return AnswersTouches(); }

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnPointerDown(const Pointer& pointer) override;
    void OnDrag(const Pointer& pointer) override { Follow(pointer); }

private:
    void Follow(const Pointer& pointer);
    void Show();

    Ref<Image> m_Fill;
    Ref<SceneObject> m_Handle;
    float m_Value = 0;
};

} // namespace engine
