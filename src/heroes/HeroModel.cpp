#include "heroes/HeroModel.h"

namespace Corvane
{

REGISTER_COMPONENT(HeroModel);

} // namespace Corvane
