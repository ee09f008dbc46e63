#include "server/Server.h"

#include "compression/StringCompressionHelper.h"
#include "server/Accounts.h"
#include "server/CloudCopy.h"
#include "server/Events.h"
#include "server/GiftCodes.h"
#include "server/Json.h"
#include "server/Rankings.h"
#include "server/RateLimit.h"
#include "server/Secrets.h"
#include "server/Tokens.h"

#include <cstdlib>

namespace server
{
namespace
{

using Corvane::StringCompressionHelper;

constexpr size_t LongestBody = 64 << 10, LongestText = 1 << 20;
constexpr int QuickCompression = 5; // the densest takes thirty times as long

const std::string Copies = "/users/", Backend = "/api/";

Response Envelope(const Json& reply)
{
    const std::string text = StringCompressionHelper::BrotliCompressBytes(reply.dump(), QuickCompression);
    return {200, Json{{"data", StringCompressionHelper::ToBase64(text)}, {"success", true}, {"error", ""}}.dump()};
}

Record Unpack(const Request& request)
{
    std::string text;
    try {
        text = StringCompressionHelper::BrotliDecompressBytes(
            StringCompressionHelper::FromBase64(TextOf(ParseRecord(request.body), "data")), LongestText);
    } catch (const std::runtime_error&) {
        throw Refusal(400, "data");
    }
    return ParseRecord(text);
}

// Ids of players are secrets, so a log shows their beginning only.
std::string ForLog(const std::string& id)
{
    return id.substr(0, 6);
}

} // namespace

std::string DateText(long long seconds)
{
    const std::chrono::sys_seconds time{std::chrono::seconds(seconds)};
    const auto day = std::chrono::floor<std::chrono::days>(time);
    const std::chrono::year_month_day date(day);
    const std::chrono::hh_mm_ss clock(time - day);
    char text[64];
    std::snprintf(text, sizeof text, "%04d-%02u-%02uT%02d:%02d:%02dZ", static_cast<int>(date.year()),
                  static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()),
                  static_cast<int>(clock.hours().count()), static_cast<int>(clock.minutes().count()),
                  static_cast<int>(clock.seconds().count()));
    return text;
}

// Sends each request to whoever knows the answer.
class Server::Desk
{
public:
    explicit Desk(const Options& options)
        : m_IsOpen(!options.certificate.empty()), m_Clock(options.now), m_Log(options.log), m_Started(Seconds(m_Clock)),
          m_Database(options.database, options.log), m_Tokens(m_Database.Setting("key", NewSecret()), m_Clock),
          m_Accounts(m_Database, m_Clock),
          m_Http(options.port, options.certificate, options.key, options.isBehindProxy,
                 {[this](const Request& request) { return RefuseTooMany(request); },
                  [this](const Request& request) { return Answer(request); },
                  [](const Request& request) { return request.path == "/signin"; },
                  [](const Request& request) {
                      return request.path.starts_with(Copies) ? CloudCopy::Longest : LongestBody;
                  }})
    {
    }

    int Port() const { return m_Http.Port(); }
    bool IsOpen() const { return m_IsOpen; }

private:
    // Copies count by account. Reports come from everybody who plays, and leave the rest its room.
    std::optional<Response> RefuseTooMany(const Request& request)
    {
        RateLimit& limit = request.path == "/events" ? m_Reporting : m_Addresses;
        if (request.path.starts_with(Copies) || limit.Allows(request.address))
            return {};
        return Refusal(429, "too many requests").response;
    }

    Response Answer(const Request& request)
    {
        try {
            return Route(request);
        } catch (const Refusal& refusal) {
            return refusal.response;
        } catch (const DatabaseFailed&) {
            return {503, R"({"message":"no database"})"};
        } catch (const std::exception& error) {
            m_Log("error: " + request.method + " failed"); // its text may hold what was sent
            return {500, R"({"message":"error"})"};
        }
    }

    Response Route(const Request& request)
    {
        const std::string what = request.method + " " + request.path;
        if (request.path.starts_with(Copies))
            return AnswerForCopy(request);
        if (what == "POST /signin")
            return m_Accounts.SignIn(request);
        if (what == "POST /session")
            return m_Accounts.OpenSession(request);
        if (what == "DELETE /session")
            return m_Accounts.CloseSession(request);
        if (what == "POST /events") {
            m_Events.Take(request.body, request.address);
            return {200, "{}"};
        }
        if (what == "POST /api/token")
            return GiveToken(request);
        if (what == "GET /health")
            return Envelope({{"users", m_Rankings.Players()},
                             {"uptime", std::to_string(Seconds(m_Clock) - m_Started) + " s"},
                             {"isHealthy", true}});
        if (request.path.starts_with(Backend))
            return AnswerForPlayer(what, request);
        throw Refusal(404, "unknown");
    }

