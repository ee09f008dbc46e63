#pragma once

#include <string>

namespace Corvane
{

// When the start-up can not go on, the player reads why instead of waiting for ever.
class StartTrouble
{
public:
    static void Show(const std::string& asset, const std::string& reason);
};

} // namespace Corvane
