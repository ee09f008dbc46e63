/*
 * Picks the equipment in a boss's box and gives it to the player. DropEquipment turns the boss's
 * name into a level, ChoosePiece rolls a quality by that level and a piece of that quality, and
 * HeroEquipmentManager credits it. How many different pieces the player owns also steers the
 * choice.
 */
#include "heroes/equipment/HeroEquipmentDropManager.h"

#include "boosts/Chance.h"
#include "boosts/CollectionRules.h"
#include "engine/base/Log.h"
#include "heroes/equipment/HeroEquipmentManager.h"
#include "heroes/equipment/HeroEquipmentShop.h"

#include <algorithm>
#include <charconv>

namespace Corvane
{
namespace
{

// A new collector first gets these weapons, then weapons and armour above all.
constexpr int FirstPieces = 5, EarlyPieces = 20, Tries = 20;
constexpr int Weapons = 5, Armour = 3; // hundreds of their ids
const std::vector<int> ids4StartBuy1 = {501, 502, 503, 504, 505};

float UpTo(float most, float percent)
{
    return percent > most ? most : RoundBoost(percent, 2);
}

// With at most 5 pieces and a starting weapon still missing, the rolls are skipped and one of the
// five is drawn, perhaps one already owned. Up to 20 pieces, a roll counts only for ids such as
// 312 or 504, and after 20 misses a starting weapon is given. Beyond that the first roll stands.
int ChoosePiece(int bossLevel)
{
    const auto& pieces = HeroEquipmentShop::GetBuyAllEquipments();
    const auto owned = static_cast<int>(pieces.size());
    const bool isNew =
        owned <= FirstPieces && !std::ranges::all_of(ids4StartBuy1, [&pieces](int id) { return pieces.contains(id); });
    for (int i = 0; !isNew && i < Tries; ++i) {
        const int id = HeroEquipmentShop::GetRandomCardByColor(HeroEquipmentDropManager::GetRandomColor(bossLevel));
        if (owned > EarlyPieces || id / 100 == Weapons || id / 100 == Armour)
            return id;
    }
    return GameDice().OneOf(ids4StartBuy1);
}

} // namespace

int HeroEquipmentDropManager::BossLevelParse(std::string_view bossLevelStr)
{
    int chapter = 0, stage = 0;
    const char *begin = bossLevelStr.data(), *end = begin + bossLevelStr.size();
    const auto [dash, chapterFault] = std::from_chars(begin, end, chapter);
    if (chapterFault == std::errc() && dash != end && *dash == '-') {
        // The stage must reach the end of the text, so "3-5x" is refused. It has no upper limit:
        // "1-12" gives 12, just like "2-2".
        const auto [rest, stageFault] = std::from_chars(dash + 1, end, stage);
        if (stageFault == std::errc() && rest == end && chapter >= 1 && stage >= 1)
            return (chapter - 1) * 10 + stage;
    }
    engine::Log::Warning("'{0}' is no level of a boss. It counts as the first one.", bossLevelStr);
    return 1;
}

CardBuyLevel HeroEquipmentDropManager::GetDropEquipmentProbs(int bossLevel)
{
    const auto level = static_cast<float>(bossLevel);
    CardBuyLevel odds{.BuyLevel = bossLevel};
    odds.Blue = UpTo(30, (level - 1) * 0.3f);
    odds.Purple = bossLevel < 22 ? 0 : UpTo(20, (level - 22) * 0.15f + 0.16f);
    odds.Orange = bossLevel < 41 ? 0 : UpTo(10, (level - 41) * 0.062f + 0.062f);
    // Gray takes what the others leave. At level 30 blue is 8.7, purple 8 * 0.15 + 0.16 = 1.36 and
    // orange 0, which leaves 89.94. With all three at their limits it is still 40.
    odds.Gray = RoundBoost(100 - (odds.Orange + odds.Purple + odds.Blue), 2);
    return odds;
}

HeroEquipmentQuality HeroEquipmentDropManager::GetRandomColor(int bossLevel)
{
    const CardBuyLevel odds = GetDropEquipmentProbs(bossLevel);
    const float roll = GameDice().Percent();
    // The odds are stacked from the rarest up. At level 30 a roll of 5 is above 1.36 but below
    // 10.06, so it is rare.
    if (roll < odds.Orange)
        return HeroEquipmentQuality::legendary;
    if (roll < odds.Orange + odds.Purple)
        return HeroEquipmentQuality::epic;
    return roll < odds.Orange + odds.Purple + odds.Blue ? HeroEquipmentQuality::rare : HeroEquipmentQuality::common;
}

HeroEquipmentDO HeroEquipmentDropManager::DropEquipment(std::string_view bossLevelStr)
{
    const int id = ChoosePiece(BossLevelParse(bossLevelStr));
    HeroEquipmentManager::HandleNewHeroEquipment(id, 1);
    HeroEquipmentDO piece;
    piece.id = id;
    // The table must know the id, as at() throws for one it lacks.
    piece.rarity = static_cast<int>(HeroEquipmentShop::GetAllEquipments().at(id));
    return piece;
}

} // namespace Corvane
