#pragma once

#include "badges/RedPointId.h"
#include "engine/base/Event.h"

#include <initializer_list>
#include <vector>

namespace Corvane
{

// The red badges on buttons behind which something waits. Whether it does, each feature says itself; here it is kept,
// until the player has looked or a feature has news. Nothing of it is saved.
class RedPointManager
{
public:
    // The flag is no state: a parent is told whenever one of its children changes, and listeners read what is kept
    // here.
    static inline engine::Event<RedPointId, bool> OnRedPointChanged;

    static bool GetRedPointVisible(RedPointId id);
    static void SetRedPointVisible(RedPointId id, bool visible);
    static const std::vector<RedPointId>& GetSubRedPoints(RedPointId id);

    static void Refresh();      // asks all features, and tells everybody
    static void InitRedPoint(); // only asks

    static bool EvolutionEvolution(); // the camp can evolve
    static bool EvolutionUpgrade();   // an upgrade of the base can be paid for

    static void RefreshCoin();
    static void RefreshByDiamond();
    static void RefreshCard();
    static void RefreshHeroBuy();
    static void RefreshSkill();
    static void RefreshRedBottle();
    static void RefreshHero();
    static void RefreshHeroEquipment();
    static void RefreshDailyBonus();
    static void RefreshWheelSpin();
    static void RefreshIdle();
    static void RefreshPayMore();
    static void RefreshFund();
    static void RefreshMail();
    static void RefreshQuest();
    static void RefreshSeasonReward();
    static void RefreshSeasonQuest();
    static void RefreshKey();
    static void RefreshKeyRome() { RefreshKey(); }
    static void RefreshKeyBoss() { RefreshKey(); }
    static void RefreshDay(); // what was filled up; the main screen's entries look for themselves

private:
    static void Look(std::initializer_list<RedPointId> ids);
};

} // namespace Corvane
