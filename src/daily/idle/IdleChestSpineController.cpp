/*
 * Registers the component, whose behaviour lies in its header and in IdleFigure.
 */
#include "daily/idle/IdleChestSpineController.h"

namespace Corvane
{

REGISTER_COMPONENT(IdleChestSpineController);

} // namespace Corvane
