#pragma once

#include <functional>
#include <string>

#include <nlohmann/json_fwd.hpp>

namespace Corvane
{

// The player's copy in the cloud. Nobody can sign in yet, so there is none: nothing is restored, and nothing is sent unless
// somebody listens.
class FirebaseDatabaseManager
{
public:
    static inline std::function<void(const std::string& key, const nlohmann::ordered_json& value)> OnSync;

    static bool GetRestoring() { return false; }
    static bool CanSync() { return static_cast<bool>(OnSync); }
    static void SyncFromLocalToFirebaseByKeys(const std::string& key, const nlohmann::ordered_json& value)
    {
        OnSync(key, value);
    }
};

} // namespace Corvane
