/*
 * Swaps one standing entity for the next by holding two serial ids, 0 meaning none; an awaited id
 * moves to the shown one only once its entity exists.
 */
#include "battle/bases/Scenery.h"

#include "core/GameEntry.h"

#include <utility>

namespace Corvane
{

void Scenery::Await(int serialId)
{
    StopAwaiting();
    m_Awaited = serialId;
}

void Scenery::StopAwaiting()
{
    if (m_Awaited)
        GameEntry::Entity->HideEntity(std::exchange(m_Awaited, 0));
}

bool Scenery::TakeOver()
{
    if (!m_Awaited || !GameEntry::Entity->HasEntity(m_Awaited))
        return false;
    if (m_Shown)
        GameEntry::Entity->HideEntity(m_Shown);
    // Empties the awaited id too, so next frame's call returns false.
    m_Shown = std::exchange(m_Awaited, 0);
    return true;
}

void Scenery::Hide()
{
    StopAwaiting();
    if (m_Shown)
        GameEntry::Entity->HideEntity(std::exchange(m_Shown, 0));
}

} // namespace Corvane
