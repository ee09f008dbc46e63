/*
 * Runs HTTP requests as routines and turns their replies into callbacks. AskForToken fetches a
 * token and TakeToken remembers it with its end, but the caller has to pass it to ExecuteRequest
 * himself. A request goes through Send to TakeReply, which opens the envelope, unpacks its data
 * and parses the result. Failures reach onError through Fail, which puts the client's mark in
 * front. The one request under way is held in m_Request, by which it is replaced or cancelled.
 */
#include "online/backend/BackendClient.h"

#include "compression/StringCompressionHelper.h"
#include "core/utils/JsonMembers.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "services/GameServer.h"
#include "state/ValidateManager.h"

#include <algorithm>
#include <cmath>

namespace Corvane
{

using engine::HttpRequest;
using engine::JsonText;
using engine::Log;

namespace
{

constexpr double LongestWait = 5; // of game time; the request itself has as much real time

struct TokenResponse
{
    bool success = false;
    std::string token, generatedAt, error;
    int expiresIn = 0; // seconds

    void Members(auto&& member)
    {
        member("success", success);
        member("token", token);
        member("expiresIn", expiresIn);
        member("generatedAt", generatedAt);
        member("error", error);
    }
};

struct CompressedResponse
{
    std::string data, error;
    bool success = false;

    void Members(auto&& member)
    {
        member("data", data);
        member("success", success);
        member("error", error);
    }
};

struct ErrorResponse
{
    std::string message;

