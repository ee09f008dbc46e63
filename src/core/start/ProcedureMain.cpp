#include "core/start/ProcedureMain.h"

#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "engine/platform/Store.h"

#include <filesystem>

namespace Corvane
{

REGISTER_PROCEDURE(ProcedureMain);

// Whoever finds a new game in place of his own is told where that one is.
void ProcedureMain::OnEnter()
{
    const std::filesystem::path damaged = engine::Store::TakeDamagedFile();
    if (damaged.empty())
        return;
    DialogParams params;
    params.Mode = 1;
    params.Title = GameEntry::Localization->GetString("SavedState.Title");
    params.Message = GameEntry::Localization->GetString("SavedState.Damaged", damaged.filename().string());
    UIExtension::OpenDialog(std::move(params));
}

} // namespace Corvane
