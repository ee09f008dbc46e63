#pragma once

#include <string>

#include <nlohmann/json_fwd.hpp>

namespace Corvane
{

// The player's copy in the cloud. Nobody can sign in yet, so there is none: nothing is restored and nothing is sent.
class FirebaseDatabaseManager
{
public:
    static bool GetRestoring() { return false; }
    static bool CanSync() { return false; }
    static void SyncFromLocalToFirebaseByKeys(const std::string& /*key*/, const nlohmann::ordered_json& /*value*/) {}
};

} // namespace Corvane
