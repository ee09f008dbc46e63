#pragma once

#include "boosts/CardCell.h"
#include "cards/CardBO.h"

namespace Corvane
{

// A card as it lies in the grid and on the upgrade screen.
class Card : public CardCell
{
public:
    void Show(const CardBO& card);
    void UpgradeButtonCallBack(); // opens its screen
    void PlayLevelUp() { CardCell::PlayLevelUp("card"); }

    // The card's picture and the frame of its rarity.
    static void ShowPicture(int id, CardColor color, engine::Image& icon, engine::Image& frame);

    void Describe(engine::Fields& f) override;

private:
    int m_Id = 0;
};

} // namespace Corvane
