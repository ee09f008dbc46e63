/*
 * Goes through the settings as a player would and checks what outlasts closing the form, a restart
 * and a reset. The fixture opens the settings in its constructor; after anything that begins the
 * game anew a test has to call Open again, which waits for the main screen first. A language
 * toggle merely marks a choice, and the Apply button or a confirmed reset stores it. The last two
 * tests stand outside the fixture: one needs two builds in turn, the other no game at all.
 */
#include "core/GameEntry.h"
#include "core/SoundExtension.h"
#include "driver/Driver.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "shell/settings/OwnBuild.h"
#include "shell/settings/SupportMail.h"
#include "state/CurrencyManager.h"
#include "state/SystemOpenId.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

const std::vector<int> TopBar = {static_cast<int>(SystemOpenId::Coin)};

class Settings : public testing::Test
{
protected:
    Settings() { Open(); }

    // Also from the main screen of the next run.
    void Open()
    {
        game.Until("settingObj", 30);
        game.Tap("settingObj");
        game.Until("SettingForm/CloseButton", 1);
        game.Wait(0.3);
    }
    void Close()
    {
        game.Tap("SettingForm/CloseButton");
        game.Gone("SettingForm", 1);
    }
    void Choose(const std::string& form, const std::string& toggle)
    {
        game.Tap(form + "/Languages/" + toggle);
        game.Tap(form + "/ApplyButton");
    }
    bool IsOn(const std::string& toggle) const { return game.Find(toggle)->Get<engine::Toggle>()->IsOn(); }
    static std::string Stored() { return GameEntry::Setting->GetString("Setting.Language"); }

    Driver game{{.open = TopBar}};
};

TEST_F(Settings, KeepTheVolumesOverARestart)
{
    // The toggle is on while music sounds, so tapping it off mutes the group and hides its slider.
    game.Tap("m_MusicMuteToggle");
    EXPECT_FALSE(game.Find("m_MusicVolumeSlider"));
    game.Find("m_SoundVolumeSlider")->Get<engine::Slider>()->SetValue(0.25f);
    CurrencyManager::Instance().ReStart();
    game.Frames(2);

    Open();
    EXPECT_TRUE(SoundExtension::IsMuted("Music"));
    EXPECT_FALSE(IsOn("m_MusicMuteToggle"));
    EXPECT_FALSE(game.Find("m_MusicVolumeSlider"));
    EXPECT_FLOAT_EQ(SoundExtension::GetVolume("Sound"), 0.25f);
    EXPECT_FLOAT_EQ(game.Find("m_SoundVolumeSlider")->Get<engine::Slider>()->Value(), 0.25f);
    // Muting one group leaves the others alone.
    EXPECT_FALSE(SoundExtension::IsMuted("UISound"));
}

TEST_F(Settings, ChangeTheLanguageInTwoTaps)
{
    EXPECT_FALSE(game.Find("m_LanguageTipsCanvasGroup"));
    game.Tap("SettingForm/Languages/m_GermanToggle");
    EXPECT_TRUE(game.Find("m_LanguageTipsCanvasGroup"));
    game.Tap("SettingForm/ApplyButton");
    game.Frames(2);
    Open();
    game.Expect("SettingForm/Frame/Ribbon/Title", "Einstellungen");
    EXPECT_TRUE(IsOn("m_GermanToggle"));

    game.Tap("SettingForm/ApplyButton"); // nothing was chosen
    game.Gone("SettingForm", 1);
    EXPECT_TRUE(game.Find("StartBtn"));
}

// The dictionary of Hindi bears another name, and the settings have no toggle for it.
TEST_F(Settings, LeadToTheCreditsWhichHaveATuneOfTheirOwn)
{
    const std::optional<int> before = SoundExtension::Music();
    EXPECT_TRUE(before);
    // Long enough that a tune begun from its start would fail the check below, which asks for more
    // than 5 seconds.
    game.Wait(5);
    game.Tap("SettingForm/About");
    game.Until("AboutForm/CloseButton", 2);
    EXPECT_NE(SoundExtension::Music(), before);
    game.Tap("AboutForm/CloseButton");
    game.Gone("AboutForm", 2);
    EXPECT_EQ(SoundExtension::Music(), before);
    game.Wait(0.2); // until it is read
    // Stays 0, and so fails the check, when no tune of that group plays.
    double place = 0;
    for (const engine::Sounds::Playing& playing : engine::Sounds::NowPlaying())
        if (playing.group == "Music")
            place = engine::Sounds::Place(playing.id);
    EXPECT_GT(place, 5) << "it does not go on where it gave way";
    Close();
}

