/*
 * Checks how dictionaries in XML become the texts of one language, and how the helpers clean, fill
 * or replace such texts. The fixture builds a localization component and its XML helper for each
 * test, chooses French and collects the warnings. A test hands XML to ParseData and then asks for
 * texts by key, or calls LocalStringUtils directly. GameEntry::Localization points to the
 * component, so that code without access to the fixture finds the same texts.
 */
#include "core/GameEntry.h"
#include "core/LocalStringUtils.h"
#include "core/XmlLocalizationHelper.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

using framework::Language;
using framework::LocalizationComponent;

class LocalizationTest : public testing::Test
{
protected:
    void SetUp() override
    {
        engine::SceneObject& object = engine::SceneObject::Create("services");
        m_Texts = &object.Add<LocalizationComponent>();
        object.Add<XmlLocalizationHelper>();
        m_Texts->SetLanguage(Language::French);
        GameEntry::Localization = m_Texts;
        engine::Log::SetListener([this](engine::Log::Level level, std::string_view line) {
            if (level == engine::Log::Level::Warning)
                m_Warnings.emplace_back(line);
        });
    }
    void TearDown() override
    {
        // The listener has captured this fixture, so it is taken away before the fixture ends.
        engine::Log::SetListener(nullptr);
        engine::World::Clear();
    }

    LocalizationComponent* m_Texts = nullptr;
    std::vector<std::string> m_Warnings;
};

