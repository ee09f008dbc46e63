/*
 * Puts a confirm-or-cancel dialog over a running story and lets either answer through only while
 * the asking component is still active.
 */
#include "shell/story/SkipQuestion.h"

#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"

namespace Corvane
{

void SkipQuestion::Ask(engine::Component& owner, std::function<void()> skip)
{
    if (std::exchange(m_IsOpen, true))
        return;
    const auto answer = [this, asking = engine::Ref<engine::Component>(&owner)](const std::function<void()>& act) {
        return [this, asking, act](const framework::UserData&) {
            // The owner is checked before m_IsOpen is touched: StoryDialogForm holds this object
            // as a member, so it is gone once the form is.
            if (!asking || !asking->IsActiveAndEnabled())
                return;
            m_IsOpen = false;
            // Cancel passes an empty function and only frees the question to be asked again.
            if (act)
                act();
        };
    };
    UIExtension::OpenDialog({.Mode = 2,
                             .Title = GameEntry::Localization->GetString("networkTitle"),
                             .Message = GameEntry::Localization->GetString("SkipStoryDialog.Message"),
                             .ConfirmText = GameEntry::Localization->GetString("Confirm"),
                             .OnClickConfirm = answer(std::move(skip)),
                             .OnClickCancel = answer(nullptr)});
}

} // namespace Corvane
