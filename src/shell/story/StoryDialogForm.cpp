/*
 * Plays a story line by line: ShowLine starts LoadAndShowDialog, which loads the template for the
 * line's type, and ShowLoadedDialog fills it and starts the typewriter, voice, automatic advance
 * and scrolling. A tap, a double tap or AutoPlay leads back to ShowLine for the next index.
 * m_IsTyping and m_Loading decide whether a step finishes the text, moves on or does nothing.
 * Finish and Skip meet in Complete, and OnClose stops the routines before it clears what they use.
 */
#include "shell/story/StoryDialogForm.h"

#include "core/GameEntry.h"
#include "core/UISoundManager.h"
#include "core/reports/SysEventLogger.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Template.h"
#include "engine/ui/Tween.h"

#include <algorithm>
#include <memory>

namespace Corvane
{

REGISTER_COMPONENT(StoryDialogForm);

using engine::Log;
using Action = SysLogEnum::ActionType;

namespace
{

constexpr float c_TypewriterSpeed = 0.025f; // seconds a character
constexpr const char* c_DialoguePrefabBasePath = "Assets/GameMain/UI/UIItems/StoryDialog/Dialogue";
constexpr double c_DoubleClickInterval = 0.25;

// A line left within this time is not voiced, because ShowLine stops the waiting routine.
constexpr double VoiceDelay = 0.5;
constexpr float ScrollTime = 0.25f;
constexpr float GrowTime = 0.35f; // then all lines have popped up to their full size
constexpr int LastReportedStory = 10;

void LogStoryEvent(Action first, int story)
{
    // Each kind of event needs ten consecutive values: story 3 logs first + 2, and story 11 logs
    // nothing.
    if (story >= 1 && story <= LastReportedStory)
        SysEventLogger::LogEvent(
            {SysLogEnum::FunctionNameFirst::Hints, static_cast<Action>(static_cast<int>(first) + story - 1)});
}

// A missing translation shows its key, so that a tester sees which one it is.
std::string Translate(const std::string& key)
{
    std::string text = GameEntry::Localization->GetString(key);
    if (!text.empty())
        return text;
    Log::Warning("[StoryDialogForm] Localization text is empty, using key as fallback: '{0}'", key);
    return key;
}

} // namespace

void StoryDialogForm::Describe(engine::Fields& f)
{
    f("m_Content", m_Content);
    f("m_ContinueButton", m_ContinueButton);
    f("m_FinishButton", m_FinishButton);
    f("m_TitleText", m_TitleText);
    f("m_SkipButton", m_SkipButton);
    f("OnContinueClick", &StoryDialogForm::OnContinueClick);
    f("OnFinishClick", &StoryDialogForm::OnFinishClick);
    f("OnSkipClick", &StoryDialogForm::OnSkipClick);
}

void StoryDialogForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    m_DialogData = userData.Or(StoryDialogData());
    if (m_DialogData.Dialogs.empty()) {
        Log::Warning("[StoryDialogForm] Story dialog data is invalid.");
        Close(true);
        return;
    }
    if (m_DialogData.OnOpen)
        m_DialogData.OnOpen();

    m_ScrollRect = m_Content->GetAbove<engine::ScrollView>();
    m_TitleText->SetContent(Translate("Story_Title_" + std::to_string(m_DialogData.StoryId)));
    m_IsPlayAllMode = false;
    m_ClickCount = 0;
    m_SkipQuestion.Forget();
    LogStoryEvent(Action::Story_1, m_DialogData.StoryId);
    ShowLine(0);
    // Set after ShowLine, which clears it, so that UpdateButtons locks the buttons;
    // LoadAndShowDialog clears it again when the template has come or failed.
    m_IsTyping = true; // as good as
    UpdateButtons();
}

// --- lines -----------------------------------------------------------------------------------------------------------

void StoryDialogForm::ShowLine(int index)
{
    m_CurrentDialogIndex = index;
    // Left running, the old line's AutoPlay would push the new line on, and its voice would sound
    // over it.
    for (const engine::RoutineHandle& of : {m_Typewriter, m_AutoPlay, m_VoiceSound})
        StopRoutine(of);
    m_IsTyping = false;
    m_Loading = StartRoutine(LoadAndShowDialog());
}

