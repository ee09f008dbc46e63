#include "start/ProcedureMain.h"

#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "engine/FrameLoop.h"
#include "engine/platform/Store.h"

#include <filesystem>

namespace Corvane
{

REGISTER_PROCEDURE(ProcedureMain);

using engine::FrameLoop;
using engine::Store;

namespace
{

constexpr float BetweenTries = 5;

void TellUnsaved(std::string confirm, DialogParams::Click onConfirm)
{
    DialogParams params;
    params.Mode = 1;
    params.Title = GameEntry::Localization->GetString("SavedState.UnsavedTitle");
    params.Message = GameEntry::Localization->GetString("SavedState.Unsaved");
    params.PauseGame = !engine::Clock::IsPaused(); // who paused it before goes on with that
    params.ConfirmText = std::move(confirm);
    params.OnClickConfirm = std::move(onConfirm);
    UIExtension::OpenDialog(std::move(params));
}

} // namespace

// Whoever finds a new game in place of his own is told where that one is.
void ProcedureMain::OnEnter()
{
    const std::filesystem::path damaged = Store::TakeDamagedFile();
    if (damaged.empty())
        return;
    DialogParams params;
    params.Mode = 1;
    params.Title = GameEntry::Localization->GetString("SavedState.Title");
    params.Message = GameEntry::Localization->GetString("SavedState.Damaged", damaged.filename().string());
    UIExtension::OpenDialog(std::move(params));
}

// A full disk: said at the first save that fails, and once more to whoever leaves, while the game goes on trying.
void ProcedureMain::OnUpdate(float, float realElapsed)
{
    if (!Store::HasFailed()) {
        m_IsTold = m_IsToldAtEnd = false;
        m_UntilNextTry = BetweenTries;
        return;
    }
    m_UntilNextTry -= realElapsed;
    if (m_UntilNextTry <= 0) {
        m_UntilNextTry = BetweenTries;
        Store::Save();
    }
    if (FrameLoop::IsQuitPutOff() && !std::exchange(m_IsToldAtEnd, true)) {
        m_IsTold = true;
        TellUnsaved(GameEntry::Localization->GetString("Menu.Quit"), [](const auto&) { FrameLoop::Quit(); });
    } else if (!std::exchange(m_IsTold, true))
        TellUnsaved({}, nullptr);
}

} // namespace Corvane
