/*
 * Turns the number of fighters into size and paleness: full up to 10, smallest from 40 on, and in
 * between in proportion, so 25 fighters give size 0.825 and alpha 0.75.
 */
#include "battle/combat/Crowd.h"

#include "core/GameEntry.h"
#include "engine/base/Math.h"

namespace Corvane
{

CrowdLook CrowdLook::Now()
{
    constexpr float handful = 10, crowd = 40; // fighters on the field
    constexpr CrowdLook inCrowd{0.65f, 0.5f};
    const int fighters = GameEntry::Entity->EntityCount("GFPlayer") + GameEntry::Entity->EntityCount("GFEnemy");
    const float share = engine::Clamp01((static_cast<float>(fighters) - handful) / (crowd - handful));
    return {engine::Lerp(1, inCrowd.size, share), engine::Lerp(1, inCrowd.alpha, share)};
}

} // namespace Corvane
