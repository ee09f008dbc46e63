#pragma once

#include "guides/GuideArrow.h"
#include "state/PlayerGates.h"

namespace Corvane
{

// A step of the tutorial that takes no more than an arrow. It points at a control until the player has used it once. A
// screen shows one at a time.
class ArrowStep
{
public:
    using Flag = bool (PlayerGates::*)(bool done);
    enum From
    {
        Above,
        Right,
        Below,
    };

    bool IsShown() const { return m_Arrow.IsShown(); }
    bool Show(engine::SceneObject& target, Flag step, From from = Above); // whether it points at something now
    void Hide() { m_Arrow.Reset(); }                                      // it comes again
    void Done();
    void Done(Flag step) // not when it points at something else
    {
        if (step == m_Step)
            Done();
    }

private:
    GuideArrowLoan m_Arrow;
    Flag m_Step = nullptr;
};

} // namespace Corvane