TEST_F(Settings, LeaveALanguageThatTheyDoNotOffer)
{
    game.Tap("MoreButton");
    game.Until("LanguageForm/ApplyButton", 1);
    game.Wait(0.3);
    Choose("LanguageForm", "m_HindiToggle");
    game.Frames(2);
    // The choice behind the Hindi toggle is stored under this name.
    EXPECT_EQ(Stored(), "Hebrew");

    Open();
    EXPECT_FALSE(IsOn("m_EnglishToggle"));
    game.Tap("m_FrenchToggle"); // and thinks better of it
    Close();
    Open();
    EXPECT_FALSE(IsOn("m_FrenchToggle"));
    // Nothing is chosen in this form, and applying that must not replace the stored language.
    game.Tap("SettingForm/ApplyButton");
    game.Gone("SettingForm", 1);
    EXPECT_EQ(Stored(), "Hebrew");

    Open();
    game.Tap("MoreButton");
    game.Until("LanguageForm/ApplyButton", 1);
    EXPECT_TRUE(IsOn("m_HindiToggle"));
}

TEST_F(Settings, StartOverOnlyWhenThePlayerSaysSo)
{
    CurrencyManager& store = CurrencyManager::Instance();
    store.AddCoins(500, true);
    // Marked but not applied. Cancelling the first question keeps the 10 + 500 coins; the
    // confirmed reset takes them back to 10 and stores the marked language.
    game.Tap("m_ItalianToggle");
    game.Tap("Reset");
    game.Until("DestroyCancel/CancelButton", 1);
    game.Tap("DestroyCancel/CancelButton");
    game.Gone("DialogForm", 1);
    EXPECT_EQ(store.GetCoins(), 510);

    game.Tap("Reset");
    game.Until("DestroyCancel/ConfirmButton", 1);
    game.Tap("DestroyCancel/ConfirmButton");
    game.Frames(2);
    EXPECT_EQ(store.GetCoins(), 10);
    EXPECT_EQ(Stored(), "Italian"); // what was chosen last
}

TEST(SettingEntries, AreThereWhenTheyLeadSomewhere)
{
    {
        // Has to end before OwnBuild is made, which sets the environment that the next driver
        // starts with.
        Driver game({.open = TopBar});
        game.Until("settingObj", 30);
        game.Tap("settingObj");
        game.Until("Reset", 1);
        for (const char* entry : {"RateUs", "WriteUs", "Privacy", "Terms"})
            EXPECT_FALSE(game.Find(entry)) << entry;
    }
    const OwnBuild build(R"({"PrivacyUrl": "https://ours/privacy", "SupportEmail": "help@ours"})");
    Driver game({.open = TopBar});
    game.Until("settingObj", 30);
    game.Tap("settingObj");
    game.Until("Privacy", 1);
    game.Tap("Privacy");
    EXPECT_EQ(build.TakeOpened(), "https://ours/privacy");
    game.Tap("WriteUs");
    // The body begins with From: Guest&1&1&0.1.0, that is the player, chapter, building and
    // version. Its ampersands are written %26, since a bare one would start another field of the
    // link.
    EXPECT_EQ(
        build.TakeOpened(),
        "mailto:help@ours?subject=Subject&body=From%3A%20Guest%261%261%260.1.0%0D%0ABugs%3A%20%0D%0ASuggestion%3A%20"
        "%0D%0A");
}

TEST(SupportMail, KeepsAPlayersIdInItsPlace)
{
    // The id holds signs that mean something in a link: Ö becomes its two UTF-8 bytes %C3%96, &
    // becomes %26, = becomes %3D and ? becomes %3F. So cc stays part of the id and does not become
    // a field of the mail.
    const SupportMail mail{.address = "us@ours", .playerId = "Ö&cc=x?", .chapter = 2, .building = 6, .version = "1.2"};
    EXPECT_EQ(mail.Link(), "mailto:us@ours?subject=Subject&body=From%3A%20%C3%96%26cc%3Dx%3F%262%266%261.2%0D%0A"
                           "Bugs%3A%20%0D%0ASuggestion%3A%20%0D%0A");
}

} // namespace
} // namespace Corvane
