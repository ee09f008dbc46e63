#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Button.h"
#include "guides/IntroComicComponent.h"
#include "shell/story/SkipQuestion.h"

#include <array>

namespace Corvane
{

// Eight pictures on two pages. Each of them moves when its turn comes, and stays until its page is turned.
class IntroComicForm : public UGuiForm
{
public:
    static constexpr float c_MinDisplayTime = 2.5f; // of a picture that can't move
    static constexpr float c_FinalWaitTime = 2;

    // It takes over from the title at once, and leaves the main screen so.
    bool EnableFade() const override { return false; }

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    static constexpr int Acts = 8, ActsOnPage = 4;

    void StartPlay();
    engine::Routine Play();
    void TurnTo(int page);
    engine::Routine PlayAct(int act);
    static float PlaySpineAnimation(engine::SceneObject& panel, const std::string& animation); // its length in seconds
    void OnComicComplete();
    void OnSkipClick();

    std::array<engine::Ref<engine::SceneObject>, Acts / ActsOnPage> m_Pages;
    std::array<engine::Ref<engine::SceneObject>, Acts> m_Acts;
    engine::Ref<engine::Button> m_SkipButton;

    IntroComicData m_ComicData;
    engine::RoutineHandle m_PlayCoroutine;
    SkipQuestion m_SkipQuestion;
};

} // namespace Corvane
