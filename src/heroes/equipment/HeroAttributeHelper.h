#pragma once

#include "boosts/HeroAttribute.h"

#include <optional>
#include <string>
#include <string_view>

namespace Corvane
{

// How the attributes of heroes are named in tables and shown to the player.
class HeroAttributeHelper
{
public:
    static std::optional<HeroAttribute> TryGetAttribute(std::string_view name); // in any case

    // Both throw for a name that is none.
    static std::string GetAttributeAssetsByString(std::string_view name);
    static std::string GetAttributeDescByString(std::string_view name); // text key
};

} // namespace Corvane
