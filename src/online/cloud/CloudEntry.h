#pragma once

#include <functional>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <vector>

namespace Corvane
{

// How the entries of the saved state stand in the player's copy in the cloud. A new one needs no line here: it stands
// there as it is saved.
struct CloudEntry
{
    using Json = nlohmann::ordered_json;

    std::string key;                                                  // or, of many, what their keys begin with
    std::function<Json(const std::string& key)> read;                 // null for none; throws when it is damaged
    std::function<void(const std::string& key, const Json&)> restore; // throws when it is something else
    std::string otherwise = {};                                       // what the copy holds while nothing is saved
    std::string failure = {};                                         // how the log begins when one of many fails

    static const std::vector<CloudEntry>& All();
    static const CloudEntry& For(const std::string& key);

    // Whether it belongs to the player and not to this device or this moment.
    static bool Travels(const std::string& key);
};

} // namespace Corvane
