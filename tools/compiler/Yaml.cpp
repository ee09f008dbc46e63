/*
 * Loads YAML into a checked tree of nodes and turns such a tree into JSON. ReadYaml hands a
 * document out only after KeysAreUnique has walked all of it. ToJson checks no keys itself: of two
 * equal ones it would silently keep the last, so its input should come through ReadYaml.
 */
#include "compiler/Yaml.h"

#include "compiler/Files.h"

#include <charconv>
#include <fmt/format.h>
#include <nlohmann/json.hpp>
#include <set>

namespace content
{
namespace
{

bool KeysAreUnique(Job& job, const std::filesystem::path& file, const YAML::Node& node)
{
    bool unique = true;
    if (node.IsMap()) {
        std::set<std::string> keys;
        for (const auto& entry : node) {
            if (!entry.first.IsScalar()) {
                job.Error(file, Line(entry.first), "a key must be a plain name");
                unique = false;
            } else if (!keys.insert(entry.first.Scalar()).second) {
                job.Error(file, Line(entry.first), fmt::format("'{}' stands here twice", entry.first.Scalar()));
                unique = false;
            }
            // `&=` still makes the call when `unique` is already false, so one run reports the
            // mistakes of the whole tree.
            unique &= KeysAreUnique(job, file, entry.second);
        }
    } else if (node.IsSequence()) {
        for (const auto& entry : node)
            unique &= KeysAreUnique(job, file, entry);
    }
    return unique;
}

template <class T>
bool Parses(const std::string& text, T& number)
{
    const char* const end = text.data() + text.size();
    // from_chars takes a minus but no plus, so a leading plus is skipped.
    const auto [at, error] = std::from_chars(text.data() + text.starts_with('+'), end, number);
    // The whole text must be used up: "12px" stops at the p and is no number.
    return error == std::errc() && at == end;
}

} // namespace

YAML::Node ReadYaml(Job& job, const std::filesystem::path& file)
{
    try {
        const YAML::Node document = YAML::Load(ReadFile(file));
        if (KeysAreUnique(job, file, document))
            return document;
    } catch (const YAML::Exception& error) {
        // Marks count lines from 0. Only YAML errors end here; others pass to the caller.
        job.Error(file, error.mark.line + 1, error.msg);
    }
    return {};
}

int Line(const YAML::Node& node)
{
    return node.Mark().line + 1;
}

nlohmann::ordered_json ToJson(const YAML::Node& node)
{
    using Json = nlohmann::ordered_json;
    if (node.IsMap()) {
        Json object = Json::object();
        for (const auto& entry : node)
            object[entry.first.Scalar()] = ToJson(entry.second);
        return object;
    }
    if (node.IsSequence()) {
        Json list = Json::array();
        for (const auto& entry : node)
            list.push_back(ToJson(entry));
        return list;
    }
    if (!node.IsScalar())
        return nullptr;
    const std::string& text = node.Scalar();
    // yaml-cpp gives quoted scalars this tag, so "5" in quotes leaves here as text.
    if (node.Tag() == "!")
        return text;
    if (text == "true" || text == "false")
        return text == "true";
    // Whole numbers go first, so 7 stays an integer. 7.0 stops at the dot and becomes a double, as
    // does a number too big for 64 bits.
    if (int64_t whole; Parses(text, whole))
        return whole;
    // from_chars would also read "inf" and "nan"; asking for a digit keeps such words as text.
    if (double number; text.find_first_of("0123456789") != text.npos && Parses(text, number))
        return number;
    return text;
}

} // namespace content
