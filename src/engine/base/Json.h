#pragma once

#include <nlohmann/json.hpp>
#include <string>
#include <string_view>

namespace engine
{

using Json = nlohmann::ordered_json;
using JsonMap = nlohmann::json; // for many members: it finds each at once, but forgets their order

// The library's own `parse` and `dump` make the compiler build a whole parser and writer in each file that calls them,
// a second every time. These are compiled once.
Json ParseJson(std::string_view text, bool throws = true); // if not, what is no JSON is neither object nor array
JsonMap ParseJsonMap(std::string_view text);
std::string JsonText(const Json& json, Json::error_handler_t onBrokenText = Json::error_handler_t::strict);

} // namespace engine
