/*
 * Writes the log lines that follow a battle exit from its start to its summary, all under one tag
 * so they can be filtered together. The batch number from the beginning is handed back in at the
 * summary and ties the two lines together. While the switch is off that number is 0, which
 * silences the summary too.
 */
#include "battle/cleanup/EntityUnspawnDiagnostic.h"

#include "core/GameEntry.h"
#include "engine/base/Log.h"

#include <string>

namespace Corvane
{
namespace
{

constexpr auto LogTag = "[EntityUnspawnDiag]";

} // namespace

int EntityUnspawnDiagnostic::BeginBattleExitCleanup()
{
    if (!Enabled)
        return 0;
    // Static, so the count runs on from exit to exit; the first one gets 1, which keeps 0 free for
    // "switched off".
    static int batch = 0;
    engine::Log::Info("{0} BattleExitCleanup Begin. Batch={1} Frame={2}", LogTag, ++batch, engine::Clock::Frame());
    return batch;
}

void EntityUnspawnDiagnostic::LogHideAllSnapshot()
{
    if (!Enabled)
        return;
    std::string groups;
    // The first group gets a space before it and later ones a comma, giving for example "
    // GFPlayer=5, GFEnemy=3" right after the colon.
    for (const std::string& group : GameEntry::Entity->GroupNames())
        groups += (groups.empty() ? " " : ", ") + group + "=" + std::to_string(GameEntry::Entity->EntityCount(group));
    engine::Log::Info("{0} HideAll snapshot:{1} | TotalLoaded={2}", LogTag, groups,
                      GameEntry::Entity->GetAllLoadedEntities().size());
}

void EntityUnspawnDiagnostic::LogPrepareForHide(int clearedIds)
{
    if (Enabled)
        engine::Log::Info("{0} PrepareForHide cleared attached entity ids={1} Frame={2}", LogTag, clearedIds,
                          engine::Clock::Frame());
}

void EntityUnspawnDiagnostic::LogBattleExitCleanupSummary(int batch, int drops, int effects, int numbers,
                                                          const BattleEntityCleanup::CleanupStats& stats)
{
    // Tests the number and not the switch, so a summary needs a begun batch.
    if (batch == 0)
        return;
    engine::Log::Info("{0} BattleExitCleanup Summary. Batch={1} ForceHide(DropCoin/Effect/BloodNum)={2}/{3}/{4} "
                      "BattleHideRequested={5} BattleCandidates={6} TotalLoaded={7} DedupSkipped={8} "
                      "MissingOrInvalid={9} Frame={10}",
                      LogTag, batch, drops, effects, numbers, stats.HideRequested, stats.BattleCandidates,
                      stats.TotalLoaded, stats.DedupSkipped, stats.SkippedMissingEntity, engine::Clock::Frame());
}

} // namespace Corvane
