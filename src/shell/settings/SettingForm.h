#pragma once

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
    void CleanData(); // asks before
    void OpenGm();    // the testers' panel, after as many taps as the build says

    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    void ShowEntries();

    struct SoundGroup
    {
        const char* name;
        engine::Ref<engine::Toggle> muteToggle; // on while it is heard
        engine::Ref<engine::Slider> volumeSlider;
    };
    std::array<SoundGroup, 3> m_SoundGroups{{{"Music", {}, {}}, {"Sound", {}, {}}, {"UISound", {}, {}}}};

    engine::Ref<engine::SceneObject> RateUs, WriteUs, Privacy, Terms;
    engine::Ref<engine::Text> m_VersionText;
    int GmOpen = 0;
};

} // namespace Corvane
