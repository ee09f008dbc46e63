/*
 * Plays the intro comic picture by picture, and hands over to whoever waits for its end. OnOpen
 * hides everything and starts the Play routine a moment later; Play turns the pages and waits out
 * each picture's animation. Both its end and a confirmed skip go through OnComicComplete, which
 * calls the caller's callback and closes the form. OnClose then raises the finished event and
 * starts the map music.
 */
#include "shell/comic/IntroComicForm.h"

#include "core/GameEntry.h"
#include "core/SoundExtension.h"
#include "core/reports/SysEventLogger.h"
#include "engine/anim/Skeleton.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "shell/MainMenu.h"

#include <fmt/format.h>

namespace Corvane
{

REGISTER_COMPONENT(IntroComicForm);

using Action = SysLogEnum::ActionType;

namespace
{

constexpr int ComicMusic = 10003;

void LogHint(Action action)
{
    SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::Hints, action});
}

} // namespace

void IntroComicForm::Describe(engine::Fields& f)
{
    // Pages and pictures differ only in the digits of their names: the first page is "m_Act1", the
    // first picture "m_Act01". Either may be absent, so the code below tests each Ref before use.
    for (size_t page = 0; page < m_Pages.size(); ++page)
        f.Optional(fmt::format("m_Act{}", page + 1), m_Pages[page]);
    for (size_t act = 0; act < m_Acts.size(); ++act)
        f.Optional(fmt::format("m_Act{:02}", act + 1), m_Acts[act]);
    f("m_SkipButton", m_SkipButton);
    f("OnSkipClick", &IntroComicForm::OnSkipClick);
}

void IntroComicForm::OnOpen(const framework::UserData& userData)
{
    m_ComicData = userData.Or(IntroComicData());
    m_SkipQuestion.Forget();
    SoundExtension::StopMusic();
    for (const auto& page : m_Pages)
        if (page)
            page->SetActive(false);
    for (const auto& act : m_Acts)
        if (act)
            act->SetActive(false);
    UGuiForm::OnOpen(userData);
    LogHint(Action::IntroFunnel_FormOnOpen);
    CallAfter(0.01, [this] { StartPlay(); });
}

void IntroComicForm::StartPlay()
{
    LogHint(Action::IntroFunnel_StartPlay);
    m_PlayCoroutine = StartRoutine(Play());
}

engine::Routine IntroComicForm::Play()
{
    LogHint(Action::IntroFunnel_CoroutineBegin);
    for (int act = 0; act < Acts; ++act) {
        // Pictures 0 and 4 begin a page: 4 / 4 turns to page 1. The page turns even if its first
        // picture is absent.
        if (act % ActsOnPage == 0)
            TurnTo(act / ActsOnPage);
        if (m_Acts[act])
            co_await PlayAct(act);
    }
    co_await engine::Seconds(c_FinalWaitTime);
    // The comic must not close under an open skip question. If the player declines, it ends right
    // after.
    co_await engine::Until([this] { return !m_SkipQuestion.IsOpen(); });
    OnComicComplete();
}

void IntroComicForm::TurnTo(int shown)
{
    for (int page = 0; page < static_cast<int>(m_Pages.size()); ++page)
        if (m_Pages[page])
            m_Pages[page]->SetActive(page == shown);
}

engine::Routine IntroComicForm::PlayAct(int act)
{
    m_Acts[act]->SetActive(true);
    // The eight log actions have to follow one another in the enum, from IntroStoryShow1 for act 0
    // to that value plus 7 for act 7.
    LogHint(static_cast<Action>(static_cast<int>(Action::IntroStoryShow1) + act));
    if (act == 0)
        SoundExtension::PlayMusic(ComicMusic);
    // The names count on across both pages, from "ActOne1" to "ActOne8".
    co_await engine::Seconds(PlaySpineAnimation(*m_Acts[act], fmt::format("ActOne{}", act + 1)));
}

float IntroComicForm::PlaySpineAnimation(engine::SceneObject& panel, const std::string& animation)
{
    auto* skeleton = panel.GetBelow<engine::Skeleton>();
    // A picture that can't be animated still gets its minimum time, so it doesn't flash by.
    if (!skeleton || !skeleton->Figure())
        return c_MinDisplayTime;
    const auto track = skeleton->Play(animation, false);
    if (!track) {
        engine::Log::Warning("There is no animation '{0}' on '{1}'.", animation, skeleton->Object().Name());
        return c_MinDisplayTime;
    }
    skeleton->Apply(); // its first moment shows in this frame
    return track->Length();
}

void IntroComicForm::OnComicComplete()
{
    // Runs before Close, so the callback comes ahead of the finished event that OnClose raises.
    if (m_ComicData.OnComplete)
        m_ComicData.OnComplete();
    Close();
}

void IntroComicForm::OnSkipClick()
{
    m_SkipQuestion.Ask(*this, [this] {
        if (m_PlayCoroutine.IsRunning())
            LogHint(Action::IntroStorySkip);
        // Stopped before completing; otherwise Play, which waits for the question to close, could
        // complete the comic a second time.
        StopRoutine(m_PlayCoroutine);
        OnComicComplete();
    });
}

void IntroComicForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    StopAllRoutines();
    UGuiForm::OnClose(isShutdown, userData);
    // On shutdown nobody is told and no music starts.
    if (isShutdown)
        return;
    if (GameEntry::IntroComic)
        GameEntry::IntroComic->OnIntroComicFinished.Raise();
    SoundExtension::PlayMusic(MainMenu::MapMusic);
}

} // namespace Corvane
