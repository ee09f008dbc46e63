/*
 * Pins down how a Text gets what it shows. A key goes through the translator in Localize or
 * SetKey, and Fill then puts a value into the result. The fixture installs a translator that knows
 * a single key, and Make builds each Text from JSON fields on an object of its own.
 */
#include "engine/ui/Text.h"

#include "engine/scene/Fields.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

namespace engine
{
namespace
{

class TextTest : public testing::Test
{
protected:
    void SetUp() override
    {
        // An unknown key comes back marked, so content translated by mistake shows up: "x1" would
        // turn into "<NoKey>x1".
        Text::SetTranslator([](const std::string& key) { return key == "Attack" ? "Angriff {0}" : "<NoKey>" + key; });
    }
    void TearDown() override
    {
        // The translator is static and would outlive the fixture.
        Text::SetTranslator(nullptr);
        World::Clear();
    }

    static Text& Make(const Json& fields)
    {
        SceneObject& object = SceneObject::Create("text");
        Text& text = object.Add<Text>();
        Fields::Fill(text, fields, object, "test");
        return text;
    }
};

TEST_F(TextTest, TranslatesItsKeyAndFillsTheTranslation)
{
    Text& text = Make({{"key", "Attack"}});
    EXPECT_EQ(text.Content(), "Attack");
    text.Localize();
    EXPECT_EQ(text.Content(), "Angriff {0}");
    text.Fill("12");
    text.Localize();
    EXPECT_EQ(text.Content(), "Angriff 12") << "translating twice does no harm";
    text.Fill("13");
    EXPECT_EQ(text.Content(), "Angriff 13") << "and a filled text can be filled again";
}

TEST_F(TextTest, TakesNoContentForAKey)
{
    Text& figure = Make({{"content", "x1"}, {"localize", false}});
    figure.Localize();
    EXPECT_EQ(figure.Content(), "x1");
    figure.Fill("30");
    EXPECT_EQ(figure.Content(), "x30");

    Text& written = Make({{"key", "Title"}});
    // "Attack" has a translation, so this content would change if Localize took it for a key.
    written.SetContent("Attack");
    written.Localize();
    EXPECT_EQ(written.Content(), "Attack");
    written.SetKey("Attack");
    EXPECT_EQ(written.Content(), "Angriff {0}");
}

} // namespace
} // namespace engine
