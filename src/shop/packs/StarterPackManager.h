#pragma once

#include "state/SavedValue.h"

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

    static bool IsOffered();
    // What the player is shown unasked: it when it is new, and then once a day.
    static bool Introduce();
    static bool OfferToday();
    static inline SavedValue<bool> IsKnown{"Setting.StarterPackFirstOpen"}; // its screen was open
};

} // namespace Corvane
