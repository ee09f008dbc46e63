#pragma once

#include <string_view>

#include "engine/base/Log.h"

namespace Corvane
{

class LogExtensions
{
public:
    // One info line in a colour of its own.
    static void InfoColor(std::string_view message, std::string_view color)
    {
        engine::Log::Info("<color={0}>{1}</color>", color, message);
    }
};

} // namespace Corvane
