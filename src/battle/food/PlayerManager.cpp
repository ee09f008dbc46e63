/*
 * Only registers the component; its single method sits in the header.
 */
#include "battle/food/PlayerManager.h"

namespace Corvane
{

REGISTER_COMPONENT(PlayerManager);

} // namespace Corvane
