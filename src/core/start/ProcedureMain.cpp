#include "core/start/ProcedureMain.h"

namespace Corvane
{

REGISTER_PROCEDURE(ProcedureMain);

} // namespace Corvane
