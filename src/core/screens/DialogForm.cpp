/*
 * Fills a dialog from the DialogParams that it is opened with, and empties it on closing. OnOpen
 * copies the callbacks and the caller's data into members, shows the object of the chosen mode and
 * starts the entry routine. Each button hands its callback to one method that closes the dialog
 * and then calls. A pause begun on opening is ended on closing.
 */
#include "core/screens/DialogForm.h"

#include "core/GameEntry.h"
#include "engine/anim/TweenAnimation.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "engine/ui/SecondTap.h"

namespace Corvane
{

REGISTER_COMPONENT(DialogForm);

void DialogForm::Describe(engine::Fields& f)
{
    f("m_TitleText", m_TitleText);
    f("m_MessageText", m_MessageText);
    f("m_ModeObjects", m_ModeObjects);
    f("m_ConfirmTexts", m_ConfirmTexts);
    f("m_CancelTexts", m_CancelTexts);
    f("m_OtherTexts", m_OtherTexts);
    f("closeButton", m_Cross);
    f("OnConfirmButtonClick", &DialogForm::OnConfirmButtonClick);
    f("OnCancelButtonClick", &DialogForm::OnCancelButtonClick);
    f("OnOtherButtonClick", &DialogForm::OnOtherButtonClick);
}

void DialogForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    // On unscaled time the entry still moves while the time scale is zero.
    Object().ForEachBelow<engine::TweenAnimation>([](engine::TweenAnimation& entry) { entry.SetUnscaled(true); });
}

void DialogForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    engine::SecondTap::Ignore();
    const DialogParams* params = userData.As<DialogParams>();
    if (!params) {
        engine::Log::Warning("DialogParams is invalid.");
        return;
    }
    m_DialogMode = params->Mode;
    // Modes count from 1, the list from 0: mode 2 shows m_ModeObjects[1] alone, and mode 0 shows
    // none.
    for (size_t i = 0; i < m_ModeObjects.size(); ++i)
        m_ModeObjects[i]->SetActive(static_cast<int>(i) + 1 == m_DialogMode);
    m_Cross->SetActive(params->HasCross);
    m_TitleText->SetContent(params->Title);
    m_MessageText->SetContent(params->Message);

    // Kept so that OnClose resumes the game only if this dialog has paused it.
    m_PauseGame = params->PauseGame;
    if (m_PauseGame)
        GameEntry::Base->PauseGame();

    m_UserData = params->UserData;
    SetTexts(m_ConfirmTexts, params->ConfirmText, "Dialog.ConfirmButton");
    SetTexts(m_CancelTexts, params->CancelText, "Dialog.CancelButton");
    SetTexts(m_OtherTexts, params->OtherText, "Dialog.OtherButton");
    m_OnClickConfirm = params->OnClickConfirm;
    m_OnClickCancel = params->OnClickCancel;
    m_OnClickOther = params->OnClickOther;

    // This has to come after the base's OnOpen, which stops all routines of the screen.
    StopRoutine(m_EntryTweenCoroutine);
    m_EntryTweenCoroutine = StartRoutine(PlayEntry());
}

// The entry begins once the texts have their sizes.
engine::Routine DialogForm::PlayEntry()
{
    co_await engine::NextFrame();
    Object().ForEachBelow<engine::TweenAnimation>([](engine::TweenAnimation& entry) {
        if (entry.IsEnabled())
            entry.Play();
    });
}

void DialogForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    StopRoutine(m_EntryTweenCoroutine);
    // Must stand before the flag is reset below, or the game would stay paused.
    if (m_PauseGame)
        GameEntry::Base->ResumeGame();
    m_DialogMode = 1;
    m_PauseGame = false;
    m_UserData = {};
    m_TitleText->SetContent("");
    m_MessageText->SetContent("");
    // Lets go of whatever the callbacks have captured, instead of holding it until the next
    // opening.
    m_OnClickConfirm = m_OnClickCancel = m_OnClickOther = nullptr;
    UGuiForm::OnClose(isShutdown, userData);
    engine::SecondTap::Ignore(); // the answer was not for what lies behind
}

// The callback comes by value and the data is copied before closing, because OnClose empties the
// members. A reference to m_OnClickConfirm could be null by the time of the call. A button without
// a callback just closes the dialog.
void DialogForm::InvokeDialogCallbackThenClose(DialogParams::Click callback)
{
    const framework::UserData userData = m_UserData;
    Close();
    if (callback)
        callback(userData);
}

// Labels of hidden modes get the text too, so the mode plays no part here.
void DialogForm::SetTexts(const Texts& texts, const std::string& text, const char* otherwise)
{
    for (const auto& label : texts)
        label->SetContent(text.empty() ? GameEntry::Localization->GetString(otherwise) : text);
}

} // namespace Corvane
