/*
 * Strips battle units of petrification and attached effects before they are hidden, and counts
 * what was cleared. The exit pass walks all loaded entities, sorts them into players and enemies,
 * and uses the same two methods that serve a single unit. The total goes to the diagnostic log and
 * back to the caller.
 */
#include "core/entities/BattleUnitHideHelper.h"

#include "battle/units/Enemy.h"
#include "battle/units/Player.h"
#include "battle/units/PlayerHealth.h"
#include "battle_flow/entities/GFEnemy.h"
#include "battle_flow/entities/GFPlayer.h"
#include "battle_flow/skills/NewSkillsBattleSkill.h"
#include "core/GameEntry.h"
#include "core/entities/EntityUnspawnDiagnostic.h"

namespace Corvane
{

int BattleUnitHideHelper::PreparePlayerForHide(Player* player, PlayerHealth* health)
{
    if (!player)
        return 0;
    int cleared = 0;
    // One that is being absorbed stays stone until the merge is over.
    if (player->HasPetrifyState() && !NewSkillsBattleSkill::IsMergeAbsorbingUnit(player->Object().Get<GFPlayer>())) {
        NewSkillsBattleSkill::ClearPlayerPetrify(*player, true);
        ++cleared;
    }
    // The petrification counts as one and the effects are added to it: a petrified player with two
    // effects, whose health has one more, gives 4.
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
        // Either component may be missing on the object; the methods called take null and add
        // nothing for it.
        if (auto* player = dynamic_cast<GFPlayer*>(entity.Get()))
            cleared += PreparePlayerForHide(player->Object().Get<Player>(), player->Object().Get<PlayerHealth>());
        else if (auto* enemy = dynamic_cast<GFEnemy*>(entity.Get()))
            cleared += PrepareEnemyForHide(enemy->Object().Get<Enemy>());
    }
    EntityUnspawnDiagnostic::LogPrepareForHide(cleared);
    return cleared;
}

} // namespace Corvane
