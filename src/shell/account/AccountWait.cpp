/*
 * Closes the waiting overlay through its event after 0.4 seconds, and opens the network notice for
 * failed cloud work.
 */
#include "shell/account/AccountWait.h"

#include "core/screens/PayLoadForm.h"
#include "core/screens/UIExtension.h"
#include "engine/base/Delay.h"

namespace Corvane
{

void ClosePayLoad()
{
    engine::Delay::Call(0.4, [] { PayLoadForm::OnPayLoadClose.Raise(); });
}

void TellOfFailure()
{
    UIExtension::OpenUIForm(UIFormId::NetworkNoticeForm, std::string("SignIn.Away"));
}

} // namespace Corvane