// What can't be loaded is left out, and the story goes on.
engine::Routine StoryDialogForm::LoadAndShowDialog()
{
    const DRDialogLine& line = *m_DialogData.Dialogs[m_CurrentDialogIndex];
    const std::string asset = c_DialoguePrefabBasePath + line.DialogType + ".json";
    struct Answer
    {
        engine::Template node;
        bool isThere = false;
    };
    // Shared with the callbacks, because OnClose can stop this routine while the load is still
    // under way.
    const auto answer = std::make_shared<Answer>();
    GameEntry::Resource->LoadTemplate(
        asset,
        [answer](const engine::Template& node) {
            *answer = {node, true};
        },
        [answer, asset](const std::string& error) {
            Log::Error("[StoryDialogForm] Can not load '{0}': {1}", asset, error);
            // A failure ends the wait too, with node left empty.
            answer->isThere = true;
        });
    co_await engine::Until([&answer] { return answer->isThere; });
    m_IsTyping = false;
    if (answer->node)
        ShowLoadedDialog(line, engine::Instantiate(answer->node, m_Content.Get(), true));
    UpdateButtons();
}

void StoryDialogForm::ShowLoadedDialog(const DRDialogLine& line, engine::SceneObject& object)
{
    auto* item = object.Get<IDialogueItem>();
    if (!item) {
        Log::Warning("[StoryDialogForm] The template of '{0}' shows no line.", line.DialogType);
        return;
    }
    item->Initialize(line);
    item->Show();
    // Null for a picture, which then has nothing to type and leaves m_IsTyping false.
    m_CurrentSpeaker = dynamic_cast<DialoguePortraitItem*>(item);
    if (m_CurrentSpeaker) {
        m_CurrentSpeaker->SetText(Translate(line.TextKey));
        if (!m_IsPlayAllMode) {
            // Raised before the routine starts: a text without letters goes straight to
            // FinishCurrentTyping, which does nothing unless the flag is set.
            m_IsTyping = true;
            m_Typewriter = StartRoutine(TypewriterEffect());
        }
        if (!m_IsPlayAllMode || IsLastLine()) // all at once would be a rattle
            UISoundManager::PlayDialogueSound();
    }
    m_VoiceSound = StartRoutine(PlayVoiceSoundDelayed(line.VoiceSoundId));
    if (line.AutoDelay > 0)
        m_AutoPlay = StartRoutine(AutoPlay(line.AutoDelay));
    StopRoutine(m_Scroll);
    m_Scroll = StartRoutine(UpdateContentHeightAndScroll());
}

engine::Routine StoryDialogForm::TypewriterEffect()
{
    const int letters = m_CurrentSpeaker->LetterCount();
    // The first pass shows 0 letters and so hides the text that SetText has set; 0.06 seconds in,
    // 0.06 / 0.025 gives 2 letters.
    for (float time = 0; time < static_cast<float>(letters) * c_TypewriterSpeed; time += engine::Clock::Delta()) {
        m_CurrentSpeaker->ShowLetters(static_cast<int>(time / c_TypewriterSpeed));
        co_await engine::NextFrame();
    }
    FinishCurrentTyping();
}

void StoryDialogForm::FinishCurrentTyping()
{
    // A step and the typewriter's own end both come here; the exchange lets only the first
    // through.
    if (!std::exchange(m_IsTyping, false))
        return;
    StopRoutine(m_Typewriter);
    m_CurrentSpeaker->ShowLetters(m_CurrentSpeaker->LetterCount());
    UpdateButtons();
}

engine::Routine StoryDialogForm::PlayVoiceSoundDelayed(int sound)
{
    co_await engine::Seconds(VoiceDelay);
    if (sound > 0)
        SoundExtension::PlayUISound(sound);
}

engine::Routine StoryDialogForm::AutoPlay(float delay)
{
    co_await engine::Until([this] { return !m_IsTyping; });
    co_await engine::Seconds(delay);
    // On the last line this does nothing, so a delay never finishes the story by itself.
    ContinueSingleStep();
}

