/*
 * Picks a target in one pass: candidates are offered one by one, and the best soldier and the best
 * building are kept apart. So the order of offers matters only between equal distances, and the
 * caller can ask afterwards for a soldier alone or for whatever there is.
 */
#pragma once

#include "battle/combat/IDamageable.h"
#include "engine/scene/SceneObject.h"

#include <limits>

namespace Corvane
{

// The nearest of several candidates. Buildings come last, and the first found wins a tie.
class TargetChoice
{
public:
    explicit TargetChoice(engine::Vec2 from) : m_From(from) {}

    void Offer(IDamageable& candidate)
    {
        Nearest& nearest = candidate.IsBuilding() ? m_Building : m_Soldier;
        // Squared lengths rank the same as lengths and need no root.
        const float distance = (candidate.GetTransform().Position().XY() - m_From).SquaredLength();
        if (distance < nearest.distance)
            nearest = {&candidate, distance};
    }

    IDamageable* Soldier() const { return m_Soldier.target; }
    // A far soldier beats a near building; null if neither was offered.
    IDamageable* Any() const { return m_Soldier.target ? m_Soldier.target : m_Building.target; }

private:
    struct Nearest
    {
        IDamageable* target = nullptr;
        float distance = std::numeric_limits<float>::max();
    };

    engine::Vec2 m_From;
    Nearest m_Soldier, m_Building;
};

} // namespace Corvane
