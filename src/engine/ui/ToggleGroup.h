#pragma once

#include "engine/scene/Component.h"

namespace engine
{

class Toggle;

// Keeps exactly one of the toggles below it on: switching one on switches the other off, and the last one stays on.
class ToggleGroup : public Component
{
public:
    Toggle* Selected() const;

    // Without one that is on, the first begins.
    void OnStarted() override;
};

} // namespace engine
