#pragma once

#include "engine/scene/SceneObject.h"

#include <string>

namespace Corvane
{

// A reward of the starter pack, as its template names it.
class StarterPackItem : public engine::Component
{
public:
    void Give();

    void Describe(engine::Fields& f) override;

private:
    std::string packRewardType; // a PackRewardType
    int packRewardTypeId = 0;   // which card
    int rewardCount = 0;
};

} // namespace Corvane
