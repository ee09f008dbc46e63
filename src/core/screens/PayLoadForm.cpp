/*
 * Closes itself when OnPayLoadClose is raised, if it is available then. It subscribes once, at
 * init.
 */
#include "core/screens/PayLoadForm.h"

namespace Corvane
{

REGISTER_COMPONENT(PayLoadForm);

void PayLoadForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    m_Events += OnPayLoadClose.Subscribe([this] {
        if (IsAvailable())
            Close();
    });
}

} // namespace Corvane
