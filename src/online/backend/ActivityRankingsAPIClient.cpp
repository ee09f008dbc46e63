/*
 * Submits a contest score, or only reads the board, in two stages: first a token for the user,
 * then the request that carries it. Questions that can't be answered are refused before a token is
 * asked for.
 */
#include "online/backend/ActivityRankingsAPIClient.h"

#include "core/utils/JsonMembers.h"
#include "engine/base/Log.h"

namespace Corvane
{

const BackendClient::Manner ActivityRankingsAPIClient::s_Manner{
    .mark = "[ActivityRank] ",
    .gotToken = "[ActivityRank] Token获取成功: 用户={0}, 有效期={1}秒",
    .sentToken = "[ActivityRank] 设置Token头: userId={0}, token长度={1}",
    .cancelled = "[ActivityRank] 请求已被取消",
    .tellsTime = false,
    .quotesBodies = false,
};

ActivityRankingsAPIClient::ActivityRankingsAPIClient() : BackendClient(s_Manner)
{
}

ActivityRankingsAPIClient& ActivityRankingsAPIClient::GetAPIClient()
{
    static engine::Ref<ActivityRankingsAPIClient> client;
    return Only(client, "ActivityRankingsAPIClient");
}

void ActivityRankingsAPIClient::SubmitActivityScore(ActivityScoreRequest question,
                                                    std::function<void(const ActivityRankResponse&)> onSuccess,
                                                    OnError onError)
{
    if (question.userId.empty())
        return Fail(onError, "用户ID不能为空");
    if (!question.onlyRankingsData && question.userName.empty())
        return Fail(onError, "用户名不能为空");
    // A question that only reads the board needs neither a name nor a valid score, so just the
    // user id is checked for it.
    if (!question.onlyRankingsData && question.score < 0)
        return Fail(onError, "积分不能为负数");

    // Runs in a later frame, when the caller's variables are gone, so the question and callbacks
    // are copied into it.
    const auto ask = [=, this](const std::string& token) {
        ActivityScoreRequest sent = question;
        // Set when the token has arrived, so the time spent waiting for it doesn't make the stamp
        // old.
        sent.clientTime = Now();
        engine::Log::Info("[ActivityRank] 提交活动排行: userId={0}, score={1}, activityId={2}, onlyRead={3}",
                          Hidden(sent.userId), sent.score, sent.activityId, sent.onlyRankingsData);
        const Json body = Packed(sent);
        // Without this check a null body would be sent as a request with no body at all.
        if (body.is_null())
            return Fail(onError, "数据压缩失败");
        const auto answer = [onSuccess](const Json& reply) { onSuccess(reply.get<ActivityRankResponse>()); };
        ExecuteRequest("POST", "/api/activity-ranking", body, answer, onError, token, sent.userId);
    };
    RequestToken(question.userId, ask,
                 [=, this](const std::string& error) { Fail(onError, "无法获取Token: " + error); });
}

} // namespace Corvane
