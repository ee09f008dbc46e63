#pragma once

#include "daily/badges/RedPointId.h"

namespace Corvane
{

// The red badges on buttons behind which something waits. There are none yet.
class RedPointManager
{
public:
    static void SetRedPointVisible(RedPointId, bool /*visible*/) {}
    static void RefreshCoin() {}
    static void RefreshByDiamond() {}
    static void RefreshFund() {}
    static void RefreshSkill() {}
    static void RefreshHero() {}
    static void RefreshHeroEquipment() {}
    static void RefreshRedBottle() {}
    static void RefreshKey() {}
    static void RefreshKeyRome() {}
    static void RefreshKeyBoss() {}
};

} // namespace Corvane
