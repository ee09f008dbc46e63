#pragma once

#include "battle/bars/HPBarItem.h"
#include "framework/run/Service.h"

namespace Corvane
{

class Entity;

// Gives units their health bars. A bar stays with its unit's object for good, through all its shows.
class HPBarComponent : public framework::Service
{
public:
    void OnCreated() override;

    // The bar of an owner, hidden until its first change. Friends have green ones.
    HPBarItem* ShowHPBar(engine::SceneObject& owner, bool isGreen) const;

    // Shows a change on the bar of an entity that is no unit.
    void ShowHPBar(Entity* entity, float fromHPRatio, float toHPRatio) const;
    void ShowHPBarGreen(Entity* entity, float fromHPRatio, float toHPRatio) const;
    void HideHPBar(HPBarItem* hpBarItem) const;

    void Describe(engine::Fields& f) override;

private:
    void ShowHPBar(Entity* entity, bool isGreen, float fromHPRatio, float toHPRatio) const;

    engine::Ref<engine::SceneObject> m_HPBarItemTemplate, m_HPBarGreenItemTemplate;
};

} // namespace Corvane
