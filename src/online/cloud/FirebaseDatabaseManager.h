#pragma once

#include "engine/base/Event.h"
#include "engine/base/Task.h"
#include "online/cloud/ServerDataManager.h"

#include <functional>
#include <map>
#include <nlohmann/json_fwd.hpp>
#include <set>
#include <string>

namespace Corvane
{

// Keeps the copy of a signed-in player in the cloud: what a frame saves goes there by itself, as one change, and the
// whole copy can be sent and fetched. Nothing of it holds up the game.
//
// A saved flag says that the copy is complete. The save that changes anything takes it away, and it returns when all
// has arrived; where it is missing, after a killed game or a bad line, one whole copy follows.
//
// Changes go only while the store keeps the time of the last transfer. Without it the player is signed in and has yet
// to choose between two copies, and neither may change the other. That begins with a sign-in, and when another device
// has gone on from the copy.
class FirebaseDatabaseManager
{
public:
    using Json = nlohmann::ordered_json;

    static constexpr double TimeoutSeconds = 12;
    static constexpr double PauseSeconds = 2, RetrySeconds = 60; // after an update that arrived, and one that did not

    // Finds out whether the service can be used at all.
    static engine::Task<bool> Initialize();
    static bool IsConnected();
    static bool GetNetworkOnline();
    static engine::Task<bool> PreCheck(); // before everything below, which does it by itself

    // Sends what the copy lacks, if anything, until it is complete. The game asks for it when it begins.
    static engine::Task<> SendMissing();
    static bool IsSending(); // or about to, and the last update has arrived

    static engine::Task<bool> SyncFromLocalToFirebaseByKeys(std::set<std::string> updateKeys);
    static engine::Task<bool> SyncFromLocalToFirebase();

    // Replaces all that is saved here, as one change. After a success the game must close: nothing is saved any more.
    static engine::Task<bool> SyncFromFirebaseToLocal();

    // A change was refused because another device has gone on from the copy.
    static inline engine::Event<> OnLeftBehind;

    // Whether the player has done something here that the copy lacks.
    static bool HasOwnDeeds();

    // Whether another device has gone on from the copy since this one did, or the copy has lost what this one had sent.
    // Nobody knows without an answer.
    static engine::Task<bool> IsContinuedElsewhere();

    // Lets the player go on from that: after a success the run must start again. What belongs to this device stays.
    // Once the copy is here, `isWelcome` may still refuse it; then, or when it does not come, he has to choose.
    static engine::Task<bool> GoOnFromCopy(std::function<bool()> isWelcome);

    struct Values
    {
        std::string Local, Cloud;
    };
    struct DataComparisonResult
    {
        bool Success = false;
        std::string ErrorMessage;
        std::map<std::string, Values> Pairs; // all that was compared, by key, and the coins
        bool HasCloudData = false;
        bool HasDifferences = false; // there is a copy, and the compared values are not the same
        bool IsOwn = false;          // nobody else has gone on from the copy: it is what this device has sent
        bool IsNetworkError = false;
    };
    // The king's level, the diamonds, and how far the player has come.
    static engine::Task<DataComparisonResult> CompareLocalAndFirebaseData();

private:
    static engine::Task<std::string> FetchCopy(); // empty when it can't be had
    static bool Apply(const std::string& copy, ServerDataManager::Wipe wipe);

    static inline bool s_IsInitialized = false;
};

} // namespace Corvane
