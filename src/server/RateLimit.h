#pragma once

#include "server/Clock.h"

#include <mutex>
#include <unordered_map>

namespace server
{

// So many requests from each, a minute or another span. Protects this process: another server counts for itself.
class RateLimit
{
public:
    RateLimit(int requests, Clock clock, long long seconds = 60)
        : m_Requests(requests), m_Clock(std::move(clock)), m_Span(seconds)
    {
    }

    bool Allows(const std::string& who)
    {
        const long long now = Seconds(m_Clock) / m_Span;
        const std::lock_guard lock(m_Mutex);
        if (now != m_Now)
            m_Counts.clear();
        m_Now = now;
        return ++m_Counts[who] <= m_Requests;
    }

private:
    int m_Requests;
    Clock m_Clock;
    long long m_Span;
    std::mutex m_Mutex;
    long long m_Now = 0; // in spans
    std::unordered_map<std::string, int> m_Counts;
};

} // namespace server
