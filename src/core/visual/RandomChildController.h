#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace Corvane
{

struct ChildSettings
{
    engine::Ref<engine::SceneObject> targetChild;
    engine::Vec2 intervalRange{1, 5}; // seconds hidden
    float showDuration = 2;
    bool startWithRandomDelay = true;
};

// Shows and hides objects at random: birds, sparks, glints.
class RandomChildController : public engine::Component
{
public:
    void InitializeChildren();
    engine::Routine ChildBehaviorRoutine(ChildSettings settings);

    void Describe(engine::Fields& f) override;
    void OnEnabled() override { InitializeChildren(); }

private:
    std::vector<engine::Ref<engine::SceneObject>> m_Children;
    ChildSettings m_Common; // the template gives all children the same times
    std::vector<engine::RoutineHandle> m_Routines;
};

} // namespace Corvane
