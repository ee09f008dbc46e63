#pragma once

#include "engine/platform/HttpRequest.h"
#include "services/AccountService.h"

#include <string>
#include <vector>

namespace services
{

// Accounts of our own server. The player's session is kept with the installation, so no reset of his progress signs him
// out.
class ServerAccounts : public AccountService
{
public:
    engine::Task<std::string> CheckDependencies() override;
    std::optional<User> CurrentUser() const override;
    void LaunchSignIn(std::function<void(std::string message)> success,
                      std::function<void(std::string code)> failure) override;
    engine::Task<std::optional<User>> SignIn(std::string idToken) override;
    void SignOut() override;

    // For the picker. `create` makes the account; without an ID token the status tells why, 0 for no answer.
    struct Entry
    {
        std::string email, password;
        bool create = false;
    };
    struct Entered
    {
        int status = 0;
        std::string idToken;
    };
    static engine::Task<Entered> Enter(Entry entry);
    static std::vector<std::string> KnownAddresses(); // used on this installation, the last one first

    // A request in the name of the current user. When the server knows his session no more, there is no user from then
    // on: otherwise only a sign-out would help, and that deletes everything.
    static engine::Task<engine::HttpRequest::Reply> Ask(std::string method, std::string path, std::string body);

    // The same for the other doors of our server: a header's line, or nothing while nobody is signed in.
    static std::vector<std::string> SessionHeader();

    // Tells the server of sign-outs that it has not heard of. The game does so at each start.
    static void EndOldSessions();
};

} // namespace services
