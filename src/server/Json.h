#pragma once

#include <map>
#include <nlohmann/json.hpp>
#include <string>

namespace server
{

using Json = nlohmann::ordered_json; // to write with, and for short texts: it looks its members up one by one
using Record = nlohmann::json;

// These refuse (400) what isn't as it should be.
Record ParseRecord(const std::string& text);
std::string TextOf(const Record& record, const char* member);          // "" when it is missing or null
long long NumberOf(const Record& record, const char* member);          // 0 when it is missing
std::map<std::string, std::string> MembersOf(const std::string& text); // each value as it is written

// For what ParseRecord has let pass: its members in the order in which they stand.
Json ParseInOrder(const std::string& text);

size_t CharactersOf(const std::string& text);

} // namespace server
