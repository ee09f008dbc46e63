/*
 * Posts the player's trophies and king level to the rankings server and keeps the last answer for
 * whoever asks later. A submit passes some checks, waits for a token and only then sends the
 * player, asked for anew. The leaderboard goes the same way through a token, the health check
 * without one. What fails a check or gets no token ends in onError, and nothing is sent for it.
 */
#include "online/backend/RankingsAPIClient.h"

#include "core/utils/JsonMembers.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/Log.h"

namespace Corvane
{
namespace
{

constexpr const char* NoToken = "无法获取Token: ";

} // namespace

RankingsAPIClient::RankingsAPIClient() : BackendClient(s_Manner)
{
}

const BackendClient::Manner RankingsAPIClient::s_Manner{
    .mark = "",
    .gotToken = "Token获取成功: 用户={0}, 有效期={1}秒, 服务端时间={2}",
    .sentToken = "设置Token头: 用户ID={0}, Token长度={1}",
    .cancelled = "请求已被用户取消",
    .tellsTime = true,
    .quotesBodies = true,
};

RankingsAPIClient& RankingsAPIClient::GetAPIClient()
{
    // The two getters have a static each, so a submit and a gift code run on different clients,
    // unless s_Client stands in for both.
    static engine::Ref<RankingsAPIClient> client;
    return s_Client ? *s_Client : Only(client, "APIClient");
}

RankingsAPIClient& RankingsAPIClient::ForGifts()
{
    static engine::Ref<RankingsAPIClient> client;
    return s_Client ? *s_Client : Only(client, "APIClientForGifts");
}

void RankingsAPIClient::SubmitLevel(std::function<SubmitLevelRequest()> player, OnSubmitted onSuccess, OnError onError)
{
    // Serves the checks and names the user for the token; what is sent comes from a second call,
    // so player must stay callable until the token is there.
    const SubmitLevelRequest now = player();
    if (now.userId.empty() || now.userName.empty())
        return onError("用户ID和用户名不能为空");
    if (now.goldCup < 0)
        return onError("goldCup不能为负数");
    if (now.kingLv < 0)
        return onError("King关卡等级不能为负数");
    RequestToken(
        now.userId, [=, this](const std::string& token) { SubmitLevelWithToken(player(), token, onSuccess, onError); },
        [onError](const std::string& error) { onError(NoToken + error); });
}

void RankingsAPIClient::SubmitLevelWithToken(SubmitLevelRequest player, const std::string& token,
                                             const OnSubmitted& onSuccess, const OnError& onError)
{
    if (player.clientTime.empty())
        player.clientTime = Now();
    engine::Log::Info("提交排行榜请求: 用户ID={0}, goldCup={1}, userName={2}, kingLv={3}, onlyRankingsData ={4}",
                      Hidden(player.userId), player.goldCup, player.userName, player.kingLv, player.onlyRankingsData);
    const Json body = Packed(player);
    if (body.is_null())
        return onError("数据压缩失败");
    // Stored before onSuccess runs, so a callback that reads Last() already finds this answer.
    const auto answer = [this, onSuccess](const Json& reply) {
        submitLevelResponse = reply.get<SubmitLevelResponse>();
        onSuccess(*submitLevelResponse);
    };
    ExecuteRequest("POST", "/api/submit-level", body, answer, onError, token, player.userId);
}

void RankingsAPIClient::Forget()
{
    // Without the stop, a reply still under way could fill submitLevelResponse again after the
    // reset.
    StopAllRoutines();
    submitLevelResponse.reset();
}

// --- nobody asks for these yet --------------------------------------------------------------------------------------

void RankingsAPIClient::GetLeaderboard(const std::string& userId,
                                       std::function<void(const std::vector<LeaderboardEntry>&)> onSuccess,
                                       OnError onError, int limit)
{
    if (userId.empty())
        return onError("用户ID不能为空");
    // A limit of 20 asks for /api/leaderboard?limit=20; zero or less leaves the parameter out.
    const std::string path = "/api/leaderboard" + (limit > 0 ? "?limit=" + std::to_string(limit) : "");
    const auto answer = [onSuccess](const Json& reply) {
        // The list may come bare or under "items" in an object. An object without it, or a reply
        // of another kind, counts as an empty list, not as an error.
        const Json items = reply.is_object() ? reply.value("items", Json::array()) : reply;
        onSuccess(items.is_array() ? items.get<std::vector<LeaderboardEntry>>() : std::vector<LeaderboardEntry>());
    };
    RequestToken(
        userId, [=, this](const std::string& token) { ExecuteRequest("GET", path, {}, answer, onError, token, userId); },
        [onError](const std::string& error) { onError(NoToken + error); });
}

void RankingsAPIClient::CheckHealth(std::function<void(const HealthStatus&)> onSuccess, OnError onError)
{
    const auto answer = [onSuccess](const Json& reply) { onSuccess(reply.get<HealthStatus>()); };
    ExecuteRequest("GET", "/health", {}, answer, std::move(onError), "", "");
}

std::string RankingsAPIClient::GetTokenInfo() const
{
    return IsTokenValid() ? fmt::format("Token有效，剩余时间: {0:.1f}秒", TokenSeconds()) : "Token无效或未获取";
}

} // namespace Corvane
