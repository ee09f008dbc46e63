#pragma once

#include "driver/OddServer.h"
#include "driver/Play.h"
#include "server/Server.h"

#include <atomic>
#include <memory>
#include <mutex>
#include <string>

// A server of a play's own, in this process and with the play's clock, at the end of a line that can fail.
class Cloud : public Play::Backend
{
public:
    explicit Cloud(const std::string& folder); // where its database is

    std::string Address() const override { return m_Line->Address(); }

    // "sound", "silent", "late" (three seconds), "garbage", "error" (status 500), "cut" (in the middle of the answer), or
    // "lost": it does what it is asked, and nobody hears of it.
    void SetLine(const std::string& state) override;

    void SetTime(double utc) override { m_Now = static_cast<long long>(utc); }

    // What the server has written into its log, and what it has answered.
    std::string Logged() const;
    std::string Answered() const;

private:
    enum class State
    {
        sound,
        silent,
        late,
        garbage,
        error,
        cut,
        lost,
    };
    std::string Answer(const std::string& request) const;
    std::string Forward(const std::string& request) const;

    std::atomic<long long> m_Now;
    std::atomic<State> m_State = State::sound;
    mutable std::mutex m_Mutex;
    mutable std::string m_Log, m_Answers;
    std::unique_ptr<server::Server> m_Server;
    std::unique_ptr<OddServer> m_Line;
};
