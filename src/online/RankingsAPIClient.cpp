/*
 * Answers each request with an error through a delayed call, unless Use has put another client in
 * place of this one.
 */
#include "online/RankingsAPIClient.h"

#include "engine/base/Delay.h"

namespace Corvane
{

RankingsAPIClient& RankingsAPIClient::GetAPIClient()
{
    static RankingsAPIClient nobody;
    return s_Client ? *s_Client : nobody;
}

void RankingsAPIClient::RequestToken(const std::string&, OnToken, OnError onError)
{
    // The callback is moved into the delayed call, which outlives this function and its
    // parameters.
    engine::Delay::Call(0, [onError = std::move(onError)] { onError("Token请求失败: "); });
}

void RankingsAPIClient::ExecuteRequest(const std::string&, const std::string&, const Reply&, OnReply, OnError onError,
                                       const std::string&, const std::string&)
{
    engine::Delay::Call(0, [onError = std::move(onError)] { onError("请求超时"); });
}

} // namespace Corvane
