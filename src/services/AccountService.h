#pragma once

#include "engine/base/Task.h"

#include <functional>
#include <optional>
#include <string>

namespace services
{

struct User
{
    std::string id; // a secret: whoever knows it can act for the player
    std::string displayName, email;
};

// Who plays on this device. It remembers him over restarts and data resets. All answers come on the main thread in a
// later frame.
class AccountService
{
public:
    virtual ~AccountService() = default;

    static constexpr const char* Available = "Available";
    virtual engine::Task<std::string> CheckDependencies() = 0; // Available, or what is missing; asks no network

    virtual std::optional<User> CurrentUser() const = 0;

    // Lets the player choose an account, above everything else. Exactly one of the two is called: `success` with the ID
    // token, "|" and the address, `failure` with a code, also when he gives up.
    virtual void LaunchSignIn(std::function<void(std::string message)> success,
                              std::function<void(std::string code)> failure) = 0;

    // Throws std::runtime_error when the server refuses or can't be reached.
    virtual engine::Task<std::optional<User>> SignIn(std::string idToken) = 0;

    // There is no user any more; the server hears of it when it can.
    virtual void SignOut() = 0;

    static AccountService* Current; // our server's, unless somebody brings another
};

} // namespace services
