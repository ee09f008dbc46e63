/*
 * Opens, finds and closes screens by id, and changes values over time. An id leads to a table row,
 * the row to an asset path, and the path to the UI component, which does the work; an id without a
 * row gives 0 or null. Fades and slider moves share one routine on unscaled time, so they go on
 * while the time scale is zero.
 */
#include "core/screens/UIExtension.h"

#include "core/GameEntry.h"
#include "core/screens/UGuiForm.h"
#include "core/start/ProcedureBase.h"
#include "core/utils/AssetUtility.h"
#include "datatables/AssetTables.h"
#include "engine/FrameLoop.h"
#include "engine/base/Log.h"

namespace Corvane
{
namespace
{

const DRUIForm* Row(UIFormId id)
{
    return GameEntry::DataTable->GetDataRow<DRUIForm>(static_cast<int>(id));
}

template <class Set>
engine::Routine Approach(float from, float to, float duration, Set set)
{
    // Time is added before the first set, so the value moves in the first frame: from 0 to 1 over
    // 0.3 seconds, a delta of 0.03 gives 0.1. The clamp prevents overshooting in a long frame. A
    // duration of 0 skips the loop and its division, and the last set alone reaches the target.
    for (float elapsed = 0; elapsed < duration;) {
        elapsed += engine::Clock::UnscaledDelta();
        set(engine::Lerp(from, to, engine::Clamp01(elapsed / duration)));
        co_await engine::NextFrame();
    }
    set(to);
}

} // namespace

int UIExtension::OpenUIForm(UIFormId id, framework::UserData userData)
{
    const DRUIForm* row = Row(id);
    if (!row) {
        engine::Log::Warning("Can not load UI form '{0}' from data table.", static_cast<int>(id));
        return 0;
    }
    const std::string asset = AssetUtility::GetUIFormAsset(row->AssetName);
    // A screen that is still loading counts as open, so two quick requests give one instance. The
    // second gets 0, as for a missing row.
    if (!row->AllowMultiInstance && (GameEntry::UI->IsLoadingUIForm(asset) || GameEntry::UI->HasUIForm(asset)))
        return 0;
    return GameEntry::UI->OpenUIForm(asset, row->UIGroupName, 50, row->PauseCoveredUIForm, std::move(userData));
}

UGuiForm* UIExtension::GetUIForm(UIFormId id, const std::string& uiGroupName)
{
    const DRUIForm* row = Row(id);
    // Null also stands for a screen that is no UGuiForm.
    return row ? dynamic_cast<UGuiForm*>(
                     GameEntry::UI->GetUIForm(AssetUtility::GetUIFormAsset(row->AssetName), uiGroupName))
               : nullptr;
}

bool UIExtension::HasUIForm(UIFormId id, const std::string& uiGroupName)
{
    return GetUIForm(id, uiGroupName);
}

void UIExtension::CloseUIForm(UGuiForm& form)
{
    GameEntry::UI->CloseUIForm(form);
}

void UIExtension::OpenDialog(DialogParams params)
{
    const auto* procedure = dynamic_cast<const ProcedureBase*>(GameEntry::Procedure->Current());
    // With no current procedure, or one of another type, the dialog opens as a screen.
    if (!procedure || !procedure->UseNativeDialog())
        OpenUIForm(UIFormId::DialogForm, std::move(params));
    else if (params.OnClickConfirm)
        params.OnClickConfirm(params.UserData);
}

void UIExtension::AskQuitGame()
{
    DialogParams params;
    // This mode has a cancel button. It gets no callback here, so it only closes the dialog.
    params.Mode = 2;
    params.Title = GameEntry::Localization->GetString("AskQuitGame.Title");
    params.Message = GameEntry::Localization->GetString("AskQuitGame.Message");
    params.OnClickConfirm = [](const framework::UserData&) { engine::FrameLoop::Quit(); };
    OpenDialog(std::move(params));
}

engine::Routine UIExtension::FadeToAlpha(engine::Ref<engine::CanvasGroup> group, float alpha, float duration)
{
    // Starts from the present alpha, so a fade that replaces another goes on without a jump. The
    // group is tested at each step, since it may be gone before the routine ends.
    return Approach(group->Alpha(), alpha, duration, [group](float value) {
        if (group)
            group->SetAlpha(value);
    });
}

engine::Routine UIExtension::SmoothValue(engine::Ref<engine::Slider> slider, float value, float duration)
{
    // The start value is read once, at the call; later changes to the slider are overwritten until
    // the routine ends.
    return Approach(slider->Value(), value, duration, [slider](float now) {
        if (slider)
            slider->SetValue(now);
    });
}

} // namespace Corvane
