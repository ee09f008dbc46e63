#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>

namespace Corvane
{

enum class GuideArrowAnchorMode
{
    OffsetFromCenter,
    AboveTargetTop,
};

// One step of the tutorial: the screen darkens but for the target, and an arrow points at it.
struct GuideWithMaskParams
{
    engine::Ref<engine::SceneObject> Target;
    GuideArrowAnchorMode ArrowAnchorMode = GuideArrowAnchorMode::OffsetFromCenter;
    float ArrowOffsetY = 150;           // above the target's middle,
    float ArrowGapAboveTargetTop = 100; // or above its upper edge
    float ArrowScaleY = -1;             // the arrow is drawn upward; −1 lets it point down

    int SortOrder = 200; // among the canvases of the screen; the arrow lies one above

    const char* DialogueText = nullptr; // the key of what Lumina says to it

    // By how much the bright part is larger than the target, in shares of the screen.
    float HighlightExpandLeft = 0, HighlightExpandRight = 0, HighlightExpandTop = 0, HighlightExpandBottom = 0;

    // Whoever is there already has done the step: from then on it is not shown, and ends when it is.
    std::function<bool()> IsDue; // none: until its screen ends it

    bool EnableFocusAnimation = true;         // the bright part closes in on the target from the whole screen
    bool AllowDismissOnMaskClick = false;     // a tap beside the target ends the step
    std::function<void()> OnDismissed;        // by such a tap
    std::function<void()> OnInvalidDismissed; // the target can't be seen or tapped any more
};

} // namespace Corvane
