#pragma once

#include "server/Clock.h"

#include <mutex>
#include <unordered_map>

namespace server
{

// So many requests a minute from each. Protects this process: another server counts for itself.
class RateLimit
{
public:
    RateLimit(int requests, Clock clock) : m_Requests(requests), m_Clock(std::move(clock)) {}

    bool Allows(const std::string& who)
    {
        const long long minute = Seconds(m_Clock) / 60;
        const std::lock_guard lock(m_Mutex);
        if (minute != m_Minute)
            m_Counts.clear();
        m_Minute = minute;
        return ++m_Counts[who] <= m_Requests;
    }

private:
    int m_Requests;
    Clock m_Clock;
    std::mutex m_Mutex;
    long long m_Minute = 0;
    std::unordered_map<std::string, int> m_Counts;
};

} // namespace server
