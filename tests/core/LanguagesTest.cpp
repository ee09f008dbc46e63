// The game speaks 18 languages in eight scripts and two directions. Every text on every screen must find its letters
// and its place in all of them.

#include "core/GameEntry.h"
#include "core/XmlLocalizationHelper.h"
#include "core/screens/UGuiForm.h"
#include "core/screens/UIExtension.h"
#include "driver/Driver.h"
#include "driver/Given.h"
#include "engine/platform/Assets.h"
#include "engine/scene/Template.h"
#include "engine/text/ShapedText.h"
#include "engine/ui/Text.h"
#include "guides/MenuEntry.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <map>

namespace Corvane
{
namespace
{

using engine::Assets;
using engine::SceneObject;
using engine::Text;

// Every screen and the main scene, as their templates describe them. They sleep: nothing below an inactive object
// starts.
std::vector<SceneObject*> MakeScreens()
{
    // The main scene lies in another folder than the forms and is therefore named by hand.
    std::vector<std::string> assets = {"Assets/GameMain/Scenes/Main.json"};
    const std::string folder = "Assets/GameMain/UI/UIForms/";
    for (const auto& file : std::filesystem::directory_iterator(Assets::Path(folder)))
        assets.push_back(folder + file.path().filename().string());
    std::vector<SceneObject*> screens;
    for (const std::string& asset : assets)
        screens.push_back(
            &engine::Instantiate(engine::ParseTemplate(Assets::Read(asset), asset), &GameEntry::UI->Root(), false));
    return screens;
}

// The smallest letters that everybody reads on a phone, in pixels of a screen that is 1080 wide.
constexpr float Readable = 26;

float ScaleOf(const SceneObject& object)
{
    // Scales multiply on the way up: 0.5 in a parent of 1.2 shows letters at 0.6 of their size.
    // The UI root itself is left out. A mirrored object has a negative scale, so only the amount
    // counts.
    float scale = 1;
    for (const SceneObject* at = &object; at && at != &GameEntry::UI->Root(); at = at->Parent())
        if (const float own = std::abs(at->LocalScale().x); own > 0) // those that pop up begin at nothing
            scale *= own;
    return scale;
}

// A text that fits grows smaller until its place holds it.
float ShownSize(Text& text)
{
    // A copy, since the trials below change the text's own style, and it has to be put back at the
    // end.
    const engine::TextStyle style = text.Style();
    const auto sizeAt = [&](float letters, bool fit) {
        engine::TextStyle tried = style;
        tried.size = letters;
        tried.fit = fit;
        text.SetStyle(tried);
        return text.TextSize();
    };
    float letters = style.size;
    // As long as the two measures differ, the text had to shrink at that size. With 40 asked for
    // and room for 31 they differ from 40 down to 32 and agree at 31; in a parent scaled to 0.8
    // the result is 24.8. A text that does not fit itself keeps the size of its style. The bound
    // of 1 ends the loop where nothing fits.
    while (style.fit && letters > 1 && sizeAt(letters, true) != sizeAt(letters, false))
        --letters;
    text.SetStyle(style);
    return letters * ScaleOf(text.Object());
}

// Returns the first trouble found, or an empty string for none. The key and the letters come
// first, because the measures of a text that lacks them would say nothing about the translation.
std::string TroubleWith(Text& text)
{
    if (text.Content().starts_with("<NoKey>"))
        return "is in no dictionary";
    engine::ShapedText shaped;
    shaped.Shape(text.Content());
    // Glyph 0 is what a font gives for a letter it does not have.
    for (const auto& glyph : shaped.glyphs)
        if (glyph.id == 0)
            return "has a letter that no font knows";
    // A line is higher than its letters, and the blank above and below them may lie outside.
    const engine::Vec2 size = text.TextSize() * engine::Vec2(1, 0.9f), room = text.Object().Rect()->Size();
    // With the factor 0.9, a text 100 high needs a room of only 90. The width gets no such
    // allowance.
    if (size.x > room.x || size.y > room.y)
        return fmt::format("takes {:.0f} x {:.0f} of {:.0f} x {:.0f}", size.x, size.y, room.x, room.y);
    // A text of 40 may shrink to 26. One designed at 20 need not reach 26 but may not go below its
    // 20, as it would with 18 in a parent scaled to 0.9.
    if (const float letters = ShownSize(text); letters < std::min(Readable, text.Style().size))
        return fmt::format("shrinks to {:.0f} pixels", letters);
    return {};
}

// What code writes into a text of its own: the beginning of the keys, and who shows them.
constexpr std::pair<const char*, std::string_view> Written[] = {
    {"Soldier.", "/_player1Text"},
    {"CivName", "/_civCurText"},
    {"Loading...", "/siginText"},
    {"Network.Title", "/seasonNextTime"},
    {"Clock.Title", "/seasonNextTime"},
    {"Battle_Buff_Name_", "/Buffgreen/title"},
    {"Battle_Buff_Info_", "/Buffgreen/Text (Instructions)"},
    {"equip1", "/Facts/title"},
    {"equip2", "/Facts/title"},
    {"equip3", "/Facts/title"},
    {"equip4", "/Facts/title"},
    {"equip5", "/Facts/title"},
    {"ItemName.", "/m_NameText"},
    {"SeasonQuest.", "/questText"},
    {"Task.", "/taskProccess"},
    {"Guide.", "/m_DescText"},
    {"Skill.", "/SkillUpgradeForm/description"},
    {"HeroSkill", "/skill1Desc"},
    {"HeroName", "/heroName"},
    {"CivInfo", "/_cInfoText"},
    {"Main.", "/Advice/Text"},
    {"Result.Advice.", "/Advice/Words"},
    {"Card.", "/CardUpgradeForm/description"},
    {"activityTheme", "/themeText"},
};

// Looks for the beginning right after the opening quote and takes the key up to the closing one,
// so `CivName` finds `CivName302`. Being only a beginning, `equip1` would find an `equip10` as
// well. Stepping past the mark each time keeps the loop from meeting the same key again.
std::vector<std::string> KeysWith(const std::string& beginning, const std::string& dictionary)
{
    std::vector<std::string> keys;
    const std::string mark = "Key=\"";
    for (size_t at = 0; (at = dictionary.find(mark + beginning, at)) != dictionary.npos;) {
        at += mark.size();
        keys.push_back(dictionary.substr(at, dictionary.find('"', at) - at));
    }
    return keys;
}

TEST(Languages, EveryTextOfEveryScreenFindsItsLettersAndItsPlace)
{
    Driver driver;
    driver.Frames(1);
    // Made once for all languages; Localize() writes their texts anew for each.
    const std::vector<SceneObject*> screens = MakeScreens();
    int languages = 0;
    for (const auto& folder : std::filesystem::directory_iterator(Assets::Path("Assets/GameMain/Localization"))) {
        const std::string name = folder.path().filename();
        // Each language gets new services, destroyed at the end of its round, so no key of the
        // language before is left in the dictionary.
        SceneObject& services = SceneObject::Create(name);
        auto& texts = services.Add<framework::LocalizationComponent>();
        services.Add<XmlLocalizationHelper>();
        texts.SetLanguage(framework::LocalizationComponent::LanguageOf(name));
        const std::string dictionary =
            Assets::Read("Assets/GameMain/Localization/" + name + "/Dictionaries/Default.xml");
        // Without its dictionary every text of the language would be reported, so the test stops
        // here instead.
        ASSERT_TRUE(texts.ParseData(dictionary));

        const auto check = [&name](Text& text) {
            const std::string trouble = TroubleWith(text);
            EXPECT_EQ(trouble, "") << name << ": " << text.Object().Path() << " \"" << text.Content() << "\"";
        };
        std::map<std::string, const MenuEntry*> named; // of the main screen: two of one name would be one thing
        for (const SceneObject* screen : screens) {
            screen->ForEachBelow<MenuEntry>([&](const MenuEntry& entry) {
                entry.Object().ForEachBelow<Text>([&](Text& text) {
                    text.Localize();
                    if (text.IsLocalized()) {
                        // emplace() keeps what is there already, so this yields the first entry
                        // that bore the text. The same entry may show it twice, another may not.
                        // Two names can fall together in a single language, which is why the map
                        // is new for each.
                        EXPECT_EQ(named.emplace(text.Content(), &entry).first->second, &entry)
                            << name << ": " << entry.Object().Path() << " \"" << text.Content() << "\"";
                    }
                });
            });
            screen->ForEachBelow<Text>([&](Text& text) {
                text.Localize();
                // A text that is not localized is passed over here, but may still be one that code
                // writes into, which is tried below.
                if (text.IsLocalized())
                    check(text);
                // The template's own key is put aside, because the trials below replace it. If it
                // were not restored, the next language would check the last key tried instead.
                const std::string path = text.Object().Path(), own = text.Key();
                // Every key that code might show in this place is tried in turn: a text whose path
                // ends with /heroName gets each HeroName key of the dictionary, and so the longest
                // is among them.
                for (const auto& [beginning, place] : Written)
                    if (path.ends_with(place))
                        for (const std::string& key : KeysWith(beginning, dictionary)) {
                            text.SetKey(key);
                            check(text);
                            text.SetKey(own);
                        }
            });
        }
        services.Destroy();
        ++languages;
    }
    // The loop takes whatever folders it finds, so only this count notices a language that is not
    // there.
    EXPECT_EQ(languages, 18);
}

// What code writes: amounts, times, names with numbers. Those of late ages are long, and these languages have the
// longest words.
class LateGame : public testing::TestWithParam<const char*>
{
};

TEST_P(LateGame, HasRoomForWhatItSays)
{
    Driver::Options options;
    options.language = GetParam();
    options.server = options.utc; // what lasts until a day says how long
    for (int feature = 1; feature < 60; ++feature)
        options.open.push_back(feature);
    // The game gets its options when it is made, so they must all be set before this line.
    Driver game(options);
    const Given given(game);
    // Amounts of up to five digits and high levels take more room on the screens than those of a
    // new game.
    given.Stage(9, 4);
    given.Camp(9, 4);
    given.Card(101, 900);
    given.Bottles(12345);
    given.RedBottles(23456);
    given.Trophies(1234);
    for (int skill = 1; skill <= 18; ++skill)
        given.Skill(skill, 300);
    for (int slot = 1; slot <= 3; ++slot)
        given.Hero(slot, 2 + slot, slot);
    game.Wait(3);

    const auto check = [](const SceneObject& screen) {
        screen.ForEachBelow<Text>([](Text& text) {
            // These screens are awake, and an inactive text is not on show, so it counts as free
            // of trouble. The test above looks at sleeping screens and therefore checks the texts
            // regardless.
            const std::string trouble = text.Object().IsActive() ? TroubleWith(text) : "";
            EXPECT_EQ(trouble, "") << text.Object().Path() << " \"" << text.Content() << "\"";
        });
    };
    check(*game.Find("MainScreen"));
    using enum UIFormId;
    // The value beside a form is handed to it when it opens: CardUpgradeForm gets 101, the card
    // given above, and {} hands over nothing.
    const std::pair<UIFormId, framework::UserData> screens[] = {{CardUpgradeForm, 101},
                                                                {CivilizationForm, {}},
                                                                {TotalAttributeForm, {}},
                                                                {DailyBouns, {}},
                                                                {WheelSpinForm, {}},
                                                                {ZombieRushForm, {}},
                                                                {BossRushForm, {}},
                                                                {PlayerCompareForm, 1},
                                                                {RuneUpgradeForm, 1},
                                                                {FoudForm, {}},
                                                                {SeasonForm, {}},
                                                                {HeroListForm, {}},
                                                                {HeroEquipmentForm, 1},
                                                                {KingAttributeForm, {}},
                                                                {ChristmasForm, {}},
                                                                {RankingsGoldCupRewards, std::string("goldCupForm")},
                                                                {RankingsKingRewards, std::string("kingForm")},
                                                                {IdleForm, {}},
                                                                {QuestSystemForm, {}},
                                                                {PayMoreForm, {}},
                                                                {SettingForm, {}},
                                                                {LevelCompleteForm, true}};
    for (const auto& [id, data] : screens) {
        UIExtension::OpenUIForm(id, data);
        // The form gets half a second to open and fill its texts before it is looked up and
        // measured.
        game.Wait(0.5);
        UGuiForm* form = UIExtension::GetUIForm(id);
        // The next line needs the form, so a missing one ends the test. A scoped enum does not
        // print by itself, hence the number.
        ASSERT_TRUE(form) << static_cast<int>(id);
        check(form->Object());
        // Closed before the next one opens, so that the forms of this list do not pile up.
        form->Close(true);
    }
}
// Each of the four becomes a test with a game of its own, and GetParam() hands it the language.
INSTANTIATE_TEST_SUITE_P(In, LateGame, testing::Values("ru_RU.UTF-8", "th_TH.UTF-8", "id_ID.UTF-8", "vi_VN.UTF-8"));

} // namespace
} // namespace Corvane
