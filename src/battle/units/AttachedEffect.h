#pragma once

#include "engine/scene/SceneObject.h"

namespace Corvane
{

// An effect that a unit wears. It goes with the unit, or when its time is over; a new one takes the place of the old.
class AttachedEffect
{
public:
    struct Place
    {
        engine::Vec3 at;            // from the wearer
        bool templateScale = false; // keeps the size that the effect was drawn for
    };

    static constexpr int ButtonGlow = 90200; // round the button of a skill or hero who may be used
    static constexpr float ForTheWholeBattle = 1000;

    // Nothing on a hidden wearer.
    void Show(engine::SceneObject& wearer, int effectId, float keepTime, const Place& place);
    void Show(engine::SceneObject& wearer, int effectId, float keepTime) { Show(wearer, effectId, keepTime, {}); }
    void Hide();
    bool IsSet() const { return m_EntityId != 0; }
    bool IsShown() const;

    // Without hiding it, when somebody else will. Tells how many it was, 0 or 1.
    int Forget() { return std::exchange(m_EntityId, 0) != 0; }

private:
    int m_EntityId = 0;
};

} // namespace Corvane
