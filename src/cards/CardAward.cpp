#include "cards/CardAward.h"

#include "boosts/CardColorExtensions.h"
#include "cards/Card.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(CardAward);

void CardAward::Describe(engine::Fields& f)
{
    f("icon", icon);
    f("color", color);
    f("levelText", levelText);
    f("firstGet", firstGet);
}

void CardAward::Fill(const CardBuy& card)
{
    Card::ShowPicture(card.Id, card.BuyCardColor, *icon, *color);
    levelText->SetContent(CardColorExtensions::ToRarityString(card.BuyCardColor));
    firstGet->SetActive(card.FirstGet);
}

} // namespace Corvane
