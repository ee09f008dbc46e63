#pragma once

#include "state/LevelType.h"
#include "state/PlayerState.h"

namespace Corvane
{

// A battle beside the campaign, on a field of its own. Whoever enters has put its row into the store.
struct RushBattle
{
    LevelType levelType;
    EnterPos entry; // where the player comes back to
    int mapId, buildId;

    void Enter() const;
};

} // namespace Corvane
