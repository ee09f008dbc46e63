#pragma once

#include "engine/scene/Component.h"
#include "events/rankings/RankingManager.h"

#include <set>

namespace Corvane
{

// What the main screen opens by itself when the player comes to it: one new thing a visit, and only over the map; never
// over a new home that is just being admired, nor over another tab.
class Greetings : public engine::Component
{
public:
    void Begin();

    void OnStarted() override;

private:
    bool IsFree() const;
    engine::Routine GreetPlayer();
    engine::Routine WatchFingers();

    void OnRankingsServerDataReady(const RankingManager::Response& response);
    engine::Routine CelebrateRank();

    engine::RoutineHandle m_Greeting, m_Celebration, m_Watch;
    std::set<const void*> m_Shown; // in this run, and not again
};

} // namespace Corvane
