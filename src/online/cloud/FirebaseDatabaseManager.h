#pragma once

#include "engine/base/Task.h"

#include <map>
#include <nlohmann/json.hpp>
#include <string>

namespace Corvane
{

// Keeps the copy of a signed-in player in the cloud: each saved entry goes there by itself, and the whole copy can be
// sent and fetched. Nothing of it holds up the game, and without a network it simply fails.
//
// Entries go only after a first whole transfer, whose time the store keeps: until the player has chosen between two
// copies, neither may change the other.
class FirebaseDatabaseManager
{
public:
    using Json = nlohmann::ordered_json;

    static constexpr double TimeoutSeconds = 12, GateSeconds = 120;

    // Finds out whether the service can be used at all.
    static engine::Task<bool> Initialize();
    static bool IsConnected();
    static bool GetNetworkOnline();
    static engine::Task<bool> PreCheck(); // before everything below, which does it by itself

    static bool GetRestoring() { return s_IsRestoring; } // what is saved now comes from there

    static engine::Task<bool> SyncFromLocalToFirebaseByKeys(std::string updateKey, Json value);
    static engine::Task<bool> SyncFromLocalToFirebase();

    // Replaces all that is saved here, as one change. After a success the game must close: nothing is saved any more.
    static engine::Task<bool> SyncFromFirebaseToLocal();

    struct Values
    {
        std::string Local, Cloud;
    };
    struct DataComparisonResult
    {
        bool Success = false;
        std::string ErrorMessage;
        // All that was compared, by key; empty when it is the same or there is no copy.
        std::map<std::string, Values> Differences;
        bool HasCloudData = false;
        bool IsNetworkError = false;

        bool HasDifferences() const { return !Differences.empty(); }
    };
    // The king's level, the diamonds, and how far the player has come.
    static engine::Task<DataComparisonResult> CompareLocalAndFirebaseData();

private:
    static bool Apply(const std::string& copy);

    static inline bool s_IsInitialized = false, s_IsRestoring = false;
};

} // namespace Corvane
