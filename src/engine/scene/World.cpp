/*
 * Holds the root of the object tree, the lists of components that want frame steps, and the
 * destroyed objects that wait for the end of the frame. Enable enters a component into the lists,
 * Step first starts the newcomers and then runs the steps, and Disable empties the component's
 * places. Lists may change while a pass runs, so places are only emptied at once and closed up
 * after the pass.
 */
#include "engine/scene/World.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace engine
{
namespace
{

// Components in the order in which they were enabled. One that leaves during a pass makes a gap, closed afterwards.
struct StepList
{
    void (Component::*step)();
    std::vector<Component*> components;
    bool untidy = false;
};

// The index here is the number of the step in RunSteps, m_HasStep and m_StepPlaces alike.
StepList s_Steps[] = {{&Component::OnStep, {}}, {&Component::OnAnimate, {}}, {&Component::OnLateStep, {}}};
std::vector<Ref<Component>> s_ToStart;
std::unique_ptr<SceneObject> s_Root;
Ref<SceneObject> s_Top;
std::vector<std::unique_ptr<SceneObject>> s_Graveyard;

} // namespace

SceneObject& World::Root()
{
    if (!s_Root) {
        s_Root.reset(new SceneObject("World"));
        // Set by hand, as the root has no parent to take its activity from.
        s_Root->m_Active = true;
    }
    return *s_Root;
}

SceneObject& World::Top()
{
    return s_Top ? *s_Top : Root();
}

void World::SetTop(SceneObject* top)
{
    s_Top = top;
}

void World::Step()
{
    // The size is read anew each time: what OnStarted enables is started in this same loop. A
    // component switched off and on again may be listed twice, and m_Started lets only the first
    // entry through.
    for (size_t i = 0; i < s_ToStart.size(); ++i) {
        Component* component = s_ToStart[i].Get();
        if (!component || !component->m_Running || component->m_Started)
            continue;
        component->m_Started = true;
        Guard(*component, [component] { component->OnStarted(); });
    }
    s_ToStart.clear();
    RunSteps(0);
}

void World::RunSteps(int which)
{
    StepList& list = s_Steps[which];
    // The count is fixed beforehand, so a component enabled during the pass waits for the next
    // one. One not yet started is passed over until Step has started it.
    for (size_t i = 0, count = list.components.size(); i < count; ++i)
        if (Component* component = list.components[i]; component && component->m_Started)
            Guard(*component, [&] { (component->*list.step)(); });

    if (!std::exchange(list.untidy, false))
        return;
    std::erase(list.components, nullptr);
    // With places 0, 1 and 2, when the one at 1 leaves, the last moves to 1 and must learn it, or
    // Disable would empty a wrong place.
    for (size_t i = 0; i < list.components.size(); ++i)
        list.components[i]->m_StepPlaces[which] = static_cast<int>(i);
}

void World::EndFrame()
{
    // A destructor may destroy others.
    while (!s_Graveyard.empty()) {
        // Moved out first, so that objects buried by these destructors land in a fresh list for
        // the next round.
        const auto dead = std::move(s_Graveyard);
        s_Graveyard.clear();
    }
}

void World::Clear()
{
    // Ends only because Destroy takes the child out of its parent at once.
    if (s_Root)
        while (s_Root->ChildCount())
            s_Root->Child(s_Root->ChildCount() - 1).Destroy();
    EndFrame();
    s_Root.reset();
}

void World::LogFailure(const Component& whose, const std::exception& error)
{
    Log::Error("A step of '{0}' failed: {1}", whose.Object().Path(), error.what());
}

size_t World::ObjectCount()
{
    // The root counts too, so an empty world gives 1.
    size_t count = 0;
    Root().ForEach([&](const SceneObject&) { ++count; });
    return count;
}

size_t World::ComponentCount()
{
    size_t count = 0;
    Root().ForEach([&](const SceneObject& object) { count += object.Components().size(); });
    return count;
}

void World::Enable(Component& component)
{
    if (component.m_Running || !component.m_Enabled || !component.m_Object->m_Active)
        return;
    // Set before OnEnabled runs, so that a nested call returns at the top.
    component.m_Running = true;
    if (!component.m_Started)
        s_ToStart.push_back(&component);
    for (int which = 0; which < Component::StepKinds; ++which) {
        if (!component.m_HasStep[which])
            continue;
        component.m_StepPlaces[which] = static_cast<int>(s_Steps[which].components.size());
        s_Steps[which].components.push_back(&component);
    }
    Guard(component, [&] { component.OnEnabled(); });
}

void World::Disable(Component& component)
{
    if (!std::exchange(component.m_Running, false))
        return;
    for (int which = 0; which < Component::StepKinds; ++which) {
        int& place = component.m_StepPlaces[which];
        if (place < 0)
            continue;
        s_Steps[which].components[place] = nullptr;
        s_Steps[which].untidy = true;
        place = -1;
    }
    component.StopAllRoutines();
    Guard(component, [&] { component.OnDisabled(); });
}

void World::Bury(std::unique_ptr<SceneObject> object)
{
    s_Graveyard.push_back(std::move(object));
}

} // namespace engine
