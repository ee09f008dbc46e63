#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/anim/Skeleton.h"

namespace Corvane
{

// A curtain that closes over the screen and opens again by itself, whatever holds up the game meanwhile. Behind it the
// field is cleared after a battle, or the place of an activity appears: then it is opened with `true`.
class LoadingForm : public UGuiForm
{
public:
    static constexpr float TimeoutDuration = 1.2f;

    void CloseLoading();

    bool EnableFade() const override { return false; }
    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    void Play(const char* animation);
    engine::Routine OpenInTime();
    engine::Routine CloseOnceOpen();

    engine::Ref<engine::Skeleton> skeletonGraphic;
    engine::Ref<engine::SceneObject> m_Defeat;
    engine::Subscription m_OnCloseLoading;
    engine::RoutineHandle m_Timeout;
    bool IsActivityEnterLoading = false;
};

} // namespace Corvane
