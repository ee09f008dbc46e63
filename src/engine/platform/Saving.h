#pragma once

#include "engine/base/Event.h"

namespace engine
{

// Told before the stores are written. Who keeps a value that changes many times a frame puts it into its store now.
class Saving
{
public:
    static inline Event<> OnBegin;

    // Told when the player's state has changed and is about to be written: `Store::Changed` names what. What is put in
    // or taken out now goes with it.
    static inline Event<> OnChange;
};

} // namespace engine
