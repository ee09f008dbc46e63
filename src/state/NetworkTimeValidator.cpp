/*
 * Compares the device's clock with the time of NTP servers and tells a callback whether they agree
 * closely enough. ValidateTime starts the Validate routine, which asks one server after another
 * and stops at the first readable answer. Each blocking exchange runs on a detached thread, while
 * the routine waits for the shared Query to be done. The offset of the last check is kept, so that
 * the next one can notice a changed time zone.
 */
#include "state/NetworkTimeValidator.h"

#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

#include <atomic>
#include <cmath>
#include <cstring>
#include <memory>
#include <netdb.h>
#include <sys/socket.h>
#include <system_error>
#include <thread>
#include <unistd.h>

namespace Corvane
{

using engine::Clock;
using engine::Log;

namespace
{

constexpr const char* NtpPort = "123";
constexpr size_t PacketSize = 48, TransmitTime = 40;
constexpr uint8_t ClientRequest = 0x23; // version 4, mode 3
// Seconds in the 25567 days between the two epochs: 70 years of 365 days and 17 leap days, times
// 86400.
constexpr double From1900To1970 = 2208988800;
constexpr int TimeoutSeconds = 5;

std::vector<uint8_t> Request()
{
    std::vector<uint8_t> packet(PacketSize);
    packet[0] = ClientRequest;
    const uint64_t time = NetworkTimeValidator::GetNtpTimestamp(Clock::UtcNow());
    // The highest byte goes first, as the network expects: the shift falls from 56 at byte 40 to 0
    // at byte 47.
    for (int i = 0; i < 8; ++i)
        packet[TransmitTime + i] = static_cast<uint8_t>(time >> (56 - 8 * i));
    return packet;
}

struct Socket
{
    int handle = -1;
    ~Socket()
    {
        if (handle >= 0)
            close(handle);
    }
};

std::vector<uint8_t> Exchange(const std::string& server, const std::vector<uint8_t>& request)
{
    addrinfo wanted{}, *found = nullptr;
    wanted.ai_socktype = SOCK_DGRAM;
    if (getaddrinfo(server.c_str(), NtpPort, &wanted, &found) != 0)
        return {};
    const std::unique_ptr<addrinfo, decltype(&freeaddrinfo)> address(found, freeaddrinfo);
    const Socket socket{::socket(found->ai_family, found->ai_socktype, found->ai_protocol)};
    const timeval timeout{TimeoutSeconds, 0};
    // A datagram can get lost, and without a limit recv would then wait for ever, and with it the
    // routine that waits for this query.
    setsockopt(socket.handle, SOL_SOCKET, SO_RCVTIMEO, &timeout, sizeof timeout);
    setsockopt(socket.handle, SOL_SOCKET, SO_SNDTIMEO, &timeout, sizeof timeout);
    std::vector<uint8_t> answer(PacketSize);
    // On a datagram socket, connect only fixes the peer, so send and recv need no address and
    // packets from elsewhere are not delivered.
    if (connect(socket.handle, found->ai_addr, found->ai_addrlen) != 0 ||
        send(socket.handle, request.data(), request.size(), 0) < 0)
        return {};
    // recv gives -1 on failure, which becomes size 0. A shorter packet shrinks the answer to what
    // arrived, and ReadAnswer then refuses it.
    answer.resize(std::max<ssize_t>(0, recv(socket.handle, answer.data(), answer.size(), 0)));
    return answer;
}

// The exchange blocks, so a thread of its own does it. `done` is written last.
struct Query
{
    std::vector<uint8_t> answer;
    std::string error; // why there is no answer
    std::atomic<bool> done = false;
};

std::shared_ptr<Query> Ask(const std::string& server)
{
    auto query = std::make_shared<Query>();
    // Thread and routine each hold the query, so either may end first. The request is built here,
    // on the calling thread, before the new one starts.
    std::thread([query, server, request = Request()] {
        query->answer = Exchange(server, request);
        if (query->answer.empty())
            query->error = std::generic_category().message(errno);
        // The release pairs with the acquire in Validate: once done is seen as true, answer and
        // error are complete and may be read there.
        query->done.store(true, std::memory_order_release);
    }).detach();
    return query;
}

// Runs the check, whatever scene comes and goes.
engine::Component& Runner()
{
    static engine::Ref<engine::Component> runner;
    if (!runner)
        runner = &engine::SceneObject::Create("TimeValidator_CoroutineRunner", &engine::World::Root())
                      .Add<engine::Component>();
    return *runner;
}

} // namespace

void NetworkTimeValidator::Initialize()
{
    s_IsInitialized = true;
}

void NetworkTimeValidator::ValidateTime(TimeValidationCallback callback)
{
    // Before Initialize, the callback is told "valid" within this very call; afterwards it is
    // called from the routine.
    if (s_IsInitialized)
        Runner().StartRoutine(Validate(std::move(callback)));
    else
        callback(true, "系统未初始化");
}

engine::Routine NetworkTimeValidator::Validate(TimeValidationCallback callback)
{
    std::optional<double> networkTime;
    // An attempt goes through all servers, and the delay lies only between attempts. Three
    // attempts at two silent servers would make six queries and two delays.
    for (int attempt = 0; attempt < Settings.maxRetryAttempts && !networkTime; ++attempt) {
        if (attempt > 0)
            co_await engine::Seconds(Settings.retryDelay);
        for (size_t i = 0; i < ntpServers.size() && !networkTime; ++i) {
            const std::shared_ptr<Query> query = Ask(ntpServers[i]);
            co_await engine::Until([&] { return query->done.load(std::memory_order_acquire); });
            if (!query->error.empty())
                Log::Info("NTP请求Socket异常: {0}", query->error);
            networkTime = ReadAnswer(query->answer);
        }
    }

    const double now = Clock::UtcNow();
    const int zoneOffset = Clock::ZoneOffset(now);
    const bool zoneChanged = s_LastCheck && s_LastCheck->zoneOffset != zoneOffset;
    // Without a network time the clock counts as valid, so a player who is offline is not turned
    // away.
    const bool isValid = s_IsGMSet || !networkTime || ValidateWithNetworkTime(now, *networkTime, zoneChanged);
    if (networkTime && isValid && s_LastCheck && now < s_LastCheck->checkedAt)
        Log::Warning("UTC时间回退，可能发生了时间篡改");
    // Stored whatever the result, so a changed zone widens the limit for one check only; the next
    // compares with the new offset.
    s_LastCheck = TimeRecord{now, zoneOffset};
    s_LastNetworkTime = networkTime.value_or(s_LastNetworkTime);
    Log::Info("时间验证结果: {0}, 本地时间: {1}, 网络时间: {2}", isValid,
              engine::Dates::Format(now + zoneOffset, engine::Dates::Second),
              networkTime ? engine::Dates::Format(*networkTime, engine::Dates::Second) : "");
    callback(isValid, isValid ? "" : "时间验证失败");
}

bool NetworkTimeValidator::ValidateWithNetworkTime(double utc, double networkUtc, bool zoneChanged)
{
    float allowed = Settings.timeDifferenceThreshold + Settings.allowedNetworkDelay;
    if (zoneChanged) {
        Log::Debug("检测到可能的时区变化，增加验证阈值");
        allowed += Settings.timezoneChangeThreshold * 60;
    }
    // Both times are in seconds and the limit is in minutes: a difference of 90 seconds counts as
    // 1.5.
    return std::abs(utc - networkUtc) / 60 <= allowed;
}

void NetworkTimeValidator::SetTimeValid4GM(int value)
{
    Log::Debug("SetTimeValid4GM:{0}", value);
    s_IsGMSet = value == 1;
}

double NetworkTimeValidator::GetLastNetworkLocalTime()
{
    return s_LastNetworkTime + Clock::ZoneOffset(s_LastNetworkTime);
}

uint64_t NetworkTimeValidator::GetNtpTimestamp(double utc)
{
    const double seconds = utc + From1900To1970, whole = std::floor(seconds);
    // Whole seconds fill the upper 32 bits and the fraction, in units of 1/2^32, the lower. For
    // utc 0.5 these are 2208988800 and 2147483648.
    return static_cast<uint64_t>(whole) << 32 | static_cast<uint64_t>((seconds - whole) * 4294967296.0);
}

std::optional<double> NetworkTimeValidator::ReadAnswer(const std::vector<uint8_t>& answer)
{
    // An empty or cut answer gives no time, which sends Validate on to the next server.
    if (answer.size() < PacketSize)
        return {};
    uint64_t time = 0;
    for (int i = 0; i < 8; ++i)
        time = time << 8 | answer[TransmitTime + i];
    // Undoes GetNtpTimestamp: an upper half of 2208988860 and a lower one of 2147483648 give 60.5.
    return static_cast<double>(time >> 32) + static_cast<double>(time & 0xffffffff) / 4294967296.0 - From1900To1970;
}

} // namespace Corvane
