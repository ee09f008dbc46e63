/*
 * Redeems gift codes with the server and remembers which ones still await an answer. Each code
 * gets a random attempt text, saved before the first request and sent along with every repeat. Any
 * reply from the server, good or bad, ends the attempt; a failed connection leaves it, so
 * UnansweredCodes can offer the code for another try. A success is recorded as used before the
 * caller's callback grants the reward.
 */
#include "shop/gifts/GiftRedemptionManager.h"

#include "core/GameEntry.h"
#include "core/utils/JsonMembers.h"
#include "engine/base/Guid.h"
#include "engine/base/Json.h"
#include "framework/settings/SettingComponent.h"
#include "online/backend/RankingsAPIClient.h"
#include "services/ServerAccounts.h"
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

// The random text of each code's attempt.
using Attempts = std::map<std::string, std::string>;
constexpr const char* AttemptsKey = "giftAttemptsKey";

Attempts LoadAttempts()
{
    // No saved text means no attempts. Damaged text is logged and treated the same, so redeeming
    // still works, but the codes in it are no longer asked for.
    const std::string text = GameEntry::Setting->GetString(AttemptsKey);
    try {
        return text.empty() ? Attempts() : engine::ParseJson(text).get<Attempts>();
    } catch (const engine::Json::exception& error) {
        engine::Log::Error("the attempts at gift codes are damaged: {0}", error.what());
        return {};
    }
}

void SaveAttempts(const Attempts& attempts)
{
    GameEntry::Setting->SetString(AttemptsKey, engine::JsonText(attempts));
    GameEntry::Setting->Save();
}

std::string AttemptOf(const std::string& code)
{
    Attempts attempts = LoadAttempts();
    // Only a new code gets a fresh text and a save. A repeat finds the old one and so sends the
    // same X-Gift-Attempt as before.
    if (const auto [attempt, isNew] = attempts.try_emplace(code); isNew) {
        attempt->second = engine::NewGuid();
        SaveAttempts(attempts);
    }
    return attempts[code];
}

// False when it has ended before.
bool EndAttempt(const std::string& code, const std::string& attempt)
{
    Attempts attempts = LoadAttempts();
    const auto own = attempts.find(code);
    // The text is compared as well as the code: an answer to an earlier attempt mustn't end one
    // that was begun since.
    if (own == attempts.end() || own->second != attempt)
        return false;
    attempts.erase(own);
    SaveAttempts(attempts);
    return true;
}

// A log is read by many, and a code works for whoever has it.
std::string Hidden(const std::string& code)
{
    constexpr size_t Shown = 2;
    // "AB12CD" becomes "…CD". The min keeps the subtraction from wrapping below zero for codes
    // shorter than 2.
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
    // AttemptOf runs while the callback is built, before the token is asked for. The attempt is
    // thus already saved if the token or the answer never comes.
    RankingsAPIClient::ForGifts().RequestToken(
        userId,
        [=, attempt = AttemptOf(code)](const std::string& token) {
            ExecuteRedeemRequest(userId, code, attempt, token, onSuccess, onError);
        },
        [onError](const std::string& error) { onError("无法获取Token: " + error); });
}

void GiftRedemptionManager::ExecuteRedeemRequest(const std::string& userId, const std::string& code,
                                                 const std::string& attempt, const std::string& token,
                                                 OnSuccess onSuccess, OnError onError)
{
    engine::Log::Info("开始兑换礼包码: 代码={0}", Hidden(code));
    // Captures copies, because the parameters are references that may be gone when the reply
    // arrives.
    const auto answer = [=](const RankingsAPIClient::Json& reply) {
        const auto response = reply.get<RedeemGiftCodeResponse>();
        // The hold lasts through onSuccess, so ending the attempt, marking the code used and
        // adding the diamonds belong to one step.
        const framework::HoldSaves together;
        // When the same attempt was sent twice, the first reply ends it and the second stops here,
        // so the gift is granted once.
        if (!EndAttempt(code, attempt)) // two have asked
            return onError("GiftAlreadyUsed");
        if (!response.success) {
            engine::Log::Debug("礼包码兑换失败: {0}", response.error);
            return onError(response.error);
        }
        engine::Log::Debug("礼包码兑换成功: 奖励类型={0}", response.rewardType);
        CurrencyManager::Instance().SaveGiftRedemptionCode(code);
        onSuccess(response.rewardType);
    };
    std::vector<std::string> headers = services::ServerAccounts::SessionHeader();
    headers.push_back("X-Gift-Attempt: " + attempt);
    // The error callback leaves the attempt in place: nobody knows whether the server has used up
    // the code.
    RankingsAPIClient::ForGifts().ExecuteRequest(
        "POST", "/api/redeem-code", {{"code", code}}, answer,
        [onError](const std::string& error) {
            engine::Log::Error("礼包码兑换请求失败: {0}", error);
            onError("请求失败: " + error);
        },
        token, userId, headers);
}

std::vector<std::string> GiftRedemptionManager::UnansweredCodes()
{
    std::vector<std::string> codes;
    for (const auto& [code, attempt] : LoadAttempts())
        codes.push_back(code);
    return codes;
}

int GiftRedemptionManager::DiamondsOf(int rewardType)
{
    // Type 5 gives 500 diamonds. No entry is worth 0, so 0 can stand for an unknown type, such as
    // 3.
    static const std::map<int, int> rewardMap = {{2, 200},   {5, 500},   {10, 1000},   {20, 2000},
                                                 {50, 5000}, {80, 8000}, {100, 10000}, {200, 20000}};
    const auto reward = rewardMap.find(rewardType);
    return reward == rewardMap.end() ? 0 : reward->second;
}

} // namespace Corvane