    void Members(auto&& member) { member("message", message); }
};

// The failure when the text is no JSON.
template <class T>
std::string Read(const std::string& text, T& record)
{
    // An empty result means success. The catch also covers JSON whose fields have the wrong type,
    // after which the record may be partly filled.
    try {
        engine::ParseJson(text).get_to(record);
        return "";
    } catch (const BackendClient::Json::exception& error) {
        return error.what();
    }
}

std::string TextOf(const BackendClient::Json& record)
{
    // Bytes that are no UTF-8 become the replacement character instead of an exception, so callers
    // need no catch.
    return JsonText(record, BackendClient::Json::error_handler_t::replace);
}

// A stranger's page instead of an answer can be long.
std::string Beginning(const std::string& body)
{
    constexpr size_t Quoted = 500;
    return body.substr(0, Quoted);
}

} // namespace

std::string BackendClient::Hidden(const std::string& userId)
{
    constexpr size_t Shown = 6;
    return userId.substr(0, Shown);
}

BackendClient::Json BackendClient::Packed(const Json& record)
{
    const std::string data = StringCompressionHelper::CompressStringFast(TextOf(record));
    // The backend gets an object whose only member is the packed text. Callers must test for null
    // before sending.
    return data.empty() ? Json() : Json{{"data", data}};
}

std::string BackendClient::Now()
{
    const double now = engine::Clock::UtcNow();
    // Cut, not rounded, so 0.9996 gives 999 and nothing has to be carried into the seconds. A
    // fraction of 0.0625 gives 62 and is padded to 062.
    const int milliseconds = static_cast<int>((now - std::floor(now)) * 1000);
    return fmt::format("{0}.{1:03}Z", engine::Dates::Format(now, "%Y-%m-%dT%H:%M:%S"), milliseconds);
}

// --- tokens ---------------------------------------------------------------------------------------------------------

void BackendClient::RequestToken(const std::string& userId, OnToken onSuccess, OnError onError)
{
    // The handle isn't kept, so token requests may run side by side, and neither ExecuteRequest
    // nor CancelCurrentRequest stops them. The last good answer sets the token.
    StartRoutine(AskForToken(userId, std::move(onSuccess), std::move(onError)));
}

// The parameters are taken by value because the routine goes on after its caller has returned;
// references could dangle at the wait.
engine::Routine BackendClient::AskForToken(std::string userId, OnToken onSuccess, OnError onError)
{
    HttpRequest::Message message{"POST", services::GameServer::Address() + "/api/token"};
    message.headers = {"Content-Type: application/json"};
    message.body = TextOf({{"userId", userId}});
    const HttpRequest request(std::move(message));
    co_await engine::Until([&] { return request.IsDone(); });
    TakeToken(userId, request.GetReply(), onSuccess, onError);
}

void BackendClient::TakeToken(const std::string& userId, const Reply& reply, const OnToken& onSuccess,
                              const OnError& onError)
{
    TokenResponse response;
    // Parsed before the status is looked at, since a failed reply can also carry a record that
    // explains it.
    const std::string fault = Read(reply.body, response);
    if (!reply.IsSuccess()) {
        std::string text = "Token请求失败: " + reply.error;
        if (fault.empty() && (!response.error.empty() || m_Manner.quotesBodies))
            text += "\n服务器返回: " + response.error;
        else if (!reply.body.empty() && m_Manner.quotesBodies)
            text += "\n响应: " + Beginning(reply.body);
        return Fail(onError, text);
    }
    if (!fault.empty())
        return Fail(onError, "Token响应解析失败: " + fault);
    if (!response.success) {
        // Ends the old token as well, since TokenSeconds then yields 0. A failed connection or an
        // unreadable answer returns earlier and leaves the old token in force.
        m_TokenEnds = 0;
        Log::Info("{0}Token获取失败: {1}", m_Manner.mark, response.error);
        return Fail(onError, "Token获取失败: " + response.error);
    }
    m_Token = response.token;
    // The server tells a duration, so the end is counted on the device's real time: 3600 seconds
    // received at 100 end at 3700, and at 3000 TokenSeconds still gives 700.
    m_TokenEnds = engine::Clock::RealTime() + response.expiresIn;
    Log::Info(m_Manner.gotToken, Hidden(userId), response.expiresIn, response.generatedAt);
    // Comes before onSuccess, so that whoever is called there already finds the server's time set.
    if (m_Manner.tellsTime)
        ValidateManager::SetServerTime(response.generatedAt);
    onSuccess(response.token);
}

double BackendClient::TokenSeconds() const
{
    return m_Token.empty() ? 0 : std::max(0.0, m_TokenEnds - engine::Clock::RealTime());
}

bool BackendClient::IsTokenValid() const
{
    return TokenSeconds() > 0;
}

void BackendClient::ClearToken()
{
    m_Token.clear();
    Log::Info("{0}Token已清除", m_Manner.mark);
}

// --- requests -------------------------------------------------------------------------------------------------------

void BackendClient::ExecuteRequest(const std::string& method, const std::string& path, const Json& body,
                                   OnReply onSuccess, OnError onError, const std::string& token,
                                   const std::string& userId, const std::vector<std::string>& headers)
{
    // The last request ends here even if the new one then fails below, for a disabled client or a
    // body that can't be written.
    StopRoutine(m_Request);
    if (!IsActiveAndEnabled())
        return Fail(onError, "请求被取消 - 无效状态");

    HttpRequest::Message message{method, services::GameServer::Address() + path};
    message.headers = {"Content-Type: application/json", "Accept: application/json"};
    message.headers.insert(message.headers.end(), headers.begin(), headers.end());
    if (!token.empty() && !userId.empty()) {
        message.headers.push_back("x-auth-token: " + token);
        message.headers.push_back("x-user-id: " + userId);
        Log::Info(m_Manner.sentToken, Hidden(userId), token.size());
    }
    // With other methods, such as GET, a body is dropped without an error.
    if (!body.is_null() && (method == "POST" || method == "PUT")) {
        try {
            // Unlike TextOf this doesn't replace bad text, so a plain body with broken UTF-8 fails
            // here and isn't sent altered.
            message.body = JsonText(body);
        } catch (const Json::exception& error) { // a text in it is none
            Log::Info("{0}请求数据序列化失败: {1}", m_Manner.mark, error.what());
            return Fail(onError, std::string("JSON序列化失败: ") + error.what());
        }
    }
    m_Request = StartRoutine(Send(std::move(message), std::move(onSuccess), std::move(onError)));
}

engine::Routine BackendClient::Send(HttpRequest::Message message, OnReply onSuccess, OnError onError)
{
    const HttpRequest request(std::move(message));
    const double end = engine::Clock::GameTime() + LongestWait;
    co_await engine::Until([&] { return request.IsDone() || engine::Clock::GameTime() >= end; });
    // With the handle still set, an ExecuteRequest made from the callback would stop this very
    // routine while it is running.
    m_Request = {}; // whoever is answered may ask for the next thing
    // The reply is looked at before the clock, so one that arrives in the same frame as the
    // deadline still counts.
    if (request.IsDone())
        TakeReply(request.GetReply(), onSuccess, onError);
    else
        Fail(onError, "请求超时");
}

void BackendClient::TakeReply(const Reply& reply, const OnReply& onSuccess, const OnError& onError) const
{
    if (!reply.IsSuccess()) {
        const std::string text = FailureOf(reply);
        Log::Info("{0}{1}", m_Manner.mark, text);
        return Fail(onError, text);
    }
    Log::Info("{0}收到压缩响应: {1} 字符", m_Manner.mark, reply.body.size());

    CompressedResponse envelope;
    Json record;
    // There are two layers of JSON: the envelope, and the text packed in its data. A fault in
    // either one reaches the same branch below, where an empty fault means that both were read.
    std::string fault = Read(reply.body, envelope);
    if (fault.empty()) {
        if (!envelope.success)
            return Fail(onError, "服务器返回错误: " + envelope.error);
        if (envelope.data.empty())
            return Fail(onError, "服务器返回空数据");
        const std::string text = StringCompressionHelper::DecompressStringFast(envelope.data);
        if (text.empty())
            return Fail(onError, "响应数据解压缩失败");
        fault = Read(text, record);
    }
    if (!fault.empty()) {
        Log::Info("{0}JSON处理异常: {1}\n响应内容: {2}", m_Manner.mark, fault, Beginning(reply.body));
        return Fail(onError, "JSON处理失败: " + fault + "\n原始响应: " + Beginning(reply.body));
    }
    onSuccess(record);
}

// Adds the most useful explanation there is: the record's message, else the beginning of the body.
// A body that is no record is quoted only if the manner says so; without that, a page of HTML sent
// with status 503 leaves just the line with the status.
std::string BackendClient::FailureOf(const Reply& reply) const
{
    const std::string text = fmt::format("请求失败: {0} (HTTP {1})", reply.error, reply.status);
    if (reply.body.empty())
        return text;
    ErrorResponse response;
    const bool isRecord = Read(reply.body, response).empty();
    if (!response.message.empty())
        return text + "\n服务器返回: " + response.message;
    return isRecord || m_Manner.quotesBodies ? text + "\n响应内容: " + Beginning(reply.body) : text;
}

// Neither callback is run for a cancelled request, so a caller that waits for one has to clean up
// by itself.
void BackendClient::CancelCurrentRequest()
{
    if (!m_Request.IsRunning())
        return;
    StopRoutine(m_Request);
    Log::Info(m_Manner.cancelled);
}

} // namespace Corvane
