#pragma once

#include "core/reports/SysLogEnum.h"
#include "core/screens/UGuiForm.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// The title with its loading bar. It covers the change from the first scene to the main one, and opens on a battlefield
// that is already there.
class StartForm : public UGuiForm
{
public:
    // The main scene is loaded as far as its progress tells. Belongs to this run.
    static inline bool IsProgressComplete = false;

    static bool IsNewUserFirstLaunchLoading();

    // It stands there from the first moment: a fade would show how the main scene is built behind it.
    bool EnableFade() const override { return false; }

    void SetProcess(float value);
    void CloseWait(); // the main scene has loaded

    void OnSettingButtonClick();
    void OnAboutButtonClick();
    void OnQuitButtonClick();

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;
    void OnUpdate(float elapsed, float realElapsed) override;

private:
    void ShowProcess(float value);
    engine::Routine CloseWaitFun();
    engine::Routine WaitForEnemyBattleMap();
    engine::Routine PlayIntroComic();
    void CheckAndPlayIntroComic();
    static void PlayMapMusic();

    engine::Ref<engine::Slider> m_Process;
    engine::Ref<engine::Text> m_ProText;
    float m_Shown = 0;          // in seconds
    float m_Loaded = 0;         // the bar runs to it
    size_t m_LoggedLoading = 0; // how many funnel points this opening has written
};

} // namespace Corvane
