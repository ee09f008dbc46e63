#include "server/Events.h"

#include "server/Http.h"
#include "server/Json.h"

#include <algorithm>

namespace server
{
namespace
{

constexpr size_t LongestName = 100;

struct Event
{
    long long number = 0, time = 0;
    std::string name, parameters;
};

bool IsPlain(const std::string& text)
{
    return !text.empty() && text.size() <= LongestName &&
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

void Events::Take(const std::string& batch)
{
    const Record record = ParseRecord(batch);
    const std::string installation = TextOf(record, "installation");
    const long long first = NumberOf(record, "first");
    const Json ordered = Json::parse(batch);
    const auto& all = ordered.find("events");
    if (!IsPlain(installation) || first < 1 || all == ordered.end() || !all->is_array())
        throw Refusal(400, "events");

    std::vector<Event> events;
    for (const Json& event : *all)
        events.push_back(EventOf(event, first + static_cast<long long>(events.size())));
    if (events.empty())
        return;

    m_Database.Write("events", [&](soci::session& db) {
        Event event;
        soci::statement insert = (db.prepare << "INSERT INTO events(installation, number, at, name, parameters) "
                                                "VALUES(:installation, :number, :at, :name, :parameters) "
                                                "ON CONFLICT(installation, number) DO NOTHING",
                                  soci::use(installation), soci::use(event.number), soci::use(event.time),
                                  soci::use(event.name), soci::use(event.parameters));
        for (const Event& each : events) {
            event = each;
            insert.execute(true);
        }
    });
}

} // namespace server
