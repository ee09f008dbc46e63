#include "server/CloudCopy.h"

#include "server/Json.h"

#include <algorithm>
#include <cctype>
#include <charconv>

namespace server
{
namespace
{

constexpr size_t LongestName = 100;
const std::string WholeCopy; // has no name

bool IsName(const std::string& name)
{
    return !name.empty() && name.size() <= LongestName &&
           std::ranges::all_of(name, [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; });
}

std::map<std::string, std::string> WrittenMembers(const Request& request)
{
    auto members = MembersOf(request.body);
    if (!std::ranges::all_of(members, [](const auto& member) { return IsName(member.first); }))
        throw Refusal(400, "member name");
    return members;
}

long long NumberOfWrite(const Request& request)
{
    const std::string text = request.Header("x-write-number");
    long long number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size() || number <= 0)
        throw Refusal(400, "write number");
    return number;
}

// The first step of each write: nobody else writes to this copy until the transaction ends.
void Hold(Connection& db, const std::string& userId)
{
    Change(db, "UPDATE accounts SET changes = changes + 1 WHERE user_id = :id", userId);
}

bool HasReplacedSince(Connection& db, const Session& session, long long number)
{
    long long last = 0;
    Find(db, "SELECT number FROM writes WHERE session = :session AND name = :name", std::tie(last), session.hash,
         WholeCopy);
    return last >= number;
}

// False when the session has written this member since.
bool IsNewest(Connection& db, const Session& session, const std::string& name, long long number)
{
    return Change(
               db,
               "INSERT INTO writes(session, name, number) VALUES(:session, :name, :number) ON CONFLICT(session, name) "
               "DO UPDATE SET number = excluded.number WHERE writes.number < excluded.number",
               session.hash, name, number) == 1;
}

} // namespace

Response CloudCopy::Get(const std::string& userId)
{
    std::string copy;
    m_Database.Read("copy", [&](Connection& db) {
        std::string name, value;
        ForEach(
            db, "SELECT name, value FROM members WHERE user_id = :id ORDER BY name", std::tie(name, value),
            [&] { copy += (copy.empty() ? "{\"" : ",\"") + name + "\":" + value; }, userId);
    });
    return copy.empty() ? Response{404, "null"} : Response{200, copy + "}"};
}

Response CloudCopy::GetMember(const std::string& userId, const std::string& name)
{
    std::string value;
    const bool found = IsName(name) && m_Database.Read("member", [&](Connection& db) {
        return Find(db, "SELECT value FROM members WHERE user_id = :id AND name = :name", std::tie(value), userId,
                    name);
    });
    return found ? Response{200, value} : Response{404, "null"};
}

Response CloudCopy::Replace(const Session& session, const Request& request)
{
    auto members = WrittenMembers(request);
    std::erase_if(members, [](const auto& member) { return member.second == "null"; });
    const long long number = NumberOfWrite(request);

    m_Database.Write("replaced copy", [&](Connection& db) {
        Hold(db, session.userId);
        if (HasReplacedSince(db, session, number))
            return;

        // What this session has written since stays as it is, and also what it has removed since.
        std::string written;
        ForEach(
            db, "SELECT name FROM writes WHERE session = :session AND number >= :number", std::tie(written),
            [&] { members.erase(written); }, session.hash, number);
        Change(db,
               "DELETE FROM members WHERE user_id = :id AND name NOT IN "
               "(SELECT name FROM writes WHERE session = :session AND number >= :number)",
               session.userId, session.hash, number);
        Change(db, "DELETE FROM writes WHERE session = :session AND number < :number", session.hash, number);
        IsNewest(db, session, WholeCopy, number);

        for (const auto& [name, value] : members)
            Change(db, "INSERT INTO members(user_id, name, value) VALUES(:id, :name, :value)", session.userId, name,
                   value);
    });
    return {200, "{}"};
}

Response CloudCopy::Update(const Session& session, const Request& request)
{
    const auto members = WrittenMembers(request);
    const long long number = NumberOfWrite(request);

    m_Database.Write("updated members", [&](Connection& db) {
        Hold(db, session.userId);
        if (HasReplacedSince(db, session, number))
            return;
        for (const auto& [name, value] : members) {
            if (!IsNewest(db, session, name, number))
                continue;
            if (value == "null")
                Change(db, "DELETE FROM members WHERE user_id = :id AND name = :name", session.userId, name);
            else
                Change(
                    db,
                    "INSERT INTO members(user_id, name, value) VALUES(:id, :name, :value) ON CONFLICT(user_id, name) "
                    "DO UPDATE SET value = excluded.value",
                    session.userId, name, value);
        }
    });
    return {200, "{}"};
}

} // namespace server
