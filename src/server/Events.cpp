#include "server/Events.h"

#include "server/Http.h"
#include "server/Json.h"

#include <algorithm>

namespace server
{
namespace
{

constexpr size_t LongestWord = 100;
constexpr size_t RowBytes = 100; // what each event takes beside its texts, in the table and in its index
constexpr long long KeptDays = 90, ForgottenAtOnce = 1000;

struct Event
{
    long long number = 0, time = 0;
    std::string name, parameters;
};

bool IsPlain(const std::string& text)
{
    return !text.empty() && text.size() <= LongestWord &&
           std::ranges::all_of(text, [](char c) { return c >= ' ' && c <= '~'; });
}

// Parameters keep their order and types: 1 stays 1 and 1.0 stays 1.0.
Event EventOf(const Json& record, long long number)
{
    const auto name = record.find("name"), time = record.find("time"), parameters = record.find("parameters");
    const bool whole = name != record.end() && name->is_string() && time != record.end() && time->is_number_integer() &&
                       parameters != record.end() && parameters->is_object();
    if (!whole || !IsPlain(name->get<std::string>()) ||
        std::ranges::any_of(*parameters, [](const Json& value) { return value.is_structured(); }))
        throw Refusal(400, "event");
    return {number, time->get<long long>(), name->get<std::string>(), parameters->dump()};
}

} // namespace

void Events::Take(const std::string& batch, const std::string& address)
{
    const Record record = ParseRecord(batch);
    const std::string installation = TextOf(record, "installation");
    const long long first = NumberOf(record, "first");
    const Json ordered = ParseInOrder(batch);
    const auto& all = ordered.find("events");
    if (!IsPlain(installation) || first < 1 || all == ordered.end() || !all->is_array())
        throw Refusal(400, "events");

    std::vector<Event> events;
    for (const Json& event : *all)
        events.push_back(EventOf(event, first + static_cast<long long>(events.size())));
    const long long today = Seconds(m_Clock) / Day;
    if (events.empty() || !HasRoom(today, address))
        return;

    const size_t kept = m_Database.Write("events", [&](Connection& db) {
        Change(
            db,
            "INSERT INTO event_days(day, installation, last) VALUES(:day, :installation, :last) "
            "ON CONFLICT(day, installation) DO UPDATE SET last = excluded.last WHERE event_days.last < excluded.last",
            today, installation, events.back().number);
        size_t bytes = RowBytes;
        for (const Event& event : events) {
            const long long added = Change(
                db,
                "INSERT INTO events(installation, number, at, name, parameters) VALUES(:installation, :number, :at, "
                ":name, :parameters) ON CONFLICT(installation, number) DO NOTHING",
                installation, event.number, event.time, event.name, event.parameters);
            if (added == 1)
                bytes += RowBytes + 2 * installation.size() + event.name.size() + event.parameters.size();
        }
        ForgetBefore(db, today - KeptDays);
        return bytes;
    });
    CountKept(address, kept);
}

bool Events::HasRoom(long long day, const std::string& address)
{
    const std::lock_guard lock(m_Mutex);
    if (day != m_Day) {
        m_Day = day;
        m_Kept = 0;
        m_KeptOf.clear();
    }
    return m_Kept < RoomOfAll && m_KeptOf[address] < RoomOfAddress;
}

void Events::CountKept(const std::string& address, size_t bytes)
{
    const std::lock_guard lock(m_Mutex);
    m_Kept += bytes;
    m_KeptOf[address] += bytes;
}

// Only what one installation has sent on one day: each batch that comes takes such a portion away, so they keep pace.
void Events::ForgetBefore(Connection& db, long long oldest)
{
    long long day = 0, last = 0;
    std::string installation;
    if (!Find(db,
              "SELECT day, installation, last FROM event_days WHERE day < :oldest ORDER BY day, installation LIMIT 1",
              std::tie(day, installation, last), oldest))
        return;
    const long long forgotten =
        Change(db,
               "DELETE FROM events WHERE installation = :installation AND number IN "
               "(SELECT number FROM events WHERE installation = :same AND number <= :last LIMIT :portion)",
               installation, installation, last, ForgottenAtOnce);
    if (forgotten < ForgottenAtOnce)
        Change(db, "DELETE FROM event_days WHERE day = :day AND installation = :installation", day, installation);
}

} // namespace server
