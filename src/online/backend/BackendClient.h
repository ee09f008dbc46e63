#pragma once

#include "engine/platform/HttpRequest.h"
#include "engine/scene/World.h"

#include <functional>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <vector>

namespace Corvane
{

// Speaks to our server's backend. Everybody is answered in a later frame, but for what fails before it is sent.
//
// A client has one request at a time: the next one ends the last, whose caller never hears of it. Tokens are apart from
// that. User ids and tokens are the player's secrets: the log shows at most an id's beginning.
class BackendClient : public engine::Component
{
public:
    using Json = nlohmann::ordered_json;
    using OnToken = std::function<void(const std::string& token)>;
    using OnReply = std::function<void(const Json& reply)>;
    using OnError = std::function<void(const std::string& error)>;

    virtual void RequestToken(const std::string& userId, OnToken onSuccess, OnError onError);

    // Only a request with a token tells the user id. A null body is none. Further headers are lines: "Name: value".
    virtual void ExecuteRequest(const std::string& method, const std::string& path, const Json& body, OnReply onSuccess,
                                OnError onError, const std::string& token, const std::string& userId,
                                const std::vector<std::string>& headers = {});

    bool IsTokenValid() const;
    void ClearToken();
    void CancelCurrentRequest();

    static std::string Hidden(const std::string& userId); // for the log

protected:
    // Where the clients differ.
    struct Manner
    {
        const char* mark;      // begins their texts
        const char* gotToken;  // user, seconds, the server's time
        const char* sentToken; // user, length
        const char* cancelled;
        bool tellsTime;   // the server's, which vouches for the device's clock
        bool quotesBodies; // that are no records, in the texts of failures
    };
    explicit BackendClient(const Manner& manner) : m_Manner(manner) {}

    void Fail(const OnError& onError, const std::string& text) const { onError(m_Manner.mark + text); }

    // The record as the backend takes most of them; null when it can't be packed.
    static Json Packed(const Json& record);

    // One for the whole program, on an object of its own.
    template <class Client>
    static Client& Only(engine::Ref<Client>& client, const char* name)
    {
        if (!client)
            client = &engine::SceneObject::Create(name, &engine::World::Root()).Add<Client>();
        return *client;
    }

    static std::string Now(); // "2027-01-04T08:00:00.500Z"

    double TokenSeconds() const; // that it still holds

private:
    using Reply = engine::HttpRequest::Reply;

    engine::Routine AskForToken(std::string userId, OnToken onSuccess, OnError onError);
    engine::Routine Send(engine::HttpRequest::Message message, OnReply onSuccess, OnError onError);
    void TakeToken(const std::string& userId, const Reply& reply, const OnToken& onSuccess, const OnError& onError);
    void TakeReply(const Reply& reply, const OnReply& onSuccess, const OnError& onError) const;
    std::string FailureOf(const Reply& reply) const;

    const Manner& m_Manner;
    engine::RoutineHandle m_Request;
    std::string m_Token;
    double m_TokenEnds = 0; // in real time
};

} // namespace Corvane
