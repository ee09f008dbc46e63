#pragma once

#include "boosts/CardAttribute.h"
#include "engine/ui/Text.h"

#include <optional>

namespace Corvane
{

// A row of the notice of what has risen: `AttributeChanging: { attribute: damage }`
class AttributeChanging : public engine::Component
{
public:
    std::optional<CardAttribute> Attribute() const;
    void Show(const std::string& total, const std::string& increase);

    void Describe(engine::Fields& f) override;

private:
    std::string attribute;
    engine::Ref<engine::Text> newValue, upValue;
};

} // namespace Corvane
