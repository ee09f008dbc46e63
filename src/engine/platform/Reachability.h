#pragma once

#include <optional>

namespace engine
{

// Whether the device has any network.
class Reachability
{
public:
    static bool IsReachable();

    // A server on this machine can be reached without any network.
    static void SetServerIsHere(bool isHere) { s_ServerIsHere = isHere; }

    // Puts the network where a test wants it; nothing gives it back.
    static void Set(std::optional<bool> reachable) { s_Set = reachable; }

private:
    static inline std::optional<bool> s_Set;
    static inline bool s_ServerIsHere = false;
};

} // namespace engine
