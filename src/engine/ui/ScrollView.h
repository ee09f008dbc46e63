#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/Touch.h"

namespace engine
{

// A window on something taller. Its own rectangle is the viewport and cuts off everything below it; the child `Content`
// moves up and down in it, by the finger or by code. What fits stays at the top.
class ScrollView : public Component, public TouchTarget, public DragListener
{
public:
    RectTransform& Viewport() const { return *Object().Rect(); }
    RectTransform& Content() const { return *m_Content->Rect(); }

    // Keeps the upper edge where it is.
    void SetContentHeight(float height);

    // 0 shows the lower end, 1 the upper. Setting it ends a movement that is going on.
    float Position() const;
    void SetPosition(float position);

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnDisabled() override;
    void OnLateStep() override;

    bool CanDrag() const override { return Room() > 0; }
    void OnTouched() override;
    void OnDragStart(const Pointer& pointer) override;
    void OnDrag(const Pointer& pointer) override;
    void OnDragEnd(const Pointer& pointer) override;

private:
    float Room() const;     // by how much the content is taller
    float Scrolled() const; // how far its upper edge lies above the viewport's
    void ScrollTo(float scrolled);

    enum class State : uint8_t
    {
        Resting,
        Dragged,
        Rolling, // on by itself, or back from beyond its end
    };

    Ref<SceneObject> m_Content;
    State m_State = State::Resting;
    float m_Speed = 0;   // in its own units per second, upwards
    float m_Dragged = 0; // since the last frame
};

} // namespace engine
