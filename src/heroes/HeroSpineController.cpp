/*
 * Registers the hero's figure as a component; the header sets its behaviour.
 */
#include "heroes/HeroSpineController.h"

namespace Corvane
{

REGISTER_COMPONENT(HeroSpineController);

} // namespace Corvane
