#pragma once

#include "engine/ui/Button.h"

namespace Corvane
{

// One of the stars that the player can give.
class ScoreStar : public engine::Component
{
public:
    int StarNum = 0; // from 1 upward
    engine::Ref<engine::Button> StarButton;
    engine::Ref<engine::SceneObject> Star; // the lit one

    void Describe(engine::Fields& f) override;
};

} // namespace Corvane
