#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "shell/story/DialogueItems.h"
#include "shell/story/SkipQuestion.h"
#include "shell/story/StoryComponent.h"

namespace Corvane
{

// A story as a chat: line after line grows downward, letter by letter. A tap finishes the present line or brings the
// next one, a double tap all that are left.
class StoryDialogForm : public UGuiForm
{
public:
    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    void ShowLine(int index);
    engine::Routine LoadAndShowDialog();
    void ShowLoadedDialog(const DRDialogLine& line, engine::SceneObject& object);
    engine::Routine TypewriterEffect();
    engine::Routine AutoPlay(float delay);
    engine::Routine PlayVoiceSoundDelayed(int sound);
    engine::Routine UpdateContentHeightAndScroll();
    engine::Routine DetectClicks();
    engine::Routine PlayAllRemaining();

    void ContinueSingleStep();
    void FinishCurrentTyping();
    bool IsLastLine() const { return m_CurrentDialogIndex + 1 >= static_cast<int>(m_DialogData.Dialogs.size()); }
    void UpdateButtons();

    void OnContinueClick();
    void OnFinishClick();
    void OnSkipClick();
    void Complete();

    engine::Ref<engine::SceneObject> m_Content;
    engine::Ref<engine::Button> m_ContinueButton, m_FinishButton, m_SkipButton;
    engine::Ref<engine::Text> m_TitleText;
    engine::Ref<engine::ScrollView> m_ScrollRect;

    StoryDialogData m_DialogData;
    int m_CurrentDialogIndex = 0;
    engine::Ref<DialoguePortraitItem> m_CurrentSpeaker; // none for a picture
    bool m_IsTyping = false;
    bool m_IsPlayAllMode = false; // further lines show their whole text at once
    int m_ClickCount = 0;         // within a double tap's time
    engine::RoutineHandle m_Loading, m_Typewriter, m_AutoPlay, m_VoiceSound, m_Scroll;
    SkipQuestion m_SkipQuestion;
};

} // namespace Corvane
