#pragma once

#include "engine/scene/Component.h"

namespace engine
{

class Toggle;

// Keeps exactly one of the toggles below it on: switching one on switches the other off, and the last one stays on.
//
//   ToggleGroup: { mayBeEmpty: true }    until a finger chooses one, none needs to be on; code may switch it off again
class ToggleGroup : public Component
{
public:
    Toggle* Selected() const;
    bool MayBeEmpty() const { return m_MayBeEmpty; }

    void Describe(Fields& f) override;
    // Without one that is on, the first begins.
    void OnStarted() override;

private:
    bool m_MayBeEmpty = false;
};

} // namespace engine
