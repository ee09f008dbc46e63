#pragma once

#include "engine/scene/SceneObject.h"

namespace Corvane
{

// The shop's tab.
class ShopPanel : public engine::Component
{
public:
    void Describe(engine::Fields& f) override;
    void OnCreated() override;
    void OnEnabled() override;

private:
    engine::Ref<engine::SceneObject> heroBuyObject; // only once there are heroes
};

} // namespace Corvane
