#pragma once

#include "engine/scene/Component.h"
#include "events/rankings/RankingManager.h"

namespace Corvane
{

// What the main screen opens by itself when the player comes to it: one thing at a time, and only over the map; never
// over a new home that is just being admired, nor over another tab.
class Greetings : public engine::Component
{
public:
    void Begin();

    void OnStarted() override;

private:
    bool IsFree() const;
    engine::Routine GreetPlayer();

    void OnRankingsServerDataReady(const RankingManager::Response& response);
    engine::Routine CelebrateRank();

    engine::RoutineHandle m_Greeting, m_Celebration;
};

} // namespace Corvane
