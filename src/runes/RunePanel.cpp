#include "runes/RunePanel.h"

namespace Corvane
{

REGISTER_COMPONENT(RunePanel);

} // namespace Corvane
