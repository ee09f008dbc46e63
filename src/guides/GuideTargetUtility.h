#pragma once

#include "guides/GuideWithMaskParams.h"

namespace Corvane
{

// Where the things lie that the tutorial points at. Rectangles are shares of the screen, from its bottom left.
class GuideTargetUtility
{
public:
    // Whether the player would find it: it is shown, large enough, and its middle is on the screen.
    static bool IsTargetVisibleForGuide(const engine::SceneObject* target);

    static engine::Rect GetTargetViewportRect(const engine::SceneObject* target);

    // The bright part: the target with its margins.
    static engine::Rect ComputeTargetHighlightRect(const GuideWithMaskParams& params);
    static engine::Rect AddMargins(const engine::Rect& area, const GuideWithMaskParams& params); // never empty

private:
    static constexpr float MinScreenPixels = 16;
};

} // namespace Corvane
