/*
 * Tells whether a network seems usable, without contacting anyone. A value that was set decides
 * first, then a server on this machine, and only then the system's interfaces.
 */
#include "engine/platform/Reachability.h"

#include <memory>

#include <ifaddrs.h>
#include <net/if.h>
#include <sys/socket.h>

namespace engine
{

// Some interface other than the loopback runs and has an address.
bool Reachability::IsReachable()
{
    if (s_Set)
        return *s_Set;
    if (s_ServerIsHere)
        return true;
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0)
        return false;
    // Frees the whole list on either way out.
    const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> all(first, freeifaddrs);
    for (const ifaddrs* one = first; one; one = one->ifa_next) {
        const bool runs = (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK);
        // An interface may have no address at all, and the pointer is then null.
        const int family = one->ifa_addr ? one->ifa_addr->sa_family : AF_UNSPEC;
        if (runs && (family == AF_INET || family == AF_INET6))
            return true;
    }
    return false;
}

} // namespace engine
