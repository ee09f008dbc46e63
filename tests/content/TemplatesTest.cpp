/*
 * Compiles small YAML templates in a test project and compares the JSON that comes out, or the
 * complaint. SetUp() lays down one picture and a few texts that the tests lean on; each test adds
 * its templates, runs the templates step alone through Compile() and reads the result back with
 * ReadJson(). An empty string from Compile() means that nothing was complained of. A mistake comes
 * back as file, line and words, and leaves m_Succeeded false.
 */
#include "Project.h"

namespace content
{
namespace
{

using Json = nlohmann::json;

class TemplatesTest : public Project
{
protected:
    void SetUp() override
    {
        Project::SetUp();
        // The viewBox is 60 by 40 and the drawing in it only 9 by 9, so a size taken from the
        // wrong one would show: PlacesBecomeAnchorsAndSizes expects [60, 40].
        Write("art/ui/frame.svg",
              R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 60 40"><rect width="9" height="9"/></svg>)");
        // Exit.Title and Exit.Stay have English but no French, which is enough for a template to
        // name them. Open has only French, so a template that names it is refused although the key
        // exists.
        Write("texts/Default.txt", "Key\tEnglish\tFrench\nExit.Title\tLeave?\t\nExit.Stay\tStay\t\nOpen\t\tOuvrir\n");
    }

