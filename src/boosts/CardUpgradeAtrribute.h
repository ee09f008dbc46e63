#pragma once

#include "boosts/CardAttribute.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// A row that compares an attribute with what the next level makes of it.
class CardUpgradeAtrribute : public engine::Component
{
public:
    void Show(CardAttribute attribute, const std::string& now, const std::string& next); // next is empty at the end

    void Describe(engine::Fields& f) override;

private:
    engine::Ref<engine::Text> description, levelNumber, levelNumberNext;
    engine::Ref<engine::Image> icon, up;
};

} // namespace Corvane
