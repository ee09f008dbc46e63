#pragma once

#include <functional>
#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <vector>

namespace Corvane
{

class CurrencyManager;

// One saved entry that belongs to the player's copy in the cloud.
struct CloudEntry
{
    using Json = nlohmann::ordered_json;

    std::string key;   // in the copy, but for its dot
    std::string saved; // the copy has the entry while this is saved; empty: always
    std::function<Json()> read;
    std::function<void(CurrencyManager&, const Json&)> restore;
};

// All entries whose keys go on with an id.
struct CloudStem
{
    using Json = nlohmann::ordered_json;

    std::string stem;
    std::string failure;                                             // how the log begins when one of them fails
    std::function<std::optional<Json>(const std::string& key)> read; // nothing: this one stays at home
    std::function<void(CurrencyManager&, const std::string& key, const Json&)> restore;
};

// What the copy consists of, in the order in which it is restored: totals of battles count in the present stage, whose
// own number comes later; steps of the tutorial come last.
struct CloudEntries
{
    static std::vector<CloudEntry> BasicData();
    static const std::vector<CloudEntry>& ComplexObjects(); // lists and records, as JSON texts
    static const std::vector<CloudStem>& DictionaryData();
    static std::vector<CloudEntry> GuideStates();
    static std::vector<CloudEntry> LaterStates(); // of features that came after the first copies
};

} // namespace Corvane
