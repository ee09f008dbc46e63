#pragma once

#include "engine/base/Event.h"

namespace Corvane
{

// Levels of runes, for red bottles. A change is saved as a whole or not at all.
class RuneUpgradeManager
{
public:
    static constexpr int upgardeRedBottoms = 1; // red bottles for a level
    static constexpr int resetDiamonds = 30;

    static inline engine::Event<int> OnRuneResetSuccess;

    // One level, if there is one left and a bottle for it.
    static bool UpgradeRuneById(int id);

    // Gives back the bottles of all levels. It has its price even when there are none.
    static void ResetSetting();
};

} // namespace Corvane
