#pragma once

#include <array>
#include <functional>

#include "engine/base/Event.h"
#include "engine/base/Ref.h"
#include "engine/scene/Routine.h"

namespace engine
{

class Fields;
class SceneObject;

// A piece of behaviour on an object. Its life runs through these steps, always in this order:
//
//   OnCreated    once, when its object is first active, inside the call that makes it so
//   OnEnabled    at each activation, inside the activating call
//   OnStarted    once, before its first frame step
//   OnStep       each frame, after physics, screens and entities
//   OnAnimate    each frame, after routines and tweens: animators and skeletons
//   OnLateStep   each frame, last: what follows a bone or a camera
//   OnDisabled   inside the deactivating call; its routines have just ended
//   OnDestroyed  inside the destroying call, after OnDisabled, if it was ever created
//
// A component of an inactive object has its fields filled but is neither created nor started.
class Component : public Referable
{
public:
    Component();
    ~Component() override;

    SceneObject& Object() const { return *m_Object; }

    // Names the fields that templates may set, and the operations that they may bind to buttons. One list for all.
    virtual void Describe(Fields&) {}

    virtual void OnCreated() {}
    virtual void OnEnabled() {}
    virtual void OnStarted() {}
    virtual void OnStep() {}
    virtual void OnAnimate() {}
    virtual void OnLateStep() {}
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}

    // The rectangle of the object has another size.
    virtual void OnRectChanged() {}

    bool IsEnabled() const { return m_Enabled; }
    void SetEnabled(bool enabled);
    bool IsActiveAndEnabled() const { return m_Running; }

    // The first stretch runs inside the start. On an inactive object nothing starts and the handle is empty.
    RoutineHandle StartRoutine(Routine routine) { return Routines::Start(*this, std::move(routine)); }
    void StopRoutine(const RoutineHandle& handle) { Routines::Stop(handle); }
    void StopAllRoutines() { Routines::StopAll(*this); }

    // Calls back after some game time, unless the object is hidden or destroyed before.
    RoutineHandle CallAfter(double seconds, std::function<void()> call);

protected:
    // Subscriptions that end with the component.
    Subscriptions m_Events;

private:
    friend class Routines;
    friend class SceneObject;
    friend class World;

    SceneObject* m_Object = nullptr;
    RoutineRun* m_Routines = nullptr;
    static constexpr int StepKinds = 3;                // OnStep, OnAnimate, OnLateStep
    std::array<int, StepKinds> m_StepPlaces{-1, -1, -1}; // in the world's lists
    bool m_Enabled = true;
    bool m_Running = false; // between OnEnabled and OnDisabled
    bool m_Created = false, m_Started = false;
    std::array<bool, StepKinds> m_HasStep{}; // whether its class overrides them
};

} // namespace engine
