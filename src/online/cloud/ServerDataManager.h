#pragma once

#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <set>
#include <string>

namespace Corvane
{

// The form of the player's copy in the cloud: one flat JSON object, a member for each saved entry that belongs to the
// player and not to his device.
class ServerDataManager
{
public:
    using Json = nlohmann::ordered_json;

    // Nothing when it can't be built: what is missing in it would be gone from the cloud.
    static std::optional<std::string> GetAllDataAsJson();

    // Some entries as members of the copy; null for what is saved no more. Throws when one of them is damaged.
    static Json GetMembers(const std::set<std::string>& keys);

    enum class Wipe
    {
        Everything,
        WhatTravels, // the same player goes on: how this device sounds, and what a battle here still owes him, stays
    };
    // Replaces all that is saved by what the copy holds; false leaves it as it was. The saves must be held, so that a
    // killed game finds the old player or the new one.
    static bool RestoreAllDataFromFirebase(const std::string& json, Wipe wipe = Wipe::Everything);

    // Members are named by their keys, but a group's dot is not allowed there: "Setting.Coins" is "SettingCoins".
    static std::string RemovePrefixDot(const std::string& key);
    static std::string RestorePrefixDot(const std::string& name);
};

} // namespace Corvane
