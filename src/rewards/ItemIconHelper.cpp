/*
 * Turns a reward's number into what a screen needs to draw it: an icon path, a localized name, a
 * frame and a color. The functions keep no state and can be called in any order. A number that is
 * not known here still gets the default icon and the common frame, and an unknown quality gets
 * white, so callers need no check of their own.
 */
#include "rewards/ItemIconHelper.h"

#include "core/GameEntry.h"
#include "core/utils/AssetUtility.h"
#include "datatables/ProgressionTables.h"
#include "heroes/equipment/HeroEquipmentQuality.h"
#include "heroes/equipment/HeroEquipmentShop.h"

#include <array>
#include <fmt/format.h>

namespace Corvane
{

std::string ItemIconHelper::GetIconPath(int itemId)
{
    // In the order of their numbers, from 1 on
    static constexpr std::array icons = {"icon_coin",   "diamond",  "star_icon",     "Key", "Key2",          "Key3",
                                         "Blue-Bottle", "medicine", "Yellow_Potion", "exp", "SeasonalItems", "trophy2"};
    // The numbers start at 1 and the array at 0: 4 gives icons[3], which is "Key". A new currency
    // goes at the end, or the numbers after it change their picture.
    if (itemId >= 1 && itemId <= static_cast<int>(icons.size()))
        return fmt::format("{}{}.png", ICON_PATH_PREFIX, icons[itemId - 1]);
    if (itemId > 100 && itemId <= 520)
        return fmt::format("{}{}.png", ICON_EQUIP_PATH_PREFIX, itemId);
    return DEFAULT_ICON_PATH;
}

std::string ItemIconHelper::GetDisplayName(int itemId)
{
    return GameEntry::Localization->GetString(fmt::format("ItemName.{}", itemId));
}

std::string ItemIconHelper::GetFramePath(int itemId)
{
    using Quality = HeroEquipmentQuality;
    // Equipment is asked for first, so the switch sees only numbers without an equipment config. A
    // rarity that can't be read as a quality counts as common.
    const auto rarity = [itemId] {
        if (const DRHeroEquipmentInfo* equipment = HeroEquipmentShop::GetHeroEquipmentConfig(itemId))
            return HeroEquipmentQualityHelper::TryGetQuality(equipment->Rarity).value_or(Quality::common);
        switch (itemId) {
        case 2: // diamonds
            return Quality::legendary;
        case 7: // bottles: blue, red, yellow
            return Quality::rare;
        case 8:
        case 9:
            return Quality::epic;
        default:
            return Quality::common;
        }
    };
    return AssetUtility::GetCardAttributeAsset(HeroEquipmentQualityHelper::GetQualityAssets(rarity()));
}

engine::Color ItemIconHelper::GetQualityColor(int quality)
{
    static constexpr std::array colors = {engine::Color{0.8f, 0.8f, 0.8f, 1}, engine::Color{0.2f, 0.8f, 0.2f, 1},
                                          engine::Color{0.2f, 0.4f, 1, 1},    engine::Color{0.8f, 0.2f, 0.8f, 1},
                                          engine::Color{1, 0.8f, 0.2f, 1},    engine::Color{1, 0.4f, 0.4f, 1}};
    const bool isKnown = quality >= 0 && quality < static_cast<int>(colors.size());
    return isKnown ? colors[quality] : engine::Color{1, 1, 1, 1};
}

} // namespace Corvane
