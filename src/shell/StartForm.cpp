/*
 * Runs the loading title from its opening until the main scene can be seen. Reported progress is
 * kept as a target, and the frame update moves the bar towards it, so loading and display may run
 * at different speeds. Once loading is over, a routine waits for either the comic or the battle
 * map, then for the bar, and closes the form. Closing then settles who plays on: the comic or the
 * map music.
 */
#include "shell/StartForm.h"

#include "battle/entities/MapBootDisplayNotifier.h"
#include "core/GameEntry.h"
#include "core/SoundExtension.h"
#include "core/reports/SysEventLogger.h"
#include "core/screens/UIExtension.h"
#include "engine/anim/Skeleton.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "framework/Framework.h"
#include "guides/IntroComicComponent.h"
#include "shell/MainMenu.h"
#include "state/CurrencyManager.h"

#include <cmath>
#include <utility>

namespace Corvane
{

REGISTER_COMPONENT(StartForm);

using engine::Log;
using Action = SysLogEnum::ActionType;

namespace
{

// In seconds. When one of these runs out the title closes all the same, so a map or comic that
// never appears can't hold the player here.
constexpr float LongestMapWait = 5, LongestComicWait = 5;
constexpr float TitleBeforeComic = 0.8f, ComicInterval = 0.1f;

// Everything may be loaded within a few frames. The title stays that long all the same, or it would only flash.
constexpr float ShortestTitle = 0.3f;

// Must stay in ascending order: SetProcess walks it with one index and stops at the first point
// not reached.
const std::pair<float, Action> FunnelPoints[] = {{0.1f, Action::StartForm_Loading_10},
                                                 {0.5f, Action::StartForm_Loading_50},
                                                 {0.85f, Action::StartForm_Loading_85},
                                                 {1.0f, Action::StartForm_Loading_100}};

void LogFunnel(Action action)
{
    if (StartForm::IsNewUserFirstLaunchLoading())
        SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::Hints, action});
}

// The flag is static and outlives the form, so the end of the framework's run clears it.
const auto s_ClearWithRun = framework::Framework::OnShutdown.Subscribe([] { StartForm::IsProgressComplete = false; });

} // namespace

void StartForm::Describe(engine::Fields& f)
{
    f("m_Process", m_Process);
    f("m_ProText", m_ProText);
    f("OnSettingButtonClick", &StartForm::OnSettingButtonClick);
    f("OnAboutButtonClick", &StartForm::OnAboutButtonClick);
    f("OnQuitButtonClick", &StartForm::OnQuitButtonClick);
}

bool StartForm::IsNewUserFirstLaunchLoading()
{
    // Asked afresh at each call, so the answer changes as soon as coins are open.
    return !CurrencyManager::Instance().IsCoinOpen();
}

void StartForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    m_LoggedLoading = 0;
    // WaitForEnemyBattleMap must count only a map that is shown after this opening, so what was
    // noted before is dropped first.
    MapBootDisplayNotifier::ResetBootDisplayState();
    LogFunnel(Action::StartForm_Open);
    IsProgressComplete = false;
    m_Loaded = m_Shown = 0;
    ShowProcess(0);

    // The soldiers' pictures are read while the title shows, and not when the first one is sent.
    constexpr int firstSoldier = 10001, ofAge = 100;
    const int age = CurrencyManager::Instance().GetPlayerChapter();
    engine::SkeletonFigure::SetAge(age);
    // In chapter 2 this is 10001 + 2 * 100, figure 10201.
    Object().GetBelow<engine::Skeleton>()->SetFigure(std::to_string(firstSoldier + age * ofAge));
}

void StartForm::SetProcess(float value)
{
    m_Loaded = value;
    // A jump from 0.05 to 0.9 writes the 10, 50 and 85 points in one call. The index only moves
    // forward, so a point is written once per opening even if progress falls back.
    while (m_LoggedLoading < std::size(FunnelPoints) && value >= FunnelPoints[m_LoggedLoading].first)
        LogFunnel(FunnelPoints[m_LoggedLoading++].second);
    if (value >= 1 && !std::exchange(IsProgressComplete, true))
        Log::Info("StartForm progress reached 100%");
}

