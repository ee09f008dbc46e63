#pragma once

#include "guides/CommonItemComponent.h"

namespace Corvane
{

// The step of the tutorial that a screen shows, if any. It may end at any time: another screen's step replaces it, or
// something comes to lie over its target.
class GuideStep
{
public:
    bool IsShown() const { return bool(m_Mask); }
    bool Show(const GuideWithMaskParams& params); // false when it can't be shown now
    bool Hide();                                  // whether there was one

    // Shows it as soon as it can be, and again when something has come between, for as long as it is due. The screen
    // that holds the step waits for it in a routine of its own.
    engine::Routine ShowWhenPossible(GuideWithMaskParams params);

private:
    engine::Ref<GuideMaskController> m_Mask;
};

} // namespace Corvane
