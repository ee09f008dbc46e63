#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/Touch.h"
#include "engine/ui/Tween.h"

namespace engine
{

// A window on something larger. Its own rectangle is the viewport and cuts off everything below it; the child `Content`
// moves up and down in it, by the finger or by code. What fits stays at the top.
//
//   ScrollView: { horizontal: true, page: 1080 }
//
// A horizontal one moves from side to side and begins at the left. With pages it comes to rest only where one of them
// stands in the middle of the viewport. The wheel of a mouse moves both kinds, one page or a piece at a time.
class ScrollView : public Component, public TouchTarget, public DragListener
{
public:
    RectTransform& Viewport() const { return *Object().Rect(); }
    RectTransform& Content() const { return *m_Content->Rect(); }

    // Keeps the upper edge where it is.
    void SetContentHeight(float height);

    // 1 shows the beginning, which is the upper or the left end, 0 the other one. Setting it ends a movement that is
    // going on.
    float Position() const;
    void SetPosition(float position);

    // Where a part of the content stands a third of the way into the viewport, and the movement there. A finger ends it.
    float PositionOf(const RectTransform& part) const;
    void GlideTo(float position, float seconds);

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnDisabled() override;
    void OnLateStep() override;

    bool CanDrag() const override { return Room() > 0; }
    void OnTouched() override;
    void OnDragStart(const Pointer& pointer) override;
    void OnDrag(const Pointer& pointer) override;
    void OnDragEnd(const Pointer& pointer) override;
    void OnWheel(int notches); // towards the beginning

private:
    static float Along(bool horizontal, Vec2 both) { return horizontal ? both.x : both.y; }
    float Length(const RectTransform& rect) const { return Along(m_Horizontal, rect.Size()); }

    // How far the content's beginning lies beyond the viewport's, and what that may be at rest.
    float Scrolled() const;
    float First() const { return m_Page > 0 ? (m_Page - Length(Viewport())) / 2 : 0; }
    float Room() const;
    float Nearest(float scrolled) const;
    void ScrollTo(float scrolled);

    enum class State : uint8_t
    {
        Resting,
        Dragged,
        Rolling,  // on by itself, or back from beyond its end
        Arriving, // at the page or the place where it shall rest
    };

    Ref<SceneObject> m_Content;
    bool m_Horizontal = false;
    float m_Page = 0;

    State m_State = State::Resting;
    float m_Speed = 0;   // in its own units per second, towards the end
    float m_Dragged = 0; // since the last frame
    float m_Goal = 0;    // where it arrives
    Tween m_Glide;
};

} // namespace engine
