#pragma once

#include "battle/cleanup/BattleEntityCleanup.h"

namespace Corvane
{

// Tells in the log what a battle exit has hidden. Switched off; turn it on to hunt for things that stay on the field.
class EntityUnspawnDiagnostic
{
public:
    static constexpr bool Enabled = false;

    // The number of this exit, 0 while switched off.
    static int BeginBattleExitCleanup();
    static void LogHideAllSnapshot(); // what is there
    static void LogPrepareForHide(int clearedIds);
    static void LogBattleExitCleanupSummary(int batch, int drops, int effects, int numbers,
                                            const BattleEntityCleanup::CleanupStats& stats);
};

} // namespace Corvane
