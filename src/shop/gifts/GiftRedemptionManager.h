#pragma once

#include <functional>
#include <string>
#include <vector>

namespace Corvane
{

// Lets our server exchange a gift code.
//
// An answer may get lost when the code is used up already. So an attempt is saved with a random text of its own before
// the server is asked, and goes on until an answer has come: the server gives the same attempt the same gift again.
class GiftRedemptionManager
{
public:
    using OnSuccess = std::function<void(int rewardType)>;
    using OnError = std::function<void(const std::string& error)>;

    // Calls back once. An accepted code is noted as used and its attempt ends, together with whatever `onSuccess`
    // saves.
    static void RedeemGiftCode(const std::string& userId, const std::string& code, OnSuccess onSuccess, OnError onError);

    static std::vector<std::string> UnansweredCodes(); // whose attempts go on

    static int DiamondsOf(int rewardType); // 0 for an unknown one

private:
    static void ExecuteRedeemRequest(const std::string& userId, const std::string& code, const std::string& attempt,
                                     const std::string& token, OnSuccess onSuccess, OnError onError);
};

} // namespace Corvane
