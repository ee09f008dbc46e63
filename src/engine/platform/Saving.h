#pragma once

#include "engine/base/Event.h"

namespace engine
{

// Told before the stores are written. Who keeps a value that changes many times a frame puts it into its store now.
class Saving
{
public:
    static inline Event<> OnBegin;
};

} // namespace engine
