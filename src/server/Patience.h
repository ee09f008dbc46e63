#pragma once

#include <chrono>
#include <condition_variable>
#include <mutex>
#include <thread>
#include <unordered_map>

namespace server
{

// Cuts off connections that take too long to ask something, whether they are silent or send a letter now and then.
class Patience
{
public:
    using Time = std::chrono::steady_clock;

    // A new connection has ten seconds, one that has asked before a minute, unless more than `many` are open.
    explicit Patience(size_t many) : m_Many(many), m_Watch([this] { Watch(); }) {}
    ~Patience();

    void Await(int socket); // from now on, and until it …
    void HasAsked(int socket);
    void Forget(int socket); // before it is closed

    void CutOff(Time::time_point now); // happens each second

private:
    struct Caller
    {
        Time::time_point awaited = Time::now();
        bool isAwaited = true, isNew = true;
    };

    void Watch();

    const size_t m_Many;
    std::mutex m_Mutex;
    std::condition_variable m_Changed;
    bool m_IsEnding = false;
    std::unordered_map<int, Caller> m_Callers;
    std::thread m_Watch; // last: it begins at once
};

} // namespace server
