#pragma once

#include "engine/base/Json.h"

#include <optional>
#include <string>

namespace Corvane
{

// A record from a text that others wrote. None when it is no JSON object, or when a member holds something else.
template <class Record>
std::optional<Record> ReadRecord(const std::string& text)
{
    try {
        return engine::ParseJsonMap(text).get<Record>();
    } catch (const engine::JsonMap::exception&) {
        return {};
    }
}

} // namespace Corvane