TEST_F(LocalizationTest, ReadsTheStringsOfItsLanguage)
{
    // Both French dictionaries count, and the Note between the strings does no harm. The English
    // "Go" is passed over, and "Lost" stands outside any dictionary, so it stays unknown. The
    // entities turn into "<" and a line break.
    EXPECT_TRUE(m_Texts->ParseData(R"(<?xml version="1.0"?><Dictionaries>
        <Dictionary Language="English"><String Key="Go" Value="Go"/></Dictionary>
        <String Key="Lost" Value="Perdu"/>
        <Dictionary Language="French"><Note/><String Key="Go" Value="Allez &lt; {0}&#10;{1}"/></Dictionary>
        <Dictionary Language="French"><String Key="Halt" Value=""/></Dictionary></Dictionaries>)"));
    EXPECT_EQ(m_Texts->GetString("Go", 3, "vite"), "Allez < 3\nvite");
    // A placeholder without an argument stays as it is written.
    EXPECT_EQ(m_Texts->GetString("Go", 3), "Allez < 3\n{1}");
    // An empty value is a text of its own, unlike a missing key, which gives "<NoKey>" and the
    // key.
    EXPECT_EQ(m_Texts->GetString("Halt"), "");
    EXPECT_EQ(m_Texts->GetString("Lost"), "<NoKey>Lost");
    EXPECT_TRUE(m_Warnings.empty());
}

TEST_F(LocalizationTest, StopsAtWhatItCanNotAdd)
{
    // Reading ends at the second "A". The first value stays, "B" behind it is never added, and
    // what was read before the stop is kept.
    EXPECT_FALSE(m_Texts->ParseData(R"(<Dictionaries><Dictionary Language="French"><String Key="A" Value="1"/>
        <String Key="A" Value="2"/><String Key="B" Value="3"/></Dictionary></Dictionaries>)"));
    EXPECT_EQ(m_Texts->GetString("A"), "1");
    EXPECT_FALSE(m_Texts->HasRawString("B"));
    EXPECT_EQ(m_Warnings,
              std::vector<std::string>{"Can not add raw string with key 'A' which may be invalid or duplicate."});

    // Some of these are well-formed XML but lack something: the right root, a Language, a Key that
    // is not empty, or a Value. They fail with the same kind of warning as broken XML, not with
    // the one for duplicates.
    for (const char* broken :
         {"no xml", "", "<Dictionaries>", "<Other/>", "<Dictionaries><Dictionary/></Dictionaries>",
          R"(<Dictionaries><Dictionary Language="French"><String Key="" Value=""/></Dictionary></Dictionaries>)",
          R"(<Dictionaries><Dictionary Language="French"><String Key="C"/></Dictionary></Dictionaries>)"})
    {
        m_Warnings.clear();
        EXPECT_FALSE(m_Texts->ParseData(broken)) << broken;
        ASSERT_EQ(m_Warnings.size(), 1u) << broken;
        EXPECT_TRUE(m_Warnings[0].starts_with("Can not parse dictionary data with exception '")) << m_Warnings[0];
    }
}

TEST_F(LocalizationTest, FiguresStayAsTheyAre)
{
    // The longer cases can be read as pieces side by side: "3/12.5" as "3/1" and "2.5", "x12/3" as
    // "x1" and "2/3". "3/1.5" and "x1/2" below leave ".5" or "/2" over, so they are replaced.
    for (const char* figures : {"", "x2", "12.5", "3/10", "> 100", "x1.5 > x2\n", "100 200", "x12/3", "3/12.5"})
        EXPECT_EQ(LocalStringUtils::UpdateTextWithReplacement(figures, "other"), figures) << figures;
    for (const char* text : {"Shop", "x", "12.", "/10", "1.5.", "x1/2", "3/1.5", "-5", "5%", "x 2", "１２"})
        EXPECT_EQ(LocalStringUtils::UpdateTextWithReplacement(text, "other"), "other") << text;
    // The last letter decides after 100'000 digits. A matcher that goes one call deeper for each
    // digit could run out of stack here.
    const std::string many(100'000, '1');
    EXPECT_EQ(LocalStringUtils::UpdateTextWithReplacement(many + "!", "other"), "other");
}

TEST_F(LocalizationTest, HelpersAroundTexts)
{
    using Utils = LocalStringUtils;
    // The wide space U+3000 is trimmed too. A "<" without its ">" and an empty "<>" are no tags,
    // and a tag taken out of the middle leaves the spaces on both sides.
    const std::pair<const char*, const char*> plain[] = {
        {"", ""},
        {" \t ", ""},
        {"\u3000 <b>Go</b> on\n", "Go on"},
        {"< 1h", "< 1h"},
        {"<>a<b>", "<>a"},
        {"<NoKey>Go", "Go"},
        {"a <b c> d", "a  d"},
    };
    for (const auto& [text, trimmed] : plain)
        EXPECT_EQ(Utils::TrimSpacesAndHtmlTags(text), trimmed) << text;

    // Brackets go before numbers: where a closed pair exists, the 5 in "{0} of {1}, 5" stays.
    // Without one, numbers are replaced, and 2.5 counts as one number.
    const std::pair<const char*, const char*> filled[] = {
        {"{0} of {1}, 5", "7 of 7, 5"},
        {"Get 100 for 2.5!", "Get 7 for 7!"},
        {"Go", "Go"},
        {"{a {b}", "{a 7"},
        {"{ 12", "{ 7"},
        {"1.x", "7.x"},
    };
    for (const auto& [text, result] : filled)
        EXPECT_EQ(Utils::ReplaceContent4BracketedOrNum(text, "7"), result) << text;

    // Here digits on either side of a point are replaced separately, so 1.25 gives 7.7.
    EXPECT_EQ(Utils::ReplaceNumberWithAnother("1.25 and 30", 7), "7.7 and 7");
    EXPECT_EQ(Utils::RemoveNoKeyPrefix(m_Texts->GetString("Go")), "Go");
    EXPECT_EQ(Utils::RemoveNoKeyPrefix("Go"), "Go");

    EXPECT_EQ(Utils::FormatSkillLevelLine(7), "Level 7");
    // "Level {1}" is both the key and the text used while no translation exists, so the call above
    // has to come first. The translation also loses its tags and the space at its end.
    m_Texts->AddRawString("Level {1}", "<b>Niveau {1}</b> ");
    EXPECT_EQ(Utils::FormatSkillLevelLine(7), "Niveau 7");
}

} // namespace
} // namespace Corvane
