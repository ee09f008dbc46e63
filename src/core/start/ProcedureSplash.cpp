/*
 * Picks the next procedure from the resource mode on its first update: Editor goes straight to
 * preloading, Package initialises its resources first, and Updatable begins with a version check.
 */
#include "core/start/ProcedureSplash.h"

#include "core/GameEntry.h"
#include "core/start/ProcedureInitResources.h"
#include "core/start/ProcedurePreload.h"
#include "core/update/UpdateProcedures.h"
#include "engine/base/Log.h"

namespace Corvane
{

REGISTER_PROCEDURE(ProcedureSplash);

void ProcedureSplash::OnUpdate(float, float)
{
    using Mode = framework::ResourceComponent::Mode;
    // A mode without a case here changes no state, so this procedure stays current.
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
