/*
 * Wraps the parsing and writing of the JSON library in plain functions.
 */
#include "engine/base/Json.h"

namespace engine
{

Json ParseJson(std::string_view text, bool throws)
{
    return Json::parse(text, nullptr, throws);
}

JsonMap ParseJsonMap(std::string_view text)
{
    return JsonMap::parse(text);
}

std::string JsonText(const Json& json, Json::error_handler_t onBrokenText)
{
    // An indent of -1 writes everything on one line.
    return json.dump(-1, ' ', false, onBrokenText);
}

} // namespace engine
