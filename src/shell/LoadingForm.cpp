#include "shell/LoadingForm.h"

#include "battle/GameManager.h"
#include "core/SoundExtension.h"
#include "core/UISoundManager.h"
#include "engine/scene/Fields.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(LoadingForm);

namespace
{

constexpr float OpeningTime = 0.4f;

} // namespace

void LoadingForm::Describe(engine::Fields& f)
{
    f("skeletonGraphic", skeletonGraphic);
}

void LoadingForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    IsActivityEnterLoading = userData.Or(false);
    m_OnCloseLoading = CurrencyManager::OnCloseLoading.Subscribe(this, &LoadingForm::CloseLoading);
    m_Timeout = CallAfter(TimeoutDuration, [this] { CloseLoading(); });
    Play("start");
    SoundExtension::PlayUISound(UISoundId::Loading);
}

void LoadingForm::CloseLoading()
{
    StopRoutine(m_Timeout);
    m_OnCloseLoading.Release();
    Play("end");
    if (!IsActivityEnterLoading)
        CurrencyManager::Instance().HideActivityMap();
    StartRoutine(CloseOnceOpen());
}

engine::Routine LoadingForm::CloseOnceOpen()
{
    co_await engine::Seconds(OpeningTime);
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
    StopRoutine(m_Timeout);
    m_OnCloseLoading.Release();
    UGuiForm::OnClose(isShutdown, userData);
}

} // namespace Corvane
