#pragma once

#include "engine/base/Event.h"

namespace Corvane
{

// Tells the start screen when the battlefield is there, so that it does not open on an empty scene.
class MapBootDisplayNotifier
{
public:
    static inline engine::Event<> OnEnemyBattleMapDisplayReady;

    static bool IsEnemyBattleMapAlreadyReadySinceStartFormOpen() { return s_MapReadySinceStartFormOpen; }
    static void ResetBootDisplayState() { s_MapReadySinceStartFormOpen = false; }

    static void MarkEnemyBattleMapReady()
    {
        s_MapReadySinceStartFormOpen = true;
        OnEnemyBattleMapDisplayReady.Raise();
    }

private:
    static inline bool s_MapReadySinceStartFormOpen = false;
};

} // namespace Corvane
