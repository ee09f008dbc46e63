#pragma once

#include "engine/base/Math.h"

#include <string>

namespace Corvane
{

// How a reward shows itself that is known by a number only: 1 to 12 are currencies, 101 to 520 pieces of equipment.
class ItemIconHelper
{
public:
    static constexpr const char* ICON_PATH_PREFIX = "Assets/GameMain/UI/UISprites/Sprites/UI/UI4/";
    static constexpr const char* ICON_EQUIP_PATH_PREFIX = "Assets/GameMain/UI/UISprites/Sprites/equipment/";
    static constexpr const char* DEFAULT_ICON_PATH = "Assets/GameMain/UI/UISprites/Sprites/UI/UI4/Gold.png";

    static std::string GetIconPath(int itemId);
    static std::string GetDisplayName(int itemId);
    static std::string GetFramePath(int itemId);       // by how rare it is
    static engine::Color GetQualityColor(int quality); // white for an unknown one
};

} // namespace Corvane
