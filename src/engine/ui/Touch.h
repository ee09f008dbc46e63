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
// then the click if it is still on it. One that is hidden or disabled meanwhile hears no more; it lets go in its
// OnDisabled. A second finger on the same object is ignored.
class TouchListener
{
public:
    virtual ~TouchListener() = default;

    // Otherwise the touch is left to the next one above.
    virtual bool AnswersTouches() const { return true; }

    virtual void OnPointerEnter(const Pointer&) {}
    virtual void OnPointerExit(const Pointer&) {}
    virtual void OnPointerDown(const Pointer&) {}
    virtual void OnPointerUp(const Pointer&) {}
    virtual void OnPointerClick(const Pointer&) {}
};

// Follows a finger that was put down at or below it and then moved. What was pressed there hears up and no click.
class DragListener
{
public:
    virtual ~DragListener() = default;

    // Otherwise the finger is left to the next one above, or to what it pressed.
    virtual bool CanDrag() const { return true; }

    virtual void OnTouched() {} // the finger is down and has not moved yet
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
    static void Move(int id, Vec2 pixels); // takes effect with the next step or the release
    static void Release(int id);
    static void Wheel(Vec2 pixels, int notches); // of the mouse, upwards

    // When the last one came, in unscaled time; 0 before any in this run of the game.
    static double LastPress() { return s_LastPress; }
    static void ForgetLastPress() { s_LastPress = 0; }

    // Once a frame: passes on where the fingers went.
    static void Step();

    // Lifts all fingers without a click, when the window loses them or the game restarts.
    static void ReleaseAll();

    // Whether a player could tap an object now: it is visible, its middle is in the window, nothing covers it, and
    // something answers there.
    static bool CanTap(const SceneObject& object, std::string* whyNot = nullptr);
    static bool IsCovered(const SceneObject& object); // something else would take its touches

    // The middle of a widget, or of a thing of the world, in window pixels.
    static Vec2 MiddleOf(const SceneObject& object);

    // What a touch there would meet; none for the bare background.
    static SceneObject* ObjectAt(Vec2 pixels);

private:
    static inline double s_LastPress = 0;
};

} // namespace engine
