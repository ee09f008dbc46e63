/*
 * Collects events in a queue and a file and posts them to the server in batches. LogEvent adds to
 * both and starts SendInTurn unless it is running; a batch leaves the queue once the server has
 * taken it or refused it for good, and the file is then written anew. s_First is the number of the
 * event at the front of s_Events, so whatever is removed there must move it too. Open reads back
 * what an earlier run left behind.
 */
#include "services/ServerAnalytics.h"

#include "engine/base/Clock.h"
#include "engine/base/Guid.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/platform/HttpRequest.h"
#include "engine/platform/Store.h"
#include "services/GameServer.h"

#include <deque>
#include <filesystem>
#include <fstream>

using engine::HttpRequest;
using engine::Json;
using engine::JsonText;

namespace services
{
namespace
{

ServerAnalytics s_ServerAnalytics;

constexpr double BatchSeconds = 10;
constexpr size_t BatchEvents = 200, BatchBytes = 48 << 10; // the server takes 64 KB
constexpr size_t LongestFile = 5 << 20;

// The file's first line is the number of its first event; each of the others is one event.
std::string s_File;
std::ofstream s_Stream;
std::deque<std::string> s_Events;
int64_t s_First = 1;
size_t s_Length = 0; // of the file
bool s_IsSending = false;

std::string Installation()
{
    constexpr const char* Key = "Installation.Id";
    engine::Store& store = engine::Store::Installation();
    // Made once and saved at once, so that later starts send the same id.
    if (!store.Has(Key)) {
        store.Set(Key, engine::NewGuid());
        engine::Store::Save();
    }
    return *store.Get<std::string>(Key);
}

void Rewrite()
{
    if (s_File.empty())
        return;
    // The new content goes to a second file that replaces the old one only when it is complete. A
    // process killed halfway leaves the old file whole.
    const std::string next = s_File + ".new";
    s_Stream.close();
    s_Stream.open(next, std::ios::trunc);
    s_Stream << s_First << "\n";
    s_Length = 0;
    for (const std::string& event : s_Events) {
        s_Stream << event << "\n";
        // One more for the line's end. The number in the first line is not counted.
        s_Length += event.size() + 1;
    }
    s_Stream.flush();
    if (s_Stream)
        return std::filesystem::rename(next, s_File);
    s_Stream.close(); // the disk is full: the old file stays, and with it the number that comes next
    s_Stream.open(s_File, std::ios::app);
}

void Forget(size_t count)
{
    // Callers must not pass more than the queue holds.
    s_Events.erase(s_Events.begin(), s_Events.begin() + static_cast<std::ptrdiff_t>(count));
    s_First += static_cast<int64_t>(count);
}

void KeepNewest()
{
    if (s_Length <= LongestFile)
        return;
    size_t dropped = 0;
    // Drops the oldest events down to half the limit, not just below it; otherwise nearly every
    // further event would rewrite the whole file.
    for (size_t left = s_Length; left > LongestFile / 2; ++dropped)
        left -= s_Events[dropped].size() + 1;
    Forget(dropped);
    Rewrite();
}

engine::Task<> SendBatch()
{
    size_t count = 0;
    std::string list;
    while (count < s_Events.size() && count < BatchEvents && list.size() + s_Events[count].size() < BatchBytes)
        list += (list.empty() ? "" : ",") + s_Events[count++];
    // Kept for after the wait, during which LogEvent may drop events through KeepNewest and move
    // s_First.
    const int64_t first = s_First;
    const std::string body = R"({"installation":")" + Installation() + R"(","first":)" + std::to_string(first) +
                             R"(,"events":[)" + list + "]}";
    const HttpRequest::Message message{
        "POST", GameServer::Address() + "/events", {"Content-Type: application/json"}, body};

    const HttpRequest::Reply reply = co_await HttpRequest::Send(message);
    const bool isUseless = reply.status == 400 || reply.status == 413; // it would be refused for ever
    if (isUseless)
        engine::Log::Error("The server refuses events from number {0} on: {1}", first, reply.body);
    // Nothing is forgotten, so the next turn sends these events again under the same numbers.
    if (!reply.IsSuccess() && !isUseless)
        co_return;
    // Counts only those of the batch that are still queued. With first 1 and 200 sent, a drop of
    // 50 meanwhile has moved s_First to 51, and 201 - 51 leaves 150 to remove. If all of them are
    // gone already, it is 0.
    const auto gone = static_cast<size_t>(std::max<int64_t>(first + static_cast<int64_t>(count) - s_First, 0));
    Forget(std::min(gone, s_Events.size())); // some may have been dropped meanwhile
    Rewrite();
}

engine::Task<> SendInTurn()
{
    s_IsSending = true;
    while (!s_Events.empty()) {
        // The wait comes before the sending, so events that follow closely share a batch. Without
        // an address the loop keeps waiting and the events stay.
        co_await engine::After(BatchSeconds);
        if (!GameServer::Address().empty())
            co_await SendBatch();
    }
    s_IsSending = false;
}

} // namespace

AnalyticsService* AnalyticsService::Current = &s_ServerAnalytics;

void ServerAnalytics::Open(const std::string& file)
{
    s_File = file;
    s_IsSending = false;
    s_Events.clear();
    s_First = 1;
    std::ifstream old(file);
    // A first line that is no number reads as 0 and is raised to 1.
    if (std::string line; std::getline(old, line))
        s_First = std::max<int64_t>(std::atoll(line.c_str()), 1);
    for (std::string line; std::getline(old, line);)
        if (Json::accept(line)) // a killed process may have left half a line
            s_Events.push_back(line);
    // Clears broken lines out of the file and leaves s_Stream open, which LogEvent needs to
    // append.
    Rewrite();
    if (!s_Events.empty())
        SendInTurn();
}

void ServerAnalytics::Close()
{
    s_Stream.close();
    // Without a name Rewrite does nothing, and the empty queue ends SendInTurn at its next check.
    s_File.clear();
    s_Events.clear();
}

void ServerAnalytics::LogEvent(const std::string& name, const std::vector<Parameter>& parameters)
{
    Json values = Json::object();
    for (const Parameter& parameter : parameters)
        std::visit(
            [&](const auto& value) {
                if constexpr (std::is_same_v<std::decay_t<decltype(value)>, std::monostate>)
                    values[parameter.name] = nullptr;
                else
                    values[parameter.name] = value;
            },
            parameter.value);
    const Json event = {{"name", name},
                        {"time", static_cast<int64_t>(engine::Clock::UtcNow() * 1000)},
                        {"parameters", std::move(values)}};
    // Bytes that are not valid UTF-8 are replaced; by default the JSON library would throw, and a
    // bad name would cost the event.
    s_Events.push_back(JsonText(event, Json::error_handler_t::replace));
    s_Length += s_Events.back().size() + 1;
    if (s_Stream.is_open())
        s_Stream << s_Events.back() << std::endl; // on its way to the disk, whatever becomes of the process
    KeepNewest();
    if (!s_IsSending)
        SendInTurn();
}

engine::Task<std::string> ServerAnalytics::InstallationId()
{
    co_return Installation();
}

} // namespace services
