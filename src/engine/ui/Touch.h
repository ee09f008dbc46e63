#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

#include <string>

namespace engine
{

// A finger, or the mouse. Places are in window pixels from the bottom left, the same that canvases use.
struct Pointer
{
    int id = 0;
    Vec2 at, pressedAt;
    Vec2 moved; // since the last call
};

// Something that a touch can meet. It keeps the touch from what lies behind, whether or not anybody answers.
class TouchTarget
{
public:
    virtual ~TouchTarget() = default;

    // By default its object's rectangle.
    virtual bool IsHit(Vec2 pixels) const;
};

// A component that answers touches on its object and on what lies below it. All listeners on an object hear the same.
//
// A press goes to the nearest listener at or above what was met, and so does everything until the finger lifts: up,
// then the click if it is still on it. Being hidden or disabled counts as lifting the finger. A second finger on the
// same object is ignored.
class TouchListener
{
public:
    virtual ~TouchListener() = default;

    // Leaves the touch to the next listener above.
    virtual bool AnswersTouches() const { return true; }

    virtual void OnPointerEnter(const Pointer&) {}
    virtual void OnPointerExit(const Pointer&) {}
    virtual void OnPointerDown(const Pointer&) {}
    virtual void OnPointerUp(const Pointer&) {}
    virtual void OnPointerClick(const Pointer&) {}
};

// Takes the finger over once it moves, from whatever was pressed at or below it; that one hears up and no click.
class DragListener
{
public:
    virtual ~DragListener() = default;

    virtual void OnDragStart(const Pointer&) {}
    virtual void OnDrag(const Pointer&) = 0;
    virtual void OnDragEnd(const Pointer&) {}
};

// Brings touches to widgets: to the topmost canvas first, there to what was drawn last, and then to the touch areas of
// the world, nearest first. The window reports them, or a test does.
class Touch
{
public:
    static constexpr int Mouse = 0; // hovers while it is not pressed; every other pointer is a finger

    static void Press(int id, Vec2 pixels);
    static void Move(int id, Vec2 pixels);
    static void Release(int id);

    // Lets go of what was hidden or disabled since the last frame.
    static void Step();

    // Forgets all fingers, when the window loses them or the game restarts.
    static void ReleaseAll();

    // Whether a player could tap an object now: it is visible, its middle is in the window, and nothing covers it.
    static bool CanTap(const SceneObject& object, std::string* whyNot = nullptr);

    // The middle of a widget, or of a thing of the world, in window pixels.
    static Vec2 MiddleOf(const SceneObject& object);

    // What a touch there would meet; none for the bare background.
    static SceneObject* ObjectAt(Vec2 pixels);
};

} // namespace engine
