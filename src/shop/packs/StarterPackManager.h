#pragma once

#include <string>

namespace Corvane
{

// A pack for new players, which can be taken once.
class StarterPackManager
{
public:
    static std::string GetStarterPackActivateStatus(); // when it was taken; empty before
    static bool IsTaken() { return !GetStarterPackActivateStatus().empty(); }
    static void SaveStarterPackActivate();
};

} // namespace Corvane
