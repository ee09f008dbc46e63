#include "shop/gifts/GiftRedemptionManager.h"

#include "engine/base/Log.h"
#include "framework/settings/SettingComponent.h"
#include "online/RankingsAPIClient.h"
#include "state/CurrencyManager.h"

#include <map>

namespace Corvane
{
namespace
{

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
    RankingsAPIClient::GetAPIClient().RequestToken(
        userId,
        [=](const std::string& token) { ExecuteRedeemRequest(userId, code, token, onSuccess, onError); },
        [onError](const std::string& error) { onError("无法获取Token: " + error); });
}

void GiftRedemptionManager::ExecuteRedeemRequest(const std::string& userId, const std::string& code,
                                                 const std::string& token, OnSuccess onSuccess, OnError onError)
{
    engine::Log::Info("开始兑换礼包码: 代码={0}", Hidden(code));
    const auto answer = [=](const RankingsAPIClient::Reply& reply) {
        if (!reply.value("success", false)) {
            const std::string error = reply.value("error", "");
            engine::Log::Debug("礼包码兑换失败: {0}", error);
            return onError(error);
        }
        const int rewardType = reply.value("rewardType", 0);
        engine::Log::Debug("礼包码兑换成功: 奖励类型={0}", rewardType);
        const framework::HoldSaves together;
        CurrencyManager::Instance().SaveGiftRedemptionCode(code);
        onSuccess(rewardType);
    };
    RankingsAPIClient::GetAPIClient().ExecuteRequest(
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
