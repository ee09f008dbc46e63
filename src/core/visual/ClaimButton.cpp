/*
 * Sets a button's clickability, look and pulse together, and starts the pulse only where none is
 * running, so that repeated offers do not start it over.
 */
#include "core/visual/ClaimButton.h"

#include "core/visual/AnimationUtils.h"
#include "core/visual/ColorUtils.h"

namespace Corvane
{

void ClaimButton::Offer(engine::Button& button, bool canClaim)
{
    button.SetInteractable(canClaim);
    ColorUtils::SetButtonColorState(button, canClaim);
    AnimationUtils& pulse = AnimationUtils::Instance();
    if (!canClaim)
        pulse.StopBreathingAnimation(&button.Object());
    else if (!pulse.IsBreathing(&button.Object()))
        pulse.StartBreathingAnimation(&button.Object());
}

} // namespace Corvane
