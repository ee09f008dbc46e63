#pragma once

#include "battle_flow/HPBarItem.h"
#include "framework/Service.h"

namespace Corvane
{

// Gives units their health bars. A bar stays with its unit's object for good, through all its shows.
class HPBarComponent : public framework::Service
{
public:
    // The bar of an owner, hidden until its first change. Friends have green ones.
    HPBarItem* ShowHPBar(engine::SceneObject& owner, bool isGreen) const;

    void Describe(engine::Fields& f) override;

private:
    engine::Ref<engine::SceneObject> m_HPBarItemTemplate, m_HPBarGreenItemTemplate;
};

} // namespace Corvane
