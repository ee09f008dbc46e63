#pragma once

#include "engine/base/Task.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "shell/settings/LanguageChoiceForm.h"

#include <array>

namespace Corvane
{

// Volumes, a language, a new beginning, and what leads out of the game.
class SettingForm : public LanguageChoiceForm
{
public:
    void OpenLanguage();
    void OpenRate();
    void OpenPrivacy();
    void OpenTermsOfService();
    void OpenWriteUs();
    void OpenAbout(); // the credits
    void OpenLogin(); // to sign in, or to the account of whoever has
    void OpenRedeem();
    void CleanData(); // asks before
    void OpenGm();    // the testers' panel, after as many taps as the build says

    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    void ShowEntries();
    static engine::Task<> OpenAccount();

    struct SoundGroup
    {
        const char* name;
        engine::Ref<engine::Toggle> muteToggle; // on while it is heard
        engine::Ref<engine::Slider> volumeSlider;
    };
    std::array<SoundGroup, 3> m_SoundGroups{{{"Music", {}, {}}, {"Sound", {}, {}}, {"UISound", {}, {}}}};

    engine::Ref<engine::SceneObject> RateUs, WriteUs, Privacy, Terms, ConnectAccount, Redeem, reward;
    engine::Ref<engine::Text> m_VersionText;
    int GmOpen = 0;
};

} // namespace Corvane
