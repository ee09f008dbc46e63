// How the game finds its language, and what the player reads when it can not start.

#include "core/GameEntry.h"
#include "core/SoundExtension.h"
#include "core/start/GameExtension.h"
#include "driver/Content.h"
#include "driver/Driver.h"
#include "engine/platform/Assets.h"
#include "framework/Framework.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <set>
#include <sstream>
#include <unistd.h>

namespace Corvane
{
namespace
{

namespace fs = std::filesystem;
using engine::Assets;

TEST(Start, SpeaksTheChosenLanguageOrElseThatOfTheDevice)
{
    struct Case
    {
        const char *device, *stored, *language, *variant, *storedAfter;
    };
    // A stored name wins if it is known. "Klingon" is not, so the device decides and German is
    // spoken, while the stored name stays as it was. Only the two rows that fall back to English,
    // pt_BR and C, write the setting; a language taken from the device leaves it empty.
    const Case cases[] = {
        {"de_DE.UTF-8", "", "German", "de-de", ""},
        {"de_DE.UTF-8", "Korean", "Korean", "ko-kr", "Korean"},
        {"de_DE.UTF-8", "Klingon", "German", "de-de", "Klingon"},
        {"zh_TW.UTF-8", "", "ChineseTraditional", "zh-tw", ""},
        {"hi_IN.UTF-8", "", "Hebrew", "he-he", ""},
        {"pt_BR.UTF-8", "", "English", "en-us", "English"},
        {"C", "", "English", "en-us", "English"},
    };
    Driver driver;
    driver.Frames(3);
    for (const auto& [device, stored, language, variant, storedAfter] : cases) {
        // Device and setting have to be in place before the restart, since the language is chosen
        // during the start.
        setenv("LANG", device, 1);
        GameEntry::Setting->SetString("Setting.Language", stored);
        framework::Framework::Restart();
        driver.Frames(3);
        EXPECT_EQ(GameEntry::Localization->NameOf(GameEntry::Localization->GetLanguage()), language) << device;
        EXPECT_EQ(GameEntry::Resource->CurrentVariant(), variant) << device;
        EXPECT_EQ(GameEntry::Setting->GetString("Setting.Language"), storedAfter) << device;
    }
}

TEST(Start, GivesANewPlayerWhatHeLacksAndKeepsTheRest)
{
    Driver driver;
    driver.Frames(3);
    // This refers to a component of the running framework, so it is used only before the restart
    // below.
    framework::SettingComponent& saved = *GameEntry::Setting;
    EXPECT_EQ(saved.GetString("Setting.Coins"), "10");
    EXPECT_EQ(saved.GetInt("BossRush.Video"), 2);
    EXPECT_TRUE(saved.HasSetting("Setting.UISoundVolume"));
    EXPECT_EQ(saved.GetFloat("Setting.MusicVolume"), 0.75f);

    saved.SetString("Setting.Coins", "250");
    saved.RemoveSetting("Setting.Diamonds");
    // Only absent settings are filled in: the 250 coins stay, while the removed diamonds come back
    // as 1000.
    GameExtension::GameSettingInit(saved);
    EXPECT_EQ(saved.GetString("Setting.Coins"), "250");
    EXPECT_EQ(saved.GetString("Setting.Diamonds"), "1000");

    // The calls below name groups that do not exist, and the messages about them must not fail the
    // test. An unknown group counts as muted and has volume 0, even after 1 was set.
    driver.Allow("Sound group");
    SoundExtension::Mute("Music", true);
    SoundExtension::SetVolume("Noise", 1);
    EXPECT_TRUE(SoundExtension::IsMuted("Music"));
    EXPECT_TRUE(SoundExtension::IsMuted(""));
    EXPECT_EQ(SoundExtension::GetVolume("Noise"), 0);
    // The mute has to outlast the restart, and only for the group it was set on.
    framework::Framework::Restart();
    driver.Frames(3);
    EXPECT_TRUE(SoundExtension::IsMuted("Music"));
    EXPECT_FALSE(SoundExtension::IsMuted("Sound"));
}

// A copy of the content, made of links, in which one asset has another text, or is missing.
class BrokenContent
{
public:
    // Walks down the path of the asset. On each level it makes a real folder and links all entries
    // but the next part of the path. For Assets/GameMain/Scenes/Main.json, Assets, GameMain and
    // Scenes become real folders, and their other contents are links. A null text leaves the asset
    // out, any other is written in its place. The links are taken from the current root of Assets,
    // which must be the whole content at that time.
    BrokenContent(const std::string& asset, const char* text)
        : m_Root(fs::temp_directory_path() / ("broken-content-" + std::to_string(getpid())))
    {
        // The process number keeps test processes that run side by side apart. A leftover folder
        // has to go, because a link can not be created over an existing entry.
        fs::remove_all(m_Root);
        fs::path folder;
        for (const fs::path& part : fs::path(asset)) {
            fs::create_directories(m_Root / folder);
            for (const auto& entry : fs::directory_iterator(Assets::Path(folder.string())))
                if (entry.path().filename() != part)
                    fs::create_symlink(fs::absolute(entry.path()), m_Root / folder / entry.path().filename());
            folder /= part;
        }
        if (text)
            std::ofstream(m_Root / asset) << text;
    }
    // This removes the links themselves and not what they point to, so the real content stays.
    ~BrokenContent() { fs::remove_all(m_Root); }

