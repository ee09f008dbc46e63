#include "heroes/HeroPanel.h"

namespace Corvane
{

REGISTER_COMPONENT(HeroPanel);

} // namespace Corvane
