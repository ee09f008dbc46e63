#pragma once

#include <functional>
#include <string>

#include <nlohmann/json.hpp>

namespace Corvane
{

// Talks to our server. There is none yet, so every request fails, a moment later.
class RankingsAPIClient
{
public:
    using Reply = nlohmann::ordered_json;
    using OnToken = std::function<void(const std::string& token)>;
    using OnReply = std::function<void(const Reply& reply)>;
    using OnError = std::function<void(const std::string& error)>;

    static RankingsAPIClient& GetAPIClient();
    static void Use(RankingsAPIClient* client) { s_Client = client; } // none for the usual one

    virtual ~RankingsAPIClient() = default;
    virtual void RequestToken(const std::string& userId, OnToken onSuccess, OnError onError);
    virtual void ExecuteRequest(const std::string& method, const std::string& path, const Reply& body, OnReply onSuccess,
                                OnError onError, const std::string& token, const std::string& userId);

private:
    static inline RankingsAPIClient* s_Client = nullptr;
};

} // namespace Corvane
