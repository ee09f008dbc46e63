#include "shop/gifts/GiftRedemptionManager.h"

#include "core/utils/JsonMembers.h"
#include "framework/settings/SettingComponent.h"
#include "online/backend/RankingsAPIClient.h"
#include "state/CurrencyManager.h"

#include <map>

namespace Corvane
{
namespace
{

struct RedeemGiftCodeResponse
{
    bool success = false;
    int rewardType = 0;
    std::string error;

    void Members(auto&& member)
    {
        member("success", success);
        member("rewardType", rewardType);
        member("error", error);
    }
};

// A log is read by many, and a code works for whoever has it.
std::string Hidden(const std::string& code)
{
    constexpr size_t Shown = 2;
    return "…" + code.substr(code.size() - std::min(code.size(), Shown));
}

} // namespace

void GiftRedemptionManager::RedeemGiftCode(const std::string& userId, const std::string& code, OnSuccess onSuccess,
                                           OnError onError)
{
    if (userId.empty())
        return onError("用户ID不能为空");
    if (code.empty())
        return onError("礼包码不能为空");
    RankingsAPIClient::ForGifts().RequestToken(
        userId,
        [=](const std::string& token) { ExecuteRedeemRequest(userId, code, token, onSuccess, onError); },
        [onError](const std::string& error) { onError("无法获取Token: " + error); });
}

void GiftRedemptionManager::ExecuteRedeemRequest(const std::string& userId, const std::string& code,
                                                 const std::string& token, OnSuccess onSuccess, OnError onError)
{
    engine::Log::Info("开始兑换礼包码: 代码={0}", Hidden(code));
    const auto answer = [=](const RankingsAPIClient::Json& reply) {
        const auto response = reply.get<RedeemGiftCodeResponse>();
        if (!response.success) {
            engine::Log::Debug("礼包码兑换失败: {0}", response.error);
            return onError(response.error);
        }
        engine::Log::Debug("礼包码兑换成功: 奖励类型={0}", response.rewardType);
        const framework::HoldSaves together;
        CurrencyManager::Instance().SaveGiftRedemptionCode(code);
        onSuccess(response.rewardType);
    };
    RankingsAPIClient::ForGifts().ExecuteRequest(
        "POST", "/api/redeem-code", {{"code", code}}, answer,
        [onError](const std::string& error) {
            engine::Log::Error("礼包码兑换请求失败: {0}", error);
            onError("请求失败: " + error);
        },
        token, userId);
}

int GiftRedemptionManager::DiamondsOf(int rewardType)
{
    static const std::map<int, int> rewardMap = {{2, 200},   {5, 500},   {10, 1000},   {20, 2000},
                                                 {50, 5000}, {80, 8000}, {100, 10000}, {200, 20000}};
    const auto reward = rewardMap.find(rewardType);
    return reward == rewardMap.end() ? 0 : reward->second;
}

} // namespace Corvane
