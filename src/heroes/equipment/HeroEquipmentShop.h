#pragma once

#include "badges/RedPointId.h"
#include "heroes/equipment/HeroEquipmentQuality.h"
#include "state/PlayerRecords.h"

#include <functional>
#include <map>
#include <string>

namespace Corvane
{

struct DRHeroEquipmentInfo;

// A piece that the player owns: what is saved of it, and the level that its copies have earned.
struct HeroEquipmentBO : HeroEquipmentDO
{
    int Level = 1;

    HeroEquipmentQuality Quality() const { return static_cast<HeroEquipmentQuality>(rarity); }
};

// All equipment, and what the player owns of it.
class HeroEquipmentShop
{
public:
    static constexpr const char* EQUIP_PREFIX = "equip"; // of the text key of a name, which the id ends

    static const std::map<int, HeroEquipmentQuality>& GetAllEquipments();
    static const DRHeroEquipmentInfo* GetHeroEquipmentConfig(int id);

    using Owned = std::map<int, HeroEquipmentBO, std::greater<>>; // the highest id first
    static Owned& GetBuyAllEquipments();
    static HeroEquipmentBO* GetHeroEquipmentBO(int id); // none when it is not owned

    static int GetRandomCardByColor(HeroEquipmentQuality quality); // an id; throws when there is no such piece

    // --- slots ------------------------------------------------------------------------------------------------------

    static std::string GetDefaultAssetsName(int slotNum);
    static bool GetRedPointStatus4HeroEquipments(int slotNum); // a piece for it can be raised
    static RedPointId GetRedPoint(int slotNum);

private:
    static void Initialize(); // once a run and player
};

} // namespace Corvane
