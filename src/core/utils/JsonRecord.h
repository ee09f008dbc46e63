#pragma once

#include <nlohmann/json.hpp>
#include <optional>
#include <string>

namespace Corvane
{

// A record from a text that others wrote. None when it is no JSON object, or when a member holds something else.
template <class Record>
std::optional<Record> ReadRecord(const std::string& text)
{
    try {
        return nlohmann::json::parse(text).get<Record>();
    } catch (const nlohmann::json::exception&) {
        return {};
    }
}

} // namespace Corvane
