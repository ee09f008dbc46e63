/*
 * Decides by a saved setting whether the comic is still to be played, and opens its screen. Only
 * the first playing hands over a callback that sets the flag; a replay hands over none.
 */
#include "guides/IntroComicComponent.h"

#include "core/GameEntry.h"
#include "core/reports/SysEventLogger.h"
#include "core/screens/UIExtension.h"

namespace Corvane
{

REGISTER_COMPONENT(IntroComicComponent);

void IntroComicComponent::OnCreated()
{
    Service::OnCreated();
    GameEntry::IntroComic = this;
}

bool IntroComicComponent::ShouldPlayIntroComic() const
{
    return !GameEntry::Setting->GetBool(c_SettingKeyHasPlayedIntroComic);
}

bool IntroComicComponent::IsIntroComicOpen() const
{
    return UIExtension::HasUIForm(UIFormId::IntroComicForm);
}

void IntroComicComponent::PlayIntroComic()
{
    SysEventLogger::LogEvent(
        {SysLogEnum::FunctionNameFirst::Hints, SysLogEnum::ActionType::IntroFunnel_PlayIntroComicCall});
    // The callback holds a bare this, so the component has to outlive the screen.
    UIExtension::OpenUIForm(UIFormId::IntroComicForm, IntroComicData{[this] { MarkIntroComicPlayed(); }});
}

void IntroComicComponent::ReplayIntroComic()
{
    UIExtension::OpenUIForm(UIFormId::IntroComicForm, IntroComicData());
}

void IntroComicComponent::MarkIntroComicPlayed()
{
    GameEntry::Setting->SetBool(c_SettingKeyHasPlayedIntroComic, true);
    // Written at once, not left to the next save of another setting.
    GameEntry::Setting->Save();
}

} // namespace Corvane
