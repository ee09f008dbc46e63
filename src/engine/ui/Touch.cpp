#include "engine/ui/Touch.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Control.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/SecondTap.h"
#include "engine/ui/TouchArea.h"

#include <algorithm>
#include <map>
#include <ranges>

namespace engine
{
namespace
{

// A finger that moves less than this share of the window's width still taps.
constexpr float DragShare = 0.015f;

struct Finger
{
    Pointer pointer;
    Vec2 reported;       // where it has gone since it was last looked at
    bool isDown = false; // a mouse may hover
    bool isNews = false;
    Ref<SceneObject> met;   // when it was put down
    Ref<SceneObject> taker; // whose listeners hear of it
    Ref<SceneObject> over;  // the taker, as long as the finger is on it, or what a mouse hovers over
    Ref<SceneObject> dragged;
    Vec2 held;             // the point of the taker that was pressed, in its own measures
    bool hasMoved = false; // too far for a tap on something that can be dragged
};

std::map<int, Finger> s_Fingers; // references hold while handlers press and release others

// Tells all components of an object that answer, whatever they do to it or to each other.
template <class Listener, class... Args>
void Tell(const Ref<SceneObject>& object, void (Listener::*what)(Args...), const std::type_identity_t<Args>&... args)
{
    if (!object)
        return;
    std::vector<Ref<Component>> listeners;
    for (const auto& component : object->Components())
        if (dynamic_cast<Listener*>(component.get()))
            listeners.push_back(component.get());
    for (const Ref<Component>& listener : listeners) {
        if (!listener || !listener->IsActiveAndEnabled())
            continue;
        try {
            (dynamic_cast<Listener&>(*listener).*what)(args...);
        } catch (const std::exception& error) {
            Log::Error("A touch on '{0}' failed: {1}", object ? object->Path() : "something", error.what());
        }
    }
}

// The nearest object, at or above one, with an active component that passes the test.
template <class Listener>
SceneObject* NearestWith(SceneObject* object, bool (Listener::*isWilling)() const)
{
    for (; object; object = object->Parent())
        for (const auto& component : object->Components())
            if (const auto* listener = dynamic_cast<const Listener*>(component.get()))
                if (component->IsActiveAndEnabled() && (listener->*isWilling)())
                    return object;
    return nullptr;
}

SceneObject* ListenerAt(SceneObject* object)
{
    return NearestWith(object, &TouchListener::AnswersTouches);
}

bool IsAtOrBelow(const SceneObject* object, const SceneObject* top)
{
    while (object && object != top)
        object = object->Parent();
    return object;
}

// What is drawn last is asked first.
SceneObject* Topmost(SceneObject& object, Vec2 pixels, const Canvas& canvas)
{
    if (const auto* nested = object.Get<Canvas>(); nested && nested != &canvas && nested->IsSortedAlone())
        return nullptr;
    if (const auto* group = object.Get<CanvasGroup>(); group && !group->TakesTouches())
        return nullptr;
    if (const auto* view = object.Get<ScrollView>(); view && !view->IsHit(pixels))
        return nullptr;

    for (const auto& child : std::views::reverse(object.Children()))
        if (child->IsActive())
            if (SceneObject* hit = Topmost(*child, pixels, canvas))
                return hit;
    for (const auto& component : object.Components())
        if (component->IsActiveAndEnabled())
            if (const auto* target = dynamic_cast<const TouchTarget*>(component.get()); target && target->IsHit(pixels))
                return &object;
    return nullptr;
}

void SetOver(Finger& finger, SceneObject* object)
{
    if (finger.over == object)
        return;
    Tell(std::exchange(finger.over, nullptr), &TouchListener::OnPointerExit, finger.pointer);
    finger.over = object;
    Tell(finger.over, &TouchListener::OnPointerEnter, finger.pointer);
}

// A widget follows the finger that had it first.
bool IsHeldByAnother(const Finger& finger, const SceneObject* object)
{
    return object && std::ranges::any_of(s_Fingers, [&](const auto& entry) {
               const Finger& other = entry.second;
               return &other != &finger && other.isDown && (other.taker == object || other.dragged == object);
           });
}

// Takes up where the finger has gone.
void Follow(Finger& finger)
{
    if (!std::exchange(finger.isNews, false))
        return;
    Pointer& pointer = finger.pointer;
    pointer.moved = finger.reported - pointer.at;
    pointer.at = finger.reported;
    if (!finger.isDown) {
        SetOver(finger, ListenerAt(Touch::ObjectAt(pointer.at)));
        return;
    }

    const float tolerance = DragShare * static_cast<float>(Window::Width());
    if (!finger.hasMoved && (pointer.at - pointer.pressedAt).Length() > tolerance) {
        finger.hasMoved = true;
        finger.dragged = NearestWith(finger.met.Get(), &DragListener::CanDrag);
        if (IsHeldByAnother(finger, finger.dragged.Get()))
            finger.dragged = nullptr;
        if (finger.dragged && finger.dragged != finger.taker) {
            SetOver(finger, nullptr);
            Tell(std::exchange(finger.taker, nullptr), &TouchListener::OnPointerUp, pointer);
        }
        Tell(finger.dragged, &DragListener::OnDragStart, pointer);
    }
    if (finger.dragged)
        Tell(finger.dragged, &DragListener::OnDrag, pointer);
    else if (finger.taker)
        SetOver(finger, ListenerAt(Touch::ObjectAt(pointer.at)) == finger.taker.Get() ? finger.taker.Get() : nullptr);
}

// A screen that opens pops up, and its buttons go on to their places under the finger: who kept still meant what he
// pressed, wherever it is by now. Something that has come to lie over it gets no click, and neither does what is below.
bool IsStillOn(const Finger& finger, const SceneObject& taker)
{
    const auto isTakerAt = [&taker](Vec2 pixels) { return ListenerAt(Touch::ObjectAt(pixels)) == &taker; };
    return isTakerAt(finger.pointer.at) || (!finger.hasMoved && isTakerAt(taker.WorldMatrix().Point(finger.held)));
}

void Lift(Finger& finger, bool mayClick)
{
    finger.isDown = false;
    const Pointer pointer = finger.pointer;
    const Ref<SceneObject> taker = std::exchange(finger.taker, nullptr);
    const Ref<SceneObject> dragged = std::exchange(finger.dragged, nullptr);
    const bool clicks = mayClick && !dragged && taker && IsStillOn(finger, *taker);

    Tell(dragged, &DragListener::OnDragEnd, pointer);
    Tell(taker, &TouchListener::OnPointerUp, pointer);
    if (clicks)
        Tell(taker, &TouchListener::OnPointerClick, pointer);
    if (pointer.id != Touch::Mouse)
        SetOver(finger, nullptr);
}

} // namespace

bool TouchTarget::IsHit(Vec2 pixels) const
{
    const SceneObject& object = dynamic_cast<const Component&>(*this).Object();
    return object.Rect() && object.Rect()->LocalRect().Contains(object.WorldMatrix().Inverse().Point(pixels));
}

void Touch::Press(int id, Vec2 pixels)
{
    s_LastPress = Clock::UnscaledTime();
    Finger& finger = s_Fingers[id];
    if (finger.isDown)
        Release(id);
    finger.pointer = {id, pixels, pixels, {}};
    finger.isDown = true;
    finger.isNews = finger.hasMoved = false;

    SceneObject* met = SecondTap::IsIgnored() ? nullptr : ObjectAt(pixels);
    if (InputField* field = InputField::Focused(); field && !IsAtOrBelow(met, &field->Object()))
        field->Unfocus();
    SceneObject* taker = ListenerAt(met);
    if (IsHeldByAnother(finger, taker))
        met = taker = nullptr;
    finger.met = met;
    finger.taker = taker;
    if (taker)
        finger.held = taker->WorldMatrix().Inverse().Point(pixels);
    Tell(NearestWith(met, &DragListener::CanDrag), &DragListener::OnTouched);
    SetOver(finger, taker);
    Tell(finger.taker, &TouchListener::OnPointerDown, finger.pointer);
}

void Touch::Move(int id, Vec2 pixels)
{
    Finger& finger = s_Fingers[id];
    finger.pointer.id = id;
    finger.reported = pixels;
    finger.isNews = true;
}

void Touch::Release(int id)
{
    Finger& finger = s_Fingers[id];
    if (!finger.isDown)
        return;
    Follow(finger);
    Lift(finger, true);
}

// Like a finger there, but what else a finger could drag there, such as a slider, leaves it to the list.
void Touch::Wheel(Vec2 pixels, int notches)
{
    if (s_Fingers[Mouse].isDown)
        return;
    for (SceneObject* object = ObjectAt(pixels); object; object = object->Parent())
        if (auto* view = object->Get<ScrollView>(); view && view->IsActiveAndEnabled() && view->CanDrag())
            return view->OnWheel(notches);
}

void Touch::Step()
{
    for (auto& [id, finger] : s_Fingers)
        Follow(finger);
    std::erase_if(s_Fingers, [](const auto& entry) { return entry.first != Mouse && !entry.second.isDown; });
}

void Touch::ReleaseAll()
{
    SecondTap::Forget();
    for (auto& [id, finger] : s_Fingers) {
        if (finger.isDown)
            Lift(finger, false);
        SetOver(finger, nullptr);
    }
}

SceneObject* Touch::ObjectAt(Vec2 pixels)
{
    Canvas::UpdateAll();
    for (Canvas* canvas : std::views::reverse(Canvas::Sorted()))
        if (canvas->TakesTouches())
            if (SceneObject* hit = Topmost(canvas->Object(), pixels, *canvas))
                return hit;
    return TouchArea::Nearest(pixels);
}

Vec2 Touch::MiddleOf(const SceneObject& object)
{
    const Vec3 middle = object.Rect() ? object.Rect()->WorldCenter() : object.Position();
    const Canvas* canvas = Canvas::Of(object);
    const Camera* camera = Camera::Main();
    const bool isInWorld = !canvas || !canvas->IsOnScreen();
    return isInWorld && camera ? camera->WorldToScreen(middle).XY() : middle.XY();
}

bool Touch::IsCovered(const SceneObject& object)
{
    const SceneObject* met = ObjectAt(MiddleOf(object));
    return met && !IsAtOrBelow(met, &object) && !IsAtOrBelow(&object, met);
}

bool Touch::CanTap(const SceneObject& object, std::string* whyNot)
{
    const auto no = [&](std::string reason) {
        if (whyNot)
            *whyNot = std::move(reason);
        return false;
    };
    if (!object.IsActive())
        return no("it is hidden");
    if (CanvasGroup::AlphaOf(object) < 0.01f)
        return no("it is transparent");

    Canvas::UpdateAll(); // a layout may not have put it into its place yet
    const Vec2 middle = MiddleOf(object);
    SceneObject* met = ObjectAt(middle);
    const Rect window{{0, 0}, {static_cast<float>(Window::Width()), static_cast<float>(Window::Height())}};
    if (!window.Contains(middle))
        return no("its middle is outside the window");
    if (!met)
        return no("nothing there takes touches");
    if (!IsAtOrBelow(met, &object) && !IsAtOrBelow(&object, met))
        return no("'" + met->Path() + "' covers it");
    const SceneObject* listener = ListenerAt(met);
    if (!listener)
        return no("nothing there answers touches");
    if (const auto* control = listener->Get<Control>(); control && !control->MayAct())
        return no("it is locked");
    return true;
}

} // namespace engine
