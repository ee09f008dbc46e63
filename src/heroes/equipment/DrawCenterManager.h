#pragma once

#include "boosts/DrawItemType.h"
#include "engine/base/Event.h"
#include "heroes/equipment/HeroDraw.h"

#include <string>
#include <vector>

namespace Corvane
{

// Draws heroes, their equipment and bottles. It neither takes the price nor hands the prizes out.
class DrawCenterManager
{
public:
    struct DrawRandomItemStruct
    {
        DrawItemType Type = DrawItemType::N;
        int Id = 0; // of the hero or item
        int Count = 0;
        std::string Rarity; // "legendary"; none for bottles

        // Bottles in place of a hero who can rise no further.
        DrawItemType ExchangeType = DrawItemType::N;
        int ExchangeCount = 0;
    };

    static inline engine::Event<int> OnLegendaryPityCounterUpdate; // after each batch

    // Fewer than asked for when the table has a prize that doesn't exist. The pity is saved with the batch.
    static std::vector<DrawRandomItemStruct> DrawItemAndGetReward(int drawCount);

    static HeroDrawPity GetPityCounters();
    static int legendaryPityCounter() { return GetPityCounters().Legendary; }
    static HeroDrawRates GetBaseRates(); // as the player is told them
};

} // namespace Corvane
