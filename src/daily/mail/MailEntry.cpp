/*
 * Runs the first-login mail trigger ahead of every menu entry refresh, so that trigger must bear
 * repeated calls.
 */
#include "daily/mail/MailTriggerHelper.h"
#include "guides/MenuEntry.h"

namespace Corvane
{

class MailEntry : public MenuEntry
{
public:
    void Refresh() override
    {
        MailTriggerHelper::OnFirstLogin();
        MenuEntry::Refresh();
    }
};

REGISTER_COMPONENT(MailEntry);

} // namespace Corvane
