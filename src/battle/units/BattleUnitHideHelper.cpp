/*
 * Makes units drop the effects they remember and ends a player's petrified state, adding up how
 * much was cleared. The walk over loaded entities tells players from enemies by their entity class
 * and hands the component behind each to the matching per-unit method. A missing component counts
 * as 0.
 */
#include "battle/units/BattleUnitHideHelper.h"

#include "battle/units/Enemy.h"
#include "battle/units/GFEnemy.h"
#include "battle/units/GFPlayer.h"
#include "battle/units/Player.h"
#include "battle/units/PlayerHealth.h"
#include "core/GameEntry.h"

namespace Corvane
{

int BattleUnitHideHelper::PreparePlayerForHide(Player* player, PlayerHealth* health)
{
    if (!player)
        return 0;
    int cleared = 0;
    // Petrification counts as one: if the resets below return 2 and 1, a petrified player gives 4.
    if (player->HasPetrifyState()) {
        player->ExitPetrifyState(true);
        ++cleared;
    }
    cleared += player->ResetAttachedEffectEntityIdsForHide();
    if (health)
        cleared += health->ResetAttachedEffectEntityIdsForHide();
    return cleared;
}

int BattleUnitHideHelper::PrepareEnemyForHide(Enemy* enemy)
{
    return enemy ? enemy->ResetAttachedSkillEffectIdsForHide() : 0;
}

int BattleUnitHideHelper::PrepareAllLoadedBattleUnitsForExit()
{
    if (!GameEntry::Entity)
        return 0;
    int cleared = 0;
    for (const auto& entity : GameEntry::Entity->GetAllLoadedEntities()) {
        if (auto* player = dynamic_cast<GFPlayer*>(entity.Get()))
            cleared += PreparePlayerForHide(player->Object().Get<Player>(), player->Object().Get<PlayerHealth>());
        else if (auto* enemy = dynamic_cast<GFEnemy*>(entity.Get()))
            cleared += PrepareEnemyForHide(enemy->Object().Get<Enemy>());
    }
    return cleared;
}

} // namespace Corvane
