#pragma once

#include "boosts/CardColor.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// A card that has just been drawn.
struct CardBuy
{
    int Id = 0;
    CardColor BuyCardColor = CardColor::Gray;
    bool FirstGet = false; // the player didn't have it before
};

// Its place on the screen of the results.
class CardAward : public engine::Component
{
public:
    void Fill(const CardBuy& card);

    void Describe(engine::Fields& f) override;

private:
    engine::Ref<engine::Image> icon, color;
    engine::Ref<engine::Text> levelText; // says how rare it is
    engine::Ref<engine::SceneObject> firstGet;
};

} // namespace Corvane
