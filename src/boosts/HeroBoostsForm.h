#pragma once

#include "boosts/HeroAttribute.h"
#include "engine/ui/Text.h"

#include <array>
#include <map>

namespace Corvane
{

using HeroBoosts = std::map<HeroAttribute, double>;

// What the hero of a slot gets from his equipment. It hides while there is none.
class HeroBoostsForm : public engine::Component
{
public:
    void Show(int slot, const HeroBoosts& boosts);

    void Describe(engine::Fields& f) override;

private:
    engine::Ref<engine::Text> heroBoostsTitle;
    std::array<engine::Ref<engine::SceneObject>, static_cast<size_t>(HeroAttribute::blockChance) + 1> m_Rows;
};

} // namespace Corvane