// The column grows downward, and slides up as far as the new line needs.
engine::Routine StoryDialogForm::UpdateContentHeightAndScroll()
{
    if (!m_ScrollRect)
        co_return;
    const auto* column = m_Content->Get<engine::VerticalLayout>();
    const float from = m_ScrollRect->Position();
    for (float time = 0; time < GrowTime; time += engine::Clock::Delta()) {
        // Measured anew each frame, since the new line is still growing; a column shorter than the
        // viewport gets the viewport's height.
        m_ScrollRect->SetContentHeight(std::max(column->ContentLength(), m_ScrollRect->Viewport().Size().y));
        // At 0.125 seconds the ease has reached 0.875 and an eighth of the way is left; from 0.25
        // seconds on the position stays 0 while the height still follows.
        const float way = std::min(1.0f, time / ScrollTime);
        m_ScrollRect->SetPosition(from * (1 - engine::Ease(engine::Easing::OutCubic, way)));
        co_await engine::NextFrame();
    }
    m_ScrollRect->SetPosition(0);
}

// --- buttons ---------------------------------------------------------------------------------------------------------

// Whoever reads is not interrupted: the way on opens with the last letter.
void StoryDialogForm::UpdateButtons()
{
    m_ContinueButton->Object().SetActive(!IsLastLine());
    m_FinishButton->Object().SetActive(IsLastLine());
    for (const auto& button : {m_ContinueButton, m_FinishButton})
        button->SetInteractable(!m_IsTyping);
}

void StoryDialogForm::OnContinueClick()
{
    // Only the first tap starts the timer, so a single tap takes effect after a quarter of a
    // second; later ones are just counted, and three work like two.
    if (++m_ClickCount == 1)
        StartRoutine(DetectClicks());
}

engine::Routine StoryDialogForm::DetectClicks()
{
    co_await engine::Seconds(c_DoubleClickInterval);
    if (std::exchange(m_ClickCount, 0) == 1)
        ContinueSingleStep();
    else if (!m_IsPlayAllMode)
        StartRoutine(PlayAllRemaining());
}

void StoryDialogForm::ContinueSingleStep()
{
    // With no text being typed, a step is dropped while a template loads, or the line on its way
    // would be passed over before it shows.
    if (m_IsTyping)
        FinishCurrentTyping();
    else if (!IsLastLine() && !m_IsPlayAllMode && !m_Loading.IsRunning())
        ShowLine(m_CurrentDialogIndex + 1);
}

engine::Routine StoryDialogForm::PlayAllRemaining()
{
    m_IsPlayAllMode = true;
    FinishCurrentTyping();
    while (true) {
        // Waiting for each template keeps the lines in order. From index 1 of 5 lines this shows
        // 2, 3 and 4, then ends.
        co_await engine::Until([this] { return !m_Loading.IsRunning(); });
        if (IsLastLine())
            co_return;
        ShowLine(m_CurrentDialogIndex + 1);
    }
}

void StoryDialogForm::OnFinishClick()
{
    LogStoryEvent(Action::Story_END_1, m_DialogData.StoryId);
    Complete();
}

void StoryDialogForm::OnSkipClick()
{
    m_SkipQuestion.Ask(*this, [this] {
        LogStoryEvent(Action::Story_SKIP_1, m_DialogData.StoryId);
        Complete();
    });
}

void StoryDialogForm::Complete()
{
    // Before Close, because OnClose empties m_DialogData and the callback with it.
    if (m_DialogData.OnComplete)
        m_DialogData.OnComplete();
    Close();
}

void StoryDialogForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    const int story = m_DialogData.StoryId;
    // Comes first, since the routines read m_DialogData and write to lines that are destroyed
    // below.
    StopAllRoutines();
    m_DialogData = {};
    // Destroy has to take the child out of the list at once, or this loop would not end.
    while (!m_Content->Children().empty())
        m_Content->Children().front()->Destroy();
    UGuiForm::OnClose(isShutdown, userData);
    if (!isShutdown && GameEntry::Story)
        GameEntry::Story->NotifyStoryDialogClosed(story);
}

} // namespace Corvane
