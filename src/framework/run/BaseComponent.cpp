/*
 * Registers the component that passes game speed and pause to the engine's clock.
 */
#include "framework/run/BaseComponent.h"

namespace framework
{

REGISTER_COMPONENT(BaseComponent);

} // namespace framework
