#pragma once

#include "framework/entities/EntityLogic.h"

namespace Corvane
{

// Clears the battlefield when a battle is left. Buildings, maps and the models of screens stay.
class BattleEntityCleanup
{
public:
    struct CleanupStats
    {
        int TotalLoaded = 0;
        int BattleCandidates = 0;
        int HideRequested = 0;
        int SkippedMissingEntity = 0; // gone meanwhile, by the hide of another
        int DedupSkipped = 0;         // drops, effects and numbers, which are hidden before
    };

    static CleanupStats HideBattleEntitiesOnly();
    static bool IsHandledByForceCleanup(const framework::EntityLogic& entity);
};

} // namespace Corvane
