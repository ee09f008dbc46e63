/*
 * Hides what a battle has put on the field, picked by entity group and then by class. Drops,
 * effects and blood numbers are only counted here, as they are hidden separately. The counts go
 * back to the caller for its summary.
 */
#include "battle/cleanup/BattleEntityCleanup.h"

#include "battle/entities/BloodNum.h"
#include "battle/entities/Effect.h"
#include "core/GameEntry.h"
#include "core/entities/EntityHideGuard.h"
#include "rewards/DropCoin.h"

#include <algorithm>
#include <string_view>

namespace Corvane
{
namespace
{

constexpr std::string_view s_BattleEntityGroups[] = {"GFPlayer", "GFEnemy", "Effect", "BattleSkill", "Weapon"};

} // namespace

bool BattleEntityCleanup::IsHandledByForceCleanup(const framework::EntityLogic& entity)
{
    return dynamic_cast<const DropCoin*>(&entity) || dynamic_cast<const Effect*>(&entity) ||
           dynamic_cast<const BloodNum*>(&entity);
}

BattleEntityCleanup::CleanupStats BattleEntityCleanup::HideBattleEntitiesOnly()
{
    CleanupStats stats;
    // Without an entity component there is nothing to hide, and all counts stay 0.
    if (!GameEntry::Entity)
        return stats;
    const auto loaded = GameEntry::Entity->GetAllLoadedEntities();
    stats.TotalLoaded = static_cast<int>(loaded.size());
    for (size_t i = loaded.size(); i-- > 0;) {
        framework::EntityLogic* entity = loaded[i].Get();
        // An entry that is already null, or of another group, shows up in TotalLoaded alone.
        if (!entity || std::ranges::find(s_BattleEntityGroups, entity->EntityGroupName()) == std::end(s_BattleEntityGroups))
            continue;
        if (IsHandledByForceCleanup(*entity)) {
            ++stats.DedupSkipped;
            continue;
        }
        // Each candidate ends in one of the next two counts: with 50 loaded, 5 of them in other
        // groups and 10 skipped as handled, 35 candidates remain, and HideRequested plus
        // SkippedMissingEntity is 35.
        ++stats.BattleCandidates;
        ++(EntityHideGuard::TryHideEntity(entity) ? stats.HideRequested : stats.SkippedMissingEntity);
    }
    return stats;
}

} // namespace Corvane
