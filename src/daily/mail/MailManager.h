#pragma once

namespace Corvane
{

// The player's mailbox. There is no mail yet.
class MailManager
{
public:
    static bool GetRedPointStatus() { return false; }
};

} // namespace Corvane
