#include "server/CloudCopy.h"

#include "server/Json.h"

#include <algorithm>
#include <cctype>
#include <charconv>

namespace server
{
namespace
{

constexpr size_t LongestMemberName = 100;
const std::string WholeCopy; // has no name

bool IsMemberName(const std::string& name)
{
    return !name.empty() && name.size() <= LongestMemberName &&
           std::ranges::all_of(name, [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; });
}

std::map<std::string, std::string> WrittenMembers(const Request& request)
{
    auto members = MembersOf(request.body);
    if (!std::ranges::all_of(members, [](const auto& member) { return IsMemberName(member.first); }))
        throw Refusal(400, "member name");
    return members;
}

long long NumberIn(const std::string& text)
{
    long long number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size() || number <= 0)
        throw Refusal(400, "write number");
    return number;
}

long long NumberOfWrite(const Request& request)
{
    return NumberIn(request.Header("x-write-number"));
}

// The first step of whoever changes or takes a copy: nobody else does until the transaction ends.
void Hold(Connection& db, const std::string& userId, int changes)
{
    Change(db, "UPDATE accounts SET changes = changes + :changes WHERE user_id = :id", changes, userId);
}

std::string OwnerOf(Connection& db, const std::string& userId)
{
    std::string owner;
    Find(db, "SELECT session FROM copy_owners WHERE user_id = :id", std::tie(owner), userId);
    return owner;
}

void GiveTo(Connection& db, const Session& session)
{
    Change(db,
           "INSERT INTO copy_owners(user_id, session) VALUES(:id, :session) ON CONFLICT(user_id) DO UPDATE SET session "
           "= excluded.session WHERE copy_owners.session <> excluded.session",
           session.userId, session.hash);
}

// Before the reading itself, so that a change between the two counts as unseen.
void NoteReading(Connection& db, const Session& session)
{
    Change(db,
           "INSERT INTO copy_reads(session, changes) SELECT :session, changes FROM accounts WHERE user_id = :id "
           "ON CONFLICT(session) DO UPDATE SET changes = excluded.changes",
           session.hash, session.userId);
}

bool HasSeenLastChange(Connection& db, const Session& session)
{
    long long seen = 0;
    return Find(db,
                "SELECT 1 FROM copy_reads, accounts WHERE session = :session AND user_id = :id "
                "AND copy_reads.changes = accounts.changes - 1", // the last one is the write that asks
                std::tie(seen), session.hash, session.userId);
}

// A copy from before there were owners, which only one device can have written, or none at all.
bool IsNobodyElses(Connection& db, const std::string& userId)
{
    long long sessions = 0, members = 0;
    Find(db, "SELECT COUNT(*) FROM sessions WHERE user_id = :id", std::tie(sessions), userId);
    return sessions == 1 || !Find(db, "SELECT 1 FROM members WHERE user_id = :id LIMIT 1", std::tie(members), userId);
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

// A backup that was put back, or a replica that was late, lacks writes that the session has had confirmed.
bool HasForgotten(Connection& db, const Session& session, const Request& request)
{
    const std::string confirmed = request.Header("x-confirmed-write");
    long long newer = 0;
    return !confirmed.empty() &&
           !Find(db, "SELECT 1 FROM writes WHERE session = :session AND number >= :number LIMIT 1", std::tie(newer),
                 session.hash, NumberIn(confirmed));
}

std::string CopyOf(Connection& db, const std::string& userId)
{
    std::string copy, name, value;
    ForEach(
        db, "SELECT name, value FROM members WHERE user_id = :id ORDER BY name", std::tie(name, value),
        [&] { copy += (copy.empty() ? "{\"" : ",\"") + name + "\":" + value; }, userId);
    return copy.empty() ? "" : copy + "}";
}

// After each write. Most are short, so a copy is only measured when all that was written since the last time could have
// filled it.
void CheckLength(Connection& db, const std::string& userId, const std::map<std::string, std::string>& written)
{
    size_t length = 0;
    for (const auto& [name, value] : written)
        length += name.size() + value.size() + std::string_view(R"("":,)").size();
    if (Change(db, "UPDATE copy_room SET bytes = bytes - :length WHERE user_id = :id AND bytes >= :same",
               static_cast<long long>(length), userId, static_cast<long long>(length)) == 1)
        return;
    const size_t whole = CopyOf(db, userId).size();
    if (whole > CloudCopy::Longest)
        throw Refusal(413, "too long");
    Change(db,
           "INSERT INTO copy_room(user_id, bytes) VALUES(:id, :bytes) "
           "ON CONFLICT(user_id) DO UPDATE SET bytes = excluded.bytes",
           userId, static_cast<long long>(CloudCopy::Longest - whole));
}

} // namespace

Response CloudCopy::Get(const Session& session)
{
    std::string copy;
    m_Database.Write("copy", [&](Connection& db) {
        Hold(db, session.userId, 0);
        NoteReading(db, session);
        copy = CopyOf(db, session.userId);
        if (!copy.empty())
            GiveTo(db, session);
    });
    return copy.empty() ? Response{404, "null"} : Response{200, copy};
}

Response CloudCopy::GetMember(const Session& session, const std::string& name)
{
    std::string value;
    const bool found = IsMemberName(name) && m_Database.Write("member", [&](Connection& db) {
        NoteReading(db, session);
        return Find(db, "SELECT value FROM members WHERE user_id = :id AND name = :name", std::tie(value),
                    session.userId, name);
    });
    return found ? Response{200, value} : Response{404, "null"};
}

Response CloudCopy::Replace(const Session& session, const Request& request)
{
    auto members = WrittenMembers(request);
    std::erase_if(members, [](const auto& member) { return member.second == "null"; });
    const long long number = NumberOfWrite(request);

    m_Database.Write("replaced copy", [&](Connection& db) {
        Hold(db, session.userId, 1);
        const std::string owner = OwnerOf(db, session.userId);
        if (owner != session.hash && !HasSeenLastChange(db, session) &&
            (!owner.empty() || !IsNobodyElses(db, session.userId)))
            throw Refusal(412, "changed elsewhere");
        if (HasReplacedSince(db, session, number))
            return;
        GiveTo(db, session);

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
        CheckLength(db, session.userId, members);
    });
    return {200, "{}"};
}

Response CloudCopy::Update(const Session& session, const Request& request)
{
    const auto members = WrittenMembers(request);
    const long long number = NumberOfWrite(request);

    m_Database.Write("updated members", [&](Connection& db) {
        Hold(db, session.userId, members.empty() ? 0 : 1); // who changes nothing only asks whether it is still his
        if (HasForgotten(db, session, request))
            throw Refusal(410, "put back");
        const std::string owner = OwnerOf(db, session.userId);
        if (!owner.empty() && owner != session.hash)
            throw Refusal(412, "continued elsewhere");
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
        CheckLength(db, session.userId, members);
    });
    return {200, "{}"};
}

} // namespace server
