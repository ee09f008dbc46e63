/*
 * Lays a curtain over the screen and lifts it when BattleState reports the end of loading or after
 * 1.2 seconds, whichever comes first. OnOpen sets up both ways, and both end in CloseLoading,
 * which cancels the other one, plays the end animation and leaves the closing to CloseOnceOpen.
 * The flag from the user data separates entering an activity from the return after a battle.
 */
#include "shell/LoadingForm.h"

#include "battle/GameManager.h"
#include "core/SoundExtension.h"
#include "core/UISoundManager.h"
#include "core/screens/UIExtension.h"
#include "engine/scene/Fields.h"
#include "state/BattleState.h"

namespace Corvane
{

REGISTER_COMPONENT(LoadingForm);

namespace
{

constexpr float OpeningTime = 0.4f;

// A battle that was lost without any earnings has no settlement to tell it.
bool IsUntoldDefeat()
{
    const GameManager* game = GameManager::Instance();
    return game && game->CurBattleType == BattleType::BattleFail &&
           !UIExtension::HasUIForm(UIFormId::LevelCompleteForm);
}

} // namespace

void LoadingForm::Describe(engine::Fields& f)
{
    f("skeletonGraphic", skeletonGraphic);
    f("Defeat", m_Defeat);
}

void LoadingForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    // The waits below use unscaled time too, so curtain and timers stay in step when the game is
    // slowed or paused.
    skeletonGraphic->SetUnscaledTime(true);
}

void LoadingForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    IsActivityEnterLoading = userData.Or(false);
    m_OnCloseLoading = BattleState::OnCloseLoading.Subscribe(this, &LoadingForm::CloseLoading);
    m_Timeout = StartRoutine(OpenInTime());
    Play("start");
    m_Defeat->SetActive(!IsActivityEnterLoading && IsUntoldDefeat());
    SoundExtension::PlayUISound(UISoundId::Loading);
}

engine::Routine LoadingForm::OpenInTime()
{
    co_await engine::UnscaledSeconds(TimeoutDuration);
    CloseLoading();
}

void LoadingForm::CloseLoading()
{
    StopRoutine(m_Timeout);
    // Otherwise an announcement during the 0.4 seconds of opening would start a second closing.
    m_OnCloseLoading.Release();
    Play("end");
    m_Defeat->SetActive(false);
    if (!IsActivityEnterLoading)
        BattleState::HideActivityMap();
    StartRoutine(CloseOnceOpen());
}

engine::Routine LoadingForm::CloseOnceOpen()
{
    co_await engine::UnscaledSeconds(OpeningTime);
    // There may be no GameManager, so it is checked after the wait, not before.
    if (!IsActivityEnterLoading && GameManager::Instance())
        GameManager::Instance()->OnLoadingEndvent();
    Close(true);
}

// From its first pose on, also in the very first frame.
void LoadingForm::Play(const char* animation)
{
    skeletonGraphic->Play(animation, true);
    skeletonGraphic->Apply();
}

void LoadingForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    // Needed for a form that is closed before CloseLoading has run.
    StopRoutine(m_Timeout);
    m_OnCloseLoading.Release();
    UGuiForm::OnClose(isShutdown, userData);
}

} // namespace Corvane
