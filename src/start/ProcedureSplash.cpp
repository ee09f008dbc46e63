/*
 * Picks the next procedure by the resource mode: Editor goes straight to preloading, Package to
 * ProcedureInitResources, and Updatable to the chain that begins with ProcedureCheckVersion.
 */
#include "start/ProcedureSplash.h"

#include "core/GameEntry.h"
#include "engine/base/Log.h"
#include "start/ProcedureInitResources.h"
#include "start/ProcedurePreload.h"
#include "start/UpdateProcedures.h"

namespace Corvane
{

REGISTER_PROCEDURE(ProcedureSplash);

void ProcedureSplash::OnUpdate(float, float)
{
    using Mode = framework::ResourceComponent::Mode;
    // There is no default: with any other mode nothing changes, and the next update asks again.
    switch (GameEntry::Resource->GetMode()) {
    case Mode::Editor:
        engine::Log::Info("Editor resource mode detected.");
        ChangeState<ProcedurePreload>();
        break;
    case Mode::Package:
        engine::Log::Info("Package resource mode detected.");
        ChangeState<ProcedureInitResources>();
        break;
    case Mode::Updatable:
        engine::Log::Info("Updatable resource mode detected.");
        ChangeState<ProcedureCheckVersion>();
        break;
    }
}

} // namespace Corvane
