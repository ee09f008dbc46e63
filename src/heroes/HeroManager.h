#pragma once

#include <map>
#include <vector>

#include "engine/base/Event.h"

namespace Corvane
{

struct HeroBO
{
    int HeroID = 0;
    int EquipSlotIndex = 0;
};

// The player's heroes. There are none to be had yet.
class HeroManager
{
public:
    static inline engine::Event<> OnFreeHeroChoiceSuccess; // a player without heroes has chosen his first one

    static std::vector<HeroBO> GetEquippedHeroes() { return {}; }
};

class HeroShop
{
public:
    static inline std::map<int, HeroBO> buyHeroes; // whom the player owns, by id
};

} // namespace Corvane