void StartForm::OnUpdate(float elapsed, float realElapsed)
{
    UGuiForm::OnUpdate(elapsed, realElapsed);
    // What is left of the shortest title before this frame. With 0.1 s shown, 0.2 s are left, and
    // a frame of 0.05 s covers a quarter of the way still to go. Once the frame is as long as the
    // rest, the bar jumps to its target, which also keeps the division away from zero.
    const float left = ShortestTitle - std::exchange(m_Shown, m_Shown + realElapsed);
    if (m_Process->Value() < m_Loaded)
        ShowProcess(realElapsed < left ? std::lerp(m_Process->Value(), m_Loaded, realElapsed / left) : m_Loaded);
}

void StartForm::ShowProcess(float value)
{
    m_Process->SetValue(value);
    // The cast cuts off, so 0.999 still reads 99%.
    m_ProText->SetContent("Loading...(" + std::to_string(static_cast<int>(value * 100)) + "%)");
}

void StartForm::CloseWait()
{
    LogFunnel(Action::StartForm_CloseWait);
    StartRoutine(CloseWaitFun());
}

engine::Routine StartForm::CloseWaitFun()
{
    if (IsNewUserFirstLaunchLoading() && GameEntry::IntroComic && GameEntry::IntroComic->ShouldPlayIntroComic())
        co_await PlayIntroComic();
    else
        co_await WaitForEnemyBattleMap();
    // The bar may lag behind the progress while the shortest title lasts; closing earlier would
    // cut it off halfway.
    co_await engine::Until([this] { return m_Process->Value() >= m_Loaded; });
    Close(true);
}

// The comic brings its pictures along: once it is open, it can be seen, and the title may go.
engine::Routine StartForm::PlayIntroComic()
{
    co_await engine::Seconds(TitleBeforeComic);
    SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::Hints, Action::IntroFunnel_Eligible});
    GameEntry::IntroComic->PlayIntroComic();
    // Looks before it sleeps, so a comic that opens at once costs no further wait. Only the sleeps
    // are counted.
    for (float waited = 0; !GameEntry::IntroComic->IsIntroComicOpen(); waited += ComicInterval) {
        if (waited >= LongestComicWait) {
            Log::Warning(
                "StartForm CloseWaitFun - IntroComicForm did not open within timeout, closing StartForm anyway");
            SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::Hints, Action::IntroFunnel_FormOpenTimeout});
            // Ends just this wait; CloseWaitFun goes on and closes the title.
            co_return;
        }
        co_await engine::Seconds(ComicInterval);
    }
}

engine::Routine StartForm::WaitForEnemyBattleMap()
{
    // Looks once per frame, and passes at once if the map was shown while the title was still
    // loading.
    for (float elapsed = 0; !MapBootDisplayNotifier::IsEnemyBattleMapAlreadyReadySinceStartFormOpen();) {
        if (elapsed >= LongestMapWait) {
            Log::Warning("StartForm: wait for enemy battle map display timed out ({0}s), closing anyway.",
                         LongestMapWait);
            co_return;
        }
        elapsed += engine::Clock::Delta();
        co_await engine::NextFrame();
    }
}

void StartForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    UGuiForm::OnClose(isShutdown, userData);
    // At shutdown neither comic nor music may start any more.
    if (!isShutdown)
        CheckAndPlayIntroComic();
}

// Whoever is not handed to the comic gets the map music; the comic begins it itself when it closes.
void StartForm::CheckAndPlayIntroComic()
{
    // The component may be absent, which counts as no comic due. A comic that PlayIntroComic has
    // already opened is not started twice; one that missed its time limit is started again here if
    // still due.
    IntroComicComponent* comic = GameEntry::IntroComic.Get();
    const bool isDue = comic && comic->ShouldPlayIntroComic();
    if (isDue && !IsNewUserFirstLaunchLoading())
        comic->MarkIntroComicPlayed(); // he began before there was a comic: it would keep all guides waiting for ever
    else if (isDue && !comic->IsIntroComicOpen())
        comic->PlayIntroComic();
    // Asked last, so that it sees the comic as it was marked or started above.
    if (!comic || !comic->ShouldBlockGuide())
        PlayMapMusic();
}

void StartForm::PlayMapMusic()
{
    SoundExtension::PlayMusic(MainMenu::MapMusic);
}

void StartForm::OnSettingButtonClick()
{
    UIExtension::OpenUIForm(UIFormId::SettingForm);
}

void StartForm::OnAboutButtonClick()
{
    UIExtension::OpenUIForm(UIFormId::AboutForm);
}

void StartForm::OnQuitButtonClick()
{
    UIExtension::AskQuitGame();
}

} // namespace Corvane
