#pragma once

#include "cards/CardBO.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

#include <array>

namespace Corvane
{

// A card that has just been drawn.
struct CardBuy
{
    int Id = 0;
    CardColor BuyCardColor = CardColor::Gray;
    bool FirstGet = false; // the player didn't have it before
};

// Its place on the screen of the results: what it is, and what it makes stronger. A copy brings its next level.
class CardAward : public engine::Component
{
public:
    void Fill(const CardBuy& card);

    void Describe(engine::Fields& f) override;

private:
    void ShowEffect(const CardBO& card, bool isCopy);

    engine::Ref<engine::Image> icon, color;
    engine::Ref<engine::Text> levelText; // says how rare it is
    engine::Ref<engine::Text> m_Name, m_Effect;
    std::array<engine::Ref<engine::Image>, 3> m_Raised; // no card raises more
    engine::Ref<engine::SceneObject> firstGet;
};

} // namespace Corvane
