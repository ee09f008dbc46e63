/*
 * Fills one row of the notice with a new total and its increase. The scene names the row's
 * attribute as text, which Attribute() looks up afresh at each call, giving none for an unknown
 * name.
 */
#include "boosts/AttributeChanging.h"

#include "boosts/CardAttributeExtensions.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(AttributeChanging);

void AttributeChanging::Describe(engine::Fields& f)
{
    f("attribute", attribute);
    f("newValue", newValue);
    f("upValue", upValue);
}

std::optional<CardAttribute> AttributeChanging::Attribute() const
{
    return CardAttributeExtensions::GetCardAttributeFromString(attribute);
}

void AttributeChanging::Show(const std::string& total, const std::string& increase)
{
    newValue->SetContent(total);
    upValue->SetContent(increase);
    upValue->SetColor({0, 1, 0, 1});
    // The row appears last, when both texts are already in place.
    Object().SetActive(true);
}

} // namespace Corvane
