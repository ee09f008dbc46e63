#include "shell/account/AccountWait.h"

#include "engine/base/Delay.h"
#include "shell/PayLoadForm.h"

namespace Corvane
{

void ClosePayLoad()
{
    engine::Delay::Call(0.4, [] { PayLoadForm::OnPayLoadClose.Raise(); });
}

} // namespace Corvane