    Response AnswerForCopy(const Request& request)
    {
        const Session session = m_Accounts.SessionOf(request);
        const std::string path = request.path.substr(Copies.size());
        const size_t slash = path.find('/');
        if (path.substr(0, slash) != session.userId)
            throw Refusal(403, "not yours");
        if (!m_Copying.Allows(session.userId))
            throw Refusal(429, "too many requests");
        if (slash != std::string::npos) {
            if (request.method != "GET")
                throw Refusal(405, "read only");
            return m_Copies.GetMember(session, path.substr(slash + 1));
        }
        if (request.method == "GET")
            return m_Copies.Get(session);
        if (request.method != "PUT" && request.method != "PATCH")
            throw Refusal(405, "unknown");
        return request.method == "PUT" ? m_Copies.Replace(session, request) : m_Copies.Update(session, request);
    }

    Response GiveToken(const Request& request)
    {
        const std::string userId = TextOf(ParseRecord(request.body), "userId");
        if (!Tokens::IsUserId(userId))
            throw Refusal(400, "userId");
        CountRequestOf(userId);
        return {200, Json{{"success", true},
                          {"token", m_Tokens.For(userId)},
                          {"expiresIn", Tokens::Hold},
                          {"maxTokens", 1},
                          {"currentTokens", 1},
                          {"generatedAt", DateText(Seconds(m_Clock))},
                          {"error", ""},
                          {"message", ""}}
                         .dump()};
    }

    Response AnswerForPlayer(const std::string& what, const Request& request)
    {
        const std::string userId = request.Header("x-user-id");
        if (!m_Tokens.IsFor(userId, request.Header("x-auth-token")))
            throw Refusal(401, "token");
        CountRequestOf(userId);
        if (what == "POST /api/redeem-code")
            return Envelope(m_Codes.Redeem(m_Accounts.EmailOf(request), TextOf(ParseRecord(request.body), "code"),
                                           request.Header("x-gift-attempt"), request.address));

        if (!Tokens::IsSecret(userId))
            throw Refusal(401, "token");
        if (what == "GET /api/leaderboard") {
            const auto limit = request.parameters.find("limit");
            return Envelope(m_Rankings.Leaderboard(
                userId, limit == request.parameters.end() ? 100 : std::strtoll(limit->second.c_str(), nullptr, 10)));
        }
        const bool activity = what == "POST /api/activity-ranking";
        if (!activity && what != "POST /api/submit-level")
            throw Refusal(404, "unknown");
        const Record record = Unpack(request);
        if (TextOf(record, "userId") != userId)
            throw Refusal(401, "token");
        if (activity)
            return Envelope(m_Rankings.WeeklyActivity(userId, record));
        try {
            return Envelope(m_Rankings.Submit(userId, record));
        } catch (const Refusal& refusal) {
            if (refusal.response.status == 403)
                m_Log("refused: a score of the banned player " + ForLog(userId));
            throw;
        }
    }

    // Nobody knows how many players share the id of those without an account, and anybody can name an address.
    void CountRequestOf(const std::string& userId)
    {
        if (Tokens::IsSecret(userId) && !m_Players.Allows(userId))
            throw Refusal(429, "too many requests");
    }

    bool m_IsOpen; // to everybody, with TLS
    Clock m_Clock;
    Log m_Log;
    long long m_Started;
    Database m_Database;
    Tokens m_Tokens;
    Accounts m_Accounts;
    CloudCopy m_Copies{m_Database};
    Events m_Events{m_Database, m_Clock};
    GiftCodes m_Codes{m_Database, m_Clock};
    Rankings m_Rankings{m_Database, m_Tokens, m_Clock};
    RateLimit m_Addresses{1200, m_Clock}, m_Reporting{1200, m_Clock}, m_Players{60, m_Clock}, m_Copying{3000, m_Clock};
    Http m_Http; // last: it answers as soon as it stands
};

Server::Server(const Options& options) : m_Desk(std::make_unique<Desk>(options)) {}

Server::~Server() = default;

std::string Server::Address() const
{
    return (m_Desk->IsOpen() ? "https://127.0.0.1:" : "http://127.0.0.1:") + std::to_string(m_Desk->Port());
}

void AddGiftCode(const Options& options, const std::string& code, long long type, long long uses)
{
    Database database(options.database, options.log);
    GiftCodes(database, options.now).Add(code, type, uses);
}

std::string NewPassword(const Options& options, const std::string& email)
{
    Database database(options.database, options.log);
    return Accounts(database, options.now).NewPassword(email);
}

bool Ban(const Options& options, const std::string& publicId)
{
    Database database(options.database, options.log);
    const Tokens tokens(database.Setting("key", NewSecret()), options.now);
    return Rankings(database, tokens, options.now).Ban(publicId);
}

} // namespace server
