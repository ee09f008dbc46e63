/*
 * Counts the time of an entity and hides it through EntityHideGuard when it is over. StartTime
 * must run for each show, since the handled flag otherwise stays set and OnUpdate does nothing.
 */
#include "core/entities/TimedEntity.h"

#include "core/GameEntry.h"
#include "core/entities/EntityHideGuard.h"

namespace Corvane
{

void TimedEntity::StartTime(float keepTime)
{
    m_KeepTime = keepTime;
    m_ElapseSeconds = 0;
    m_HideHandled = false;
}

void TimedEntity::OnUpdate(float elapsed, float)
{
    if (m_HideHandled)
        return;
    m_ElapseSeconds += elapsed;
    if (m_ElapseSeconds >= m_KeepTime)
        ForceHide();
}

bool TimedEntity::ForceHide()
{
    if (std::exchange(m_HideHandled, true))
        return false;
    EntityHideGuard::TryHideEntity(this);
    return true;
}

int TimedEntity::HideAll(bool (*isWanted)(framework::EntityLogic&))
{
    if (!GameEntry::Entity)
        return 0;
    int hidden = 0;
    const auto loaded = GameEntry::Entity->GetAllLoadedEntities();
    for (size_t i = loaded.size(); i-- > 0;)
        if (loaded[i] && isWanted(*loaded[i]))
            hidden += static_cast<TimedEntity&>(*loaded[i]).ForceHide();
    return hidden;
}

} // namespace Corvane
