#pragma once

#include "server/Accounts.h"

namespace server
{

// A player's state as his devices have last sent it: a record whose members keep the text that they came with.
//
// It belongs to the session that last replaced it or fetched it whole, also after that one has ended: only there is a
// state that the copy continues. All others are refused (412) until they have seen what they would overwrite.
class CloudCopy
{
public:
    static constexpr size_t Longest = 2 << 20; // one member may be as long: a mailbox keeps all its mails

    explicit CloudCopy(Database& database) : m_Database(database) {}

    // Each is for the copy of the session's own user. 404 when there is none.
    Response Get(const Session& session);
    Response GetMember(const Session& session, const std::string& name);

    // The number rises with each write of a session. What comes late never undoes what the same session has written
    // since; a replaced copy counts as a write of every member, also of those that it removed.
    Response Replace(const Session& session, const Request& request);
    Response Update(const Session& session, const Request& request); // null removes a member

private:
    Database& m_Database;
};

} // namespace server
