#pragma once

#include <vector>

#include "core/screens/DialogParams.h"
#include "core/screens/UGuiForm.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// Asks anything and calls back. A button closes the dialog first, so that its callback finds the game resumed and may
// open the next one.
class DialogForm : public UGuiForm
{
public:
    bool EnableFade() const override { return false; }

    int DialogMode() const { return m_DialogMode; }
    bool PauseGame() const { return m_PauseGame; }
    const framework::UserData& UserData() const { return m_UserData; }

    void OnConfirmButtonClick() { InvokeDialogCallbackThenClose(m_OnClickConfirm); }
    void OnCancelButtonClick() { InvokeDialogCallbackThenClose(m_OnClickCancel); }
    void OnOtherButtonClick() { InvokeDialogCallbackThenClose(m_OnClickOther); }

    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    using Texts = std::vector<engine::Ref<engine::Text>>;

    void InvokeDialogCallbackThenClose(DialogParams::Click callback);
    static void SetTexts(const Texts& texts, const std::string& text, const char* otherwise);
    engine::Routine PlayEntry();

    engine::Ref<engine::Text> m_TitleText, m_MessageText;
    std::vector<engine::Ref<engine::SceneObject>> m_ModeObjects;
    engine::Ref<engine::SceneObject> m_Cross;
    Texts m_ConfirmTexts, m_CancelTexts, m_OtherTexts; // every label of a kind, in all modes

    int m_DialogMode = 1;
    bool m_PauseGame = false;
    framework::UserData m_UserData;
    DialogParams::Click m_OnClickConfirm, m_OnClickCancel, m_OnClickOther;
    engine::RoutineHandle m_EntryTweenCoroutine;
};

} // namespace Corvane
