/*
 * Remembers for each socket whether a request is awaited and since when, all under one mutex,
 * while a thread of its own looks about once a second for those that have waited too long and
 * shuts them down.
 */
#include "server/Patience.h"

#include <sys/socket.h>

namespace server
{
namespace
{

constexpr std::chrono::seconds Short(10), Long(60), Between(1);

} // namespace

Patience::~Patience()
{
    {
        const std::lock_guard lock(m_Mutex);
        m_IsEnding = true;
        m_Changed.notify_all();
    }
    m_Watch.join();
}

void Patience::Await(int socket)
{
    const std::lock_guard lock(m_Mutex);
    const auto [caller, isNew] = m_Callers.try_emplace(socket);
    // A socket that is known already starts again from now, but no longer as new.
    caller->second = {.isNew = isNew};
}

void Patience::HasAsked(int socket)
{
    const std::lock_guard lock(m_Mutex);
    m_Callers[socket].isAwaited = false;
}

void Patience::Forget(int socket)
{
    const std::lock_guard lock(m_Mutex);
    m_Callers.erase(socket);
}

void Patience::Watch()
{
    std::unique_lock lock(m_Mutex);
    while (!m_Changed.wait_for(lock, Between, [this] { return m_IsEnding; })) {
        // CutOff takes the same mutex, and locking it twice on one thread isn't allowed.
        lock.unlock();
        CutOff(Time::now());
        lock.lock();
    }
}

void Patience::CutOff(Time::time_point now)
{
    const std::lock_guard lock(m_Mutex);
    const bool areMany = m_Callers.size() > m_Many;
    for (const auto& [socket, caller] : m_Callers)
        if (caller.isAwaited && now - caller.awaited > (caller.isNew || areMany ? Short : Long))
            shutdown(socket, SHUT_RDWR); // its thread sees the end and closes it
}

} // namespace server
