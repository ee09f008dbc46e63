#pragma once

#include "engine/scene/SceneObject.h"

namespace Corvane
{

// On an object of a scene: loads the main scene after a second, beside the procedures.
class Splash : public engine::Component
{
public:
    void OnStarted() override;
};

} // namespace Corvane
