#pragma once

#include <functional>
#include <string>

namespace Corvane
{

// Lets our server exchange a gift code.
class GiftRedemptionManager
{
public:
    using OnSuccess = std::function<void(int rewardType)>;
    using OnError = std::function<void(const std::string& error)>;

    // Calls back once. A code that the server has accepted is noted as used, together with whatever `onSuccess` saves.
    static void RedeemGiftCode(const std::string& userId, const std::string& code, OnSuccess onSuccess, OnError onError);

    static int DiamondsOf(int rewardType); // 0 for an unknown one

private:
    static void ExecuteRedeemRequest(const std::string& userId, const std::string& code, const std::string& token,
                                     OnSuccess onSuccess, OnError onError);
};

} // namespace Corvane
