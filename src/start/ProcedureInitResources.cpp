/*
 * Starts the initialisation of resources and waits for its callback, which only sets a flag;
 * OnUpdate then changes to ProcedurePreload.
 */
#include "start/ProcedureInitResources.h"

#include "core/GameEntry.h"
#include "engine/base/Log.h"
#include "start/ProcedurePreload.h"

namespace Corvane
{

REGISTER_PROCEDURE(ProcedureInitResources);

void ProcedureInitResources::OnEnter()
{
    // Reset before the call, so a callback that runs at once is not undone.
    m_InitResourcesComplete = false;
    GameEntry::Resource->InitResources([this] {
        m_InitResourcesComplete = true;
        engine::Log::Info("Init resources complete.");
    });
}

void ProcedureInitResources::OnUpdate(float, float)
{
    if (m_InitResourcesComplete)
        ChangeState<ProcedurePreload>();
}

} // namespace Corvane
