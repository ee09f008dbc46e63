#pragma once

#include "engine/ui/Button.h"

namespace Corvane
{

// The button of a reward: it pulses while that can be claimed, and is locked with a face of its own otherwise.
class ClaimButton
{
public:
    static void Offer(engine::Button& button, bool canClaim);
};

} // namespace Corvane