    std::string Root() const { return m_Root; }

private:
    fs::path m_Root;
};

TEST(Start, SaysWhatIsMissing)
{
    // Null stands for a missing file, a text for one that is there but can not be read as what it
    // should be. Either way the player's message must name the path.
    const std::pair<std::string, const char*> cases[] = {
        {"Assets/GameMain/Configs/DefaultConfig.txt", nullptr},
        {"Assets/GameMain/DataTables/Enemy.bytes", nullptr},
        {"Assets/GameMain/DataTables/Enemy.bytes", "no table"},
        {"Assets/GameMain/Localization/English/Dictionaries/Default.xml", "<Dictionaries>"},
        {"Assets/GameMain/Scenes/Main.json", nullptr},
        {"Assets/GameMain/Scenes/Main.json", "{"},
    };
    Driver driver;
    for (const char* expected : {"Can not load", "Can not parse", "Load scene"})
        driver.Allow(expected);
    driver.Frames(1);
    const std::string content = Assets::Path("");
    for (const auto& [asset, text] : cases) {
        const BrokenContent broken(asset, text);
        Assets::SetRoot(broken.Root());
        framework::Framework::Restart();
        driver.Wait(1);
        EXPECT_NE(driver.TextOf("StartTrouble/Message").find(asset), std::string::npos) << asset;
        // Put back within the round: the copy is deleted when the round ends, and the next one
        // takes its links from this root.
        Assets::SetRoot(content);
    }
}

TEST(Start, NamesAnIndexOfPicturesThatIsMissing)
{
    const std::string asset = "Assets/GameMain/Pictures/ui.json";
    // No driver has run in this test yet, so the root is set by hand before the copy is linked
    // from it.
    Assets::SetRoot(ContentFolder());
    const BrokenContent broken(asset, nullptr);
    // The variable must be set before the driver is built. It is taken back right after, so that
    // later drivers get the usual content.
    setenv("CONTENT", broken.Root().c_str(), 1);
    Driver driver;
    unsetenv("CONTENT");
    try {
        // The log check throws on a message that was not allowed. Here that is the wanted outcome,
        // so nothing is allowed beforehand.
        driver.CheckLog();
        FAIL() << "nobody is told";
    } catch (const std::exception& complaint) {
        EXPECT_NE(std::string(complaint.what()).find("Can not load '" + asset + "'"), std::string::npos)
            << complaint.what();
    }
}

TEST(Start, KeepsADamagedStateAsideAndTellsThePlayer)
{
    const fs::path folder = fs::temp_directory_path() / "damaged-state";
    // A failed assertion below leaves the test before its last line, so an earlier run may have
    // left the folder behind.
    fs::remove_all(folder);
    fs::create_directories(folder);
    std::set<std::string> earlier; // of the same second
    // An empty file counts as damaged too and has to be kept like the torn one.
    for (const std::string damaged : {"a player's progress, torn by a broken disk", ""}) {
        // The temporary stream closes at the end of the statement, so the bytes are on file before
        // the driver opens the state.
        std::ofstream(folder / "state.db") << damaged;

        Driver driver({.data = folder});
        driver.Allow("is damaged");
        driver.Until("ConfirmButton", 5);
        std::string kept;
        for (const auto& entry : fs::directory_iterator(folder))
            if (const std::string name = entry.path().filename();
                name.starts_with("state.db.damaged") && earlier.insert(name).second)
                kept = name;
        // The second round finds the kept file of the first as well; only a name not yet in the
        // set counts. Both rounds may fall into one second and still need different names.
        ASSERT_FALSE(kept.empty());
        EXPECT_NE(driver.TextOf("m_MessageText").find(kept), std::string::npos);
        std::stringstream bytes;
        bytes << std::ifstream(folder / kept).rdbuf();
        // The kept file must hold the old bytes unchanged. For the empty one nothing is copied and
        // both sides are empty.
        EXPECT_EQ(bytes.str(), damaged);
        driver.Wait(1);
        driver.Tap("ConfirmButton");
        driver.Until("StartBtn", 5);
    }
    fs::remove_all(folder);
}

} // namespace
} // namespace Corvane
