/*
 * Hides entities by id and, between BeginExitBatch and EndExitBatch, remembers which ids were
 * already asked for.
 */
#include "core/entities/EntityHideGuard.h"

#include "core/GameEntry.h"

namespace Corvane
{

void EntityHideGuard::BeginExitBatch()
{
    s_ExitBatchHideIds.clear();
    s_ExitBatchActive = true;
}

void EntityHideGuard::EndExitBatch()
{
    s_ExitBatchActive = false;
    s_ExitBatchHideIds.clear();
}

bool EntityHideGuard::TryHideEntity(framework::EntityLogic* entity)
{
    const int id = entity && GameEntry::Entity ? entity->EntityId() : 0;
    if (id == 0 || !GameEntry::Entity->HasEntity(id))
        return false;
    // The id is noted before the hide, so a nested request for the same entity returns false
    // instead of hiding it again.
    if (s_ExitBatchActive && !s_ExitBatchHideIds.insert(id).second)
        return false;
    GameEntry::Entity->HideEntity(id);
    return true;
}

} // namespace Corvane