    std::string Compile()
    {
        // The three folders go through one step together, since a template in screens/ may use one
        // from parts/, as ExitForm does with Panel.
        return Project::Compile({{"templates", {"screens/**", "entities/**", "parts/**"}, CompileTemplates}});
    }
};

// A param is a new key for a value deeper down: `title` sets the `text` of the child Ribbon/Title,
// and `value` sets the field `value` of the component Slider on Bar.
constexpr std::string_view Panel = R"(
Panel:
  size: [800, 600]
  image: ui/frame
  params: { title: Ribbon/Title.text, value: Bar.Slider.value }
  children:
    Ribbon:
      at: [0, 300]
      children:
        Title: { text: , font: { size: 60, color: '#ffffff' }, size: [400, 80] }
    Bar: { size: [300, 40], components: { Slider: { value: 0.5, max: 2 } } }
    StayBtn: { use: Button, text: Exit.Stay, at: [-200, -250], tap: Close }
Button: { image: ui/frame, children: { Glow: { image: ui/frame, color: '#ffff0080' } } }
RedButton: { image: ui/frame, color: '#ff0000', size: [200, 100] }
)";

TEST_F(TemplatesTest, UsersChangeWhatDiffers)
{
    Write("parts/Panel.yaml", Panel);
    // These keys are laid over Panel's one by one. StayBtn changes from Button to RedButton but
    // keeps the text, place and tap that Panel gave it, while Button's child Glow goes with
    // Button. Title gets letters of 48 instead of 60 and keeps its colour. Panel has no coinText,
    // so that is a new child and comes last. The quotes keep m_Name a string.
    Write("screens/ExitForm.yaml", R"(
ExitForm:
  use: Panel
  title: Exit.Title
  value: 0.25
  children:
    StayBtn: { use: RedButton }
    Ribbon/Title: { font: { size: 48 } }
    coinText: { figure: 500, active: false, rotate: 90, at: [1, 2, 3] }
  components:
    ExitForm: { m_Heros: [Slot1, Slot2], m_Name: '12' }
)");
    EXPECT_EQ(Compile(), "");

    const Json form = ReadJson("UI/UIForms/ExitForm.json");
    // Arrays compare in order, so this also holds the order of children and components. Of
    // coinText's [1, 2, 3] the first two numbers go to the rect and the third to the position.
    EXPECT_EQ(form, Json::parse(R"({"name": "ExitForm", "rect": {"size": [800, 600]},
        "components": [["Image", {"sprite": "ui/frame"}],
                       ["ExitForm", {"m_Heros": ["Slot1", "Slot2"], "m_Name": "12"}]],
        "children": [
          {"name": "Ribbon", "rect": {"at": [0, 300]}, "children": [
            {"name": "Title", "rect": {"size": [400, 80]},
             "components": [["Text", {"size": 48, "color": "#ffffffff", "key": "Exit.Title"}]]}]},
          {"name": "Bar", "rect": {"size": [300, 40]}, "components": [["Slider", {"value": 0.25, "max": 2}]]},
          {"name": "StayBtn", "rect": {"at": [-200, -250], "size": [200, 100]},
           "components": [["Image", {"sprite": "ui/frame", "color": "#ff0000ff"}], ["Text", {"key": "Exit.Stay"}],
                          ["Button", {"tap": ["Close"]}]]},
          {"name": "coinText", "active": false, "position": [0, 0, 3], "rotation": 90, "rect": {"at": [1, 2]},
           "components": [["Text", {"content": "500", "localize": false}]]}]})"))
        << form.dump(2);
    EXPECT_FALSE(std::filesystem::exists(Asset("Templates/Panel.json"))) << "only other templates use it";
}

TEST_F(TemplatesTest, AParamMayBearTheNameOfAKey)
{
    // `text` is also an ordinary key of an object, yet the param of that name wins and sends the
    // words to Label. `.color` has nothing before the dot and so means the button itself. Label is
    // exchanged as well, for Dark, which lays size 60 over Light's 50, and the words must still
    // arrive there.
    Write("parts/Button.yaml", R"(
Button: { params: { text: Label.text, shade: .color }, image: ui/frame, children: { Label: { use: Light } } }
Light:  { text: "", font: { size: 50 } }
Dark:   { use: Light, font: { size: 60 } }
StayButton: { export: true, use: Button, text: Exit.Stay, shade: "#00000080", touch: false, children: { Label: { use: Dark } } }
)");
    EXPECT_EQ(Compile(), "");
    // `export: true` gives a part a file of its own; Panel, without it, gets none.
    const Json button = ReadJson("Templates/StayButton.json");
    EXPECT_EQ(button["components"],
              Json::parse(R"([["Image", {"sprite": "ui/frame", "color": "#00000080", "touch": false}]])"));
    EXPECT_EQ(button["children"][0]["components"], Json::parse(R"([["Text", {"size": 60, "key": "Exit.Stay"}]])"));
}

TEST_F(TemplatesTest, PlacesBecomeAnchorsAndSizes)
{
    // An inset is left, bottom, right, top. Inside is -(10 + 30) = -40 by -(20 + 40) = -60 against
    // its parent and, with its pivot at the upper left, stands at [10, -40]. The others have their
    // pivot in the middle: TopBar stands at (10 - 30) / 2 = -10 and -(5 + 120 / 2) = -65, Corner
    // at 10 + 50 / 2 = 35 and 20 + 60 / 2 = 50.
    Write("screens/Places.yaml", R"(
Places:
  children:
    Picture: { image: ui/frame }
    Cover: { anchor: stretch, image: ui/frame }
    Inside: { anchor: stretch, inset: [10, 20, 30, 40], pivot: [0, 1] }
    TopBar: { anchor: stretch-top, inset: [10, 0, 30, 5], size: [0, 120] }
    Corner: { anchor: bottom-left, inset: [10, 20, 0, 0], size: [50, 60] }
)");
    // A single number for `scale` counts for both directions, and `Canvas:` without a value is
    // still a component, only with no fields.
    Write("entities/Effect/Coin.yaml", R"(
Coin: { sprite: ui/frame, layer: Effects, scale: 2, children: { Label: { at: [0, 1.5], components: { Canvas: } } } }
)");
    EXPECT_EQ(Compile(), "");

    const Json places = ReadJson("UI/UIForms/Places.json");
    EXPECT_EQ(places["rect"], Json::parse(R"({"anchor": [0, 0, 1, 1], "size": [0, 0]})"))
        << "a screen covers the window";
    const std::map<std::string, std::string> expected = {
        {"Picture", R"({"size": [60, 40]})"},
        {"Cover", R"({"anchor": [0, 0, 1, 1], "size": [0, 0]})"},
        {"Inside", R"({"anchor": [0, 0, 1, 1], "pivot": [0, 1], "at": [10, -40], "size": [-40, -60]})"},
        {"TopBar", R"({"anchor": [0, 1, 1, 1], "at": [-10, -65], "size": [-40, 120]})"},
        {"Corner", R"({"anchor": [0, 0, 0, 0], "at": [35, 50], "size": [50, 60]})"},
    };
    for (const Json& child : places["children"])
        EXPECT_EQ(child["rect"], Json::parse(expected.at(child["name"]))) << child["name"];

    EXPECT_EQ(ReadJson("Entities/Effect/Coin.json"), Json::parse(R"({"name": "Coin", "scale": [2, 2],
        "components": [["SpriteRenderer", {"sprite": "ui/frame", "layer": "Effects"}]],
        "children": [{"name": "Label", "rect": {"at": [0, 1.5]}, "components": [["Canvas", {}]]}]})"));
}

TEST_F(TemplatesTest, MistakesAreNamedWithTheirLine)
{
    // Each pair is a file and how the complaint about it begins, with the line first. A circle is
    // reported at the `use` that closes it, with the way there from A. An unquoted #ff0000 is a
    // YAML comment and leaves the colour empty, hence the hint about quotes. The number missing
    // below _buyButton is reported where the component stands, not where the child does. For the
    // bracket left open only the line is compared.
    const std::pair<std::string, std::string> cases[] = {
        {"A:\n  use: Nobody", "2: there is no template 'Nobody'"},
        {"A: { use: B }\nB: { use: C }\nC: { use: B }", "3: 'B' uses itself: A > B > C > B"},
        {"A:\n  at: [1, 2]\n  colour: 1", "3: there is no key 'colour' for an object"},
        {"A:\n  Box: { at: [1, 2] }", "2: 'Box' should stand below `children:` or `components:`"},
        {"A:\n  children:\n    B/C: { at: [1, 2] }", "3: 'A' has no child 'B/C'"},
        {"A: { params: { title: Title.text } }", "1: 'A' has no child 'Title'"},
        {"A:\n  at: 12", "2: 2 or 3 numbers should stand here"},
        {"A:\n  anchor: middle", "2: there is no anchor 'middle'"},
        {"A:\n  image: ui/frme", "2: there is no picture 'art/ui/frme.svg'"},
        {"A:\n  components: { Toggle: { look: { sprite: ui/frme } } }", "2: there is no picture 'art/ui/frme.svg'"},
        {"A:\n  image: ui/frame\n  color: #ff0000", "3: a colour is written '#rrggbb' or '#rrggbbaa', in quotes"},
        {"A:\n  font: 50", "2: a font is written `{ size: 50, … }`"},
        {"A:\n  components: { Skeleton: { figure: 99 } }", "2: there is no figure '99'"},
        {"A:\n  text: Exit.Ttle", "2: texts/ has no English text 'Exit.Ttle'"},
        {"A:\n  text: Open", "2: texts/ has no English text 'Open'"},
        {"A:\n  text: 500", "2: texts/ has no English text '500'; `figure` shows it as written"},
        {"A:\n  tap: Form.Open(", "2: a tap does `Component.Operation`, `Component.Operation(2)`, `Close` or the like"},
        {"A: { at: [1, 2],\n  at: [3, 4] }", "2: 'at' stands here twice"},
        {"A:\n  at: [1, 2\nB: 3", "3: "},
        {"A:\n  components: { FundItem: { freeDiamonds: 20, payDiamonds: 60x } }",
         "2: 'payDiamonds' of 'A' should be a number above 0"},
        {"A:\n  components: { ShopExchange: { _commodityId: coin1 } }\n  children: { _buyButton: {} }",
         "2: '_buyButton/_moneysText' of 'A' should be a number above 0"},
        {"A:\n  components: { ShopOffer: { _shopIndex: Diamond1000 } }",
         "2: 'Diamond1000' has no limit, so no card may offer it"},
        {"B: {}", "1: no template here is called 'A' like the file"},
    };
    for (const auto& [text, complaint] : cases) {
        // Every case overwrites the same file, so the mistake of the one before is gone.
        Write("screens/A.yaml", text);
        const std::string found = Compile();
        EXPECT_TRUE(found.starts_with("screens/A.yaml:" + complaint)) << text << "\n  gave\n" << found;
        // Warnings come back as words too, so the words alone would not prove that the compile
        // failed.
        EXPECT_FALSE(m_Succeeded);
    }

    Write("screens/A.yaml", "A: { image: ui/later/coin }");
    Write("to-come.txt", "# with the shop\nui/later/*\n");
    EXPECT_EQ(Compile(), "") << "an announced picture may be named";
}

} // namespace
} // namespace content
