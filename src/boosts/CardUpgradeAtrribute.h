#pragma once

#include "boosts/CardAttribute.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// A row that compares an attribute, or something else, with what the next level makes of it.
class CardUpgradeAtrribute : public engine::Component
{
public:
    void Show(CardAttribute attribute, const std::string& now, const std::string& next); // next is empty at the end
    void Write(const std::string& name, const std::string& now, const std::string& next);
    engine::Image& Icon() const { return *icon; }

    void Describe(engine::Fields& f) override;

private:
    engine::Ref<engine::Text> description, levelNumber, levelNumberNext;
    engine::Ref<engine::Image> icon, up;
};

} // namespace Corvane
