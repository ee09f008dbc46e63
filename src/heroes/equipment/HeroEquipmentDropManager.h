#pragma once

#include "boosts/CardDraw.h"
#include "heroes/equipment/HeroEquipmentQuality.h"
#include "state/PlayerRecords.h"

#include <string_view>

namespace Corvane
{

// What lies in the equipment boxes of bosses: the higher the boss, the better.
class HeroEquipmentDropManager
{
public:
    static int BossLevelParse(std::string_view bossLevelStr); // "3-5" is level 25

    static CardBuyLevel GetDropEquipmentProbs(int bossLevel); // percent
    static HeroEquipmentQuality GetRandomColor(int bossLevel);

    // Opens a box: the piece is the player's, and comes back for the screen that shows it.
    static HeroEquipmentDO DropEquipment(std::string_view bossLevelStr);
};

} // namespace Corvane
