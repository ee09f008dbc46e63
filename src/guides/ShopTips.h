#pragma once

#include "engine/scene/SceneObject.h"

namespace Corvane
{

// A speech bubble beside something in the shop.
class ShopTips : public engine::Component
{
public:
    void Init(engine::SceneObject& owner, float x, float y);
    void Reset() { Object().SetActive(false); }

    void OnCreated() override;
};

} // namespace Corvane
