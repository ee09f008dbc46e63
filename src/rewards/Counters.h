#pragma once

#include "engine/scene/SceneObject.h"

namespace Corvane
{

// What rewards fly to.
enum class Counter
{
    Coins,
    Diamonds,
    Exp,
    Dungeons,
    Cards,
    Season,
    SeasonBottles,
    Trophies,
    Bells,
    QuestMedals,
    OfferMedals,
    BattleCoins,
    BattleFood,
};

// Where the counters stand. The screen that shows one says so.
class Counters
{
public:
    using Place = engine::Ref<engine::SceneObject>;

    static Place Set(Counter counter, const Place& place); // answers where it stood before
    static engine::SceneObject* Get(Counter counter);      // or the one that stands for it while it is not shown
};

} // namespace Corvane
