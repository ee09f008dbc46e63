#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

namespace server
{

struct Request
{
    std::string method, path, address;                      // the path as it was sent: nothing is unescaped
    std::map<std::string, std::string> parameters, headers; // headers by their names in small letters
    std::string body;

    std::string Header(const std::string& name) const
    {
        const auto header = headers.find(name);
        return header == headers.end() ? "" : header->second;
    }
};

struct Response
{
    int status = 200;
    std::string body; // JSON
};

// Thrown by whoever can't do what a request asks; ends the transaction that he is in.
struct Refusal
{
    Response response;

    Refusal(int status, const std::string& reason) : response{status, R"({"message":")" + reason + R"("})"} {}
    explicit Refusal(Response other) : response(std::move(other)) {}
};

// Answers requests on eight threads. A request that takes long is answered on one of two others, so that nobody else
// waits for it.
//
// One address may do its worst: it has so many connections, and so many places in the queue of what takes long. Who
// takes his time to ask loses his connection, and the more are open, the sooner.
class Http
{
public:
    struct Answers
    {
        std::function<std::optional<Response>(const Request&)> refuse; // asked first: it costs nothing
        std::function<Response(const Request&)> answer;                // throws nothing
        std::function<bool(const Request&)> takesLong;
        std::function<size_t(const Request&)> longestBody; // asked before the body comes
    };

    // With a certificate and its key (PEM texts) it speaks TLS to everybody, without them to this machine only. Port 0
    // takes a free one. Throws std::runtime_error.
    // Behind a proxy the address is the one that "X-Forwarded-For" names last, and the proxy looks after connections.
    Http(int port, const std::string& certificate, const std::string& key, bool isBehindProxy, Answers answers);
    ~Http(); // waits for running answers; who is still in the queue gets none

    int Port() const;

private:
    struct Running;
    std::unique_ptr<Running> m_Running;
};

} // namespace server
