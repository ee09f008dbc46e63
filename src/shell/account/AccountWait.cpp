#include "shell/account/AccountWait.h"

#include "core/screens/PayLoadForm.h"
#include "engine/base/Delay.h"

namespace Corvane
{

void ClosePayLoad()
{
    engine::Delay::Call(0.4, [] { PayLoadForm::OnPayLoadClose.Raise(); });
}

} // namespace Corvane
