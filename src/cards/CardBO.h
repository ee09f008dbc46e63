#pragma once

#include <algorithm>

namespace Corvane
{

// How rare a card is.
enum class CardColor
{
    Orange,
    Purple,
    Blue,
    Gray,
};

// A card of the catalogue, and the factors that it is worth.
struct CardDO
{
    int CardId = 0;
    CardColor Color = CardColor::Gray;
    float Damage = 0, Health = 0, Food = 0, Coin = 0, House = 0;
};

// A card that the player owns.
struct CardBO : CardDO
{
    int BuyCount = 0, RemainBuyCount = 0; // copies, and those that no level has taken yet
    bool FirstGet = false;                // it came with the last draw

    int Level() const { return std::max(m_Level, 1); }
    void SetLevel(int level)
    {
        if (level > 0)
            m_Level = level;
    }

private:
    int m_Level = 0;
};

} // namespace Corvane
