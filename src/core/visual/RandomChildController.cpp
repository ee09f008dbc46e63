/*
 * Runs one routine for each child that is set; all share the same times, but each draws its own
 * random waits. Enabling the component starts them all over.
 */
#include "core/visual/RandomChildController.h"

#include "engine/base/Random.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(RandomChildController);

void RandomChildController::Describe(engine::Fields& f)
{
    f("childrenSettings", m_Children);
    f("intervalRange", m_Common.intervalRange);
    f("showDuration", m_Common.showDuration);
    f("startWithRandomDelay", m_Common.startWithRandomDelay);
}

void RandomChildController::InitializeChildren()
{
    // Without this, an old and a new routine would both switch the same child after a second
    // enabling.
    for (const engine::RoutineHandle& routine : m_Routines)
        StopRoutine(routine);
    m_Routines.clear();
    for (const auto& child : m_Children) {
        if (!child)
            continue;
        ChildSettings settings = m_Common;
        settings.targetChild = child;
        m_Routines.push_back(StartRoutine(ChildBehaviorRoutine(settings)));
    }
}

// The settings are taken by value, since the routine outlives the loop variable that it was
// started with.
engine::Routine RandomChildController::ChildBehaviorRoutine(ChildSettings settings)
{
    const auto randomWait = [range = settings.intervalRange] { return engine::Random::Range(range.x, range.y); };

    settings.targetChild->SetActive(false);
    if (settings.startWithRandomDelay)
        co_await engine::Seconds(randomWait());
    while (settings.targetChild) {
        settings.targetChild->SetActive(true);
        co_await engine::Seconds(settings.showDuration);
        // The child may have gone during the wait, so it is checked again before it is touched.
        if (settings.targetChild)
            settings.targetChild->SetActive(false);
        co_await engine::Seconds(randomWait());
    }
}

} // namespace Corvane
