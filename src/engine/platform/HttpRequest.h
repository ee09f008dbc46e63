#pragma once

#include "engine/base/Task.h"

#include <memory>
#include <string>
#include <vector>

namespace engine
{

// One request to a server. It begins at once and runs beside the frames; destroying it ends it.
//
// Certificates are always checked, and plain http is for servers on this machine only.
class HttpRequest
{
public:
    struct Message
    {
        std::string method = "GET", address;
        std::vector<std::string> headers; // "Name: value"
        std::string body;
        double seconds = 5; // of true time, however the game's clocks go
    };
    struct Reply
    {
        int status = 0; // 0: none came
        std::string body;
        std::string error; // empty when the server has done what was asked

        bool IsSuccess() const { return error.empty(); }
    };

    explicit HttpRequest(Message message);
    ~HttpRequest();
    HttpRequest(const HttpRequest&) = delete;

    bool IsDone() const { return m_IsDone; }
    const Reply& GetReply() const { return m_Reply; }

    // Lasts until its reply, whoever began it.
    static Task<Reply> Send(Message message);

    static bool IsLocal(const std::string& address); // on this machine

    // The PEM file of an authority of one's own, in place of those that the system trusts.
    static void Trust(std::string authority);

    // Moves what is under way, once a frame. Replies are handed over by Deliver. A stepped run waits for them, so that it
    // repeats on a busy machine too, but only so many seconds of true time for each.
    static inline double Patience = 10;
    static void Transfer();
    static void Deliver(bool waitForAll);

    static void EndAll(); // before the process ends: whoever waits for a reply ends there

private:
    struct Transfers;

    Message m_Message;
    Reply m_Reply;
    bool m_HasEnded = false, m_IsDone = false; // arrived; handed over
    double m_Since = 0;
    void* m_Curl = nullptr;
    void* m_Headers = nullptr;
    std::unique_ptr<Answer<Reply>> m_Answer; // for Send
};

} // namespace engine
