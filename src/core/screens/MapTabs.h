#pragma once

#include "engine/base/Event.h"

namespace Corvane
{

// The tabs of the main screen, for whoever leads the player there. The tab bar listens.
class MapTabs
{
public:
    enum Tab // as they stand, from left to right
    {
        Dungeons,
        Upgrades,
        Mission,
        Card,
        Shop,
        TabCount,
    };

    static inline engine::Event<Tab> OnWanted;       // as if it was tapped
    static inline engine::Event<> OnBattlesWanted;   // at once, without a slide
    static inline engine::Event<> OnBattlesAdvised;  // an arrow points there
    static inline engine::Event<> OnFeaturesChanged; // one may have opened
};

} // namespace Corvane
