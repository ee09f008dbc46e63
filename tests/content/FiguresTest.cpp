/*
 * Builds small sets of rigs, parts, colours and figures and checks the JSON books and texture
 * indexes that come out. SetUp writes one soldier with everything it needs, and the tests add to
 * it or overwrite files before they compile. The scene and walking tests go one step further: they
 * load the compiled rigs into the engine's own skeleton classes and sample their clips, so
 * compiler and engine must agree on the format. The walking test replaces the small figures with
 * the rigs and parts of the real content.
 */
#include "Project.h"
#include "engine/anim/SkeletonRig.h"

#include <fmt/format.h>

namespace content
{
namespace
{

using Json = nlohmann::json;

class FiguresTest : public Project
{
protected:
    void SetUp() override
    {
        // This must come first, since Write needs the folder that it creates.
        Project::SetUp();
        // The values are chosen to tell sources apart: the head rests at y 2 but stands at 3 in
        // the pose 'tall', and the clip has one plain key and one with the easing 'in'.
        Write("figures/rigs/soldier.yaml", R"(bones:
  body: { y: -1 }
  head: { on: body, y: 2 }
slots:
  body: { on: body, part: shirt }
  hat: { on: head }
poses:
  tall: { bones: { head: { y: 3 } } }
clips:
  nod: { length: 1, bones: { head: { turn: { 0: 10, 0.5: -20 in } } } }
)");
        Write("figures/colours.yaml",
              "red: [\"#ff0000\", \"#aa0000\", \"#550000\"]\nblue: [\"#0000ff\", \"#0000aa\", \"#000055\"]\n");
        // The skin exchanges cloth, which figure 101 sets to red, for blue, so each part that
        // shows cloth is needed in two colours.
        Write("figures/skins.yaml", "blue: { colours: { cloth: blue } }\n");
        Write("figures/parts/shirt.svg", Part("cloth-dark"));
        Write("figures/parts/cap.svg", Part("rim"));
        Write("figures/units.yaml",
              "_all: { pose: [tall] }\n\"101\": { use: _all, parts: { hat: cap }, colours: { cloth: red } }\n");
    }

    // The class decides whether a part follows a colour of the figure: 'cloth-dark' follows cloth,
    // while 'rim' is set by no figure or skin here.
    static std::string Part(std::string_view colour)
    {
        return fmt::format("<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 20 20\">\n"
                           "<rect class=\"{}\" fill=\"#00ff00\" width=\"20\" height=\"20\"/></svg>",
                           colour);
    }

    std::string Compile() { return Project::Compile({{"figures", {"figures/**"}, CompileFigures}}); }
};

TEST_F(FiguresTest, ASoldierIsAChoiceOfPartsAndColours)
{
    EXPECT_EQ(Compile(), "");
    const Json book = Json::parse(Read("Figures/Figures.json")), soldier = book["figures"]["101"];
    // The pose replaces the value of the rig; added to it, the head would be at 5.
    EXPECT_EQ(soldier["bones"]["head"]["y"], 3);
    // Keys are flattened to triples of time, value and easing: 0 is a key without a word, 2 is
    // 'in'.
    EXPECT_EQ(book["rigs"]["soldier"]["clips"]["nod"]["bones"]["head"]["turn"], Json::parse("[0, 10, 0, 0.5, -20, 2]"));

    // A skin lists for each slot, in the order of the rig, an index into the pictures that all
    // figures share. Slot 0 is the body, slot 1 the hat.
    const auto picture = [&](const char* skin, int slot) {
        return book["pictures"][soldier["skins"][skin][slot].get<size_t>()];
    };
    EXPECT_EQ(picture("", 0)[0], "figures/1/shirt cloth=red");
    EXPECT_EQ(picture("blue", 0)[0], "figures/1/shirt cloth=blue");
    EXPECT_EQ(picture("", 1), picture("blue", 1)); // what has no colour to change is there once
    EXPECT_EQ(picture("", 0)[1], picture("blue", 0)[1]);

    const Json atlas = Json::parse(Read("Pictures/figures/1.json"))["sprites"];
    // The shirt in red, the shirt in blue and a single cap.
    EXPECT_EQ(atlas.size(), 3);
    // Exactly one of the two shirts has a white place; which one is left open.
    EXPECT_NE(atlas["figures/1/shirt cloth=blue"].contains("white"),
              atlas["figures/1/shirt cloth=red"].contains("white"));
    EXPECT_TRUE(Json::parse(Read("Pictures/cards/1.json"))["sprites"].contains("PlayerCard/Player_101"));
}

// All that the soldiers of an age wear lies on one texture, so that a crowd is drawn in one go.
TEST_F(FiguresTest, EachAgeHasATextureOfItsOwn)
{
    // The digits after the first name the age: 10301 goes to figures/3 and 11001 to figures/10.
    // The hero 19901 belongs to no age and lands on the plain texture, whose page has no age.
    Write("figures/castle.yaml", "\"10301\": { parts: { hat: cap } }\n");
    Write("figures/star.yaml", "\"11001\": { parts: { hat: cap } }\n");
    Write("figures/heroes.yaml", "\"19901\": { parts: { hat: cap } }\n");
    EXPECT_EQ(Compile(), "");
    for (const char* texture : {"figures/3", "figures/10", "figures"}) {
        const Json index = Json::parse(Read(fmt::format("Pictures/{}.json", texture)));
        EXPECT_TRUE(index["sprites"].contains(fmt::format("{}/cap", texture)));
        EXPECT_EQ(index["pages"][0].contains("age"), texture != std::string_view("figures"));
    }
    EXPECT_NE(m_Notes.find("castle 1 %"), m_Notes.npos) << m_Notes;

    Write("figures/sail.yaml", "_x: {}\n\"10301\": { parts: { hat: cap } }\n");
    EXPECT_EQ(Compile(), "figures/sail.yaml:2: '10301' stands in castle.yaml:1 as well\n");
    // Otherwise its repeated id would be among the complaints of the last build.
    Remove("figures/sail.yaml");

    std::string wearers;
    // Four drawings of 1100 by 1100, worn by 10300 to 10303, are all of one age. The heights 1100
    // to 1103 keep the files different from each other.
    for (int i = 0; i < 4; ++i) {
        Write(fmt::format("figures/parts/tower{}.svg", i),
              fmt::format("<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 1100 1100\">\n"
                          "<rect width=\"1100\" height=\"110{}\"/></svg>",
                          i));
        wearers += fmt::format("\"1030{}\": {{ parts: {{ hat: tower{} }} }}\n", i, i);
    }
    Write("figures/castle.yaml", wearers);
    const std::string errors = Compile();
    EXPECT_TRUE(errors.starts_with("figures/castle.yaml: what these figures wear does not fit one texture")) << errors;
}

TEST_F(FiguresTest, MistakesAreNamedWithTheirLines)
{
    Write("figures/units.yaml", R"("101": { parts: { hat: crown, shoe: cap }, colours: { cloth: pink } }
"102":
  pose: [small]
  part: { hat: cap }
"103": { use: "100" }
)");
    const std::string errors = Compile();
    for (const char* error :
         {"figures/units.yaml:1: there is no drawing 'parts/crown.svg'",
          "figures/units.yaml:1: there is no slot 'shoe'", "figures/units.yaml:1: there is no colour 'pink'",
          "figures/units.yaml:3: there is no pose 'small'", "figures/units.yaml:4: 'part' is none of",
          "figures/units.yaml:5: there is no figure '100'"})
        EXPECT_NE(errors.find(error), errors.npos) << error << "\n" << errors;
}

// Figures play in a scene one act after the other, and looks take turns.
TEST_F(FiguresTest, AScenePutsFiguresOnItsStage)
{
    // Anna's 'nod 2' starts at second 1 and runs at double speed. The look hangs on a bone of
    // another figure, named by the path anna/head.
    Write("figures/scenes/Morning.yaml", R"(bones:
  left: { x: -2 }
slots:
  anna: { on: left, figure: "101", skin: blue }
  look: { on: anna/head, choice: { calm: cap, angry: shirt } }
clips:
  wakes:
    length: 3
    acts: { anna: { 1: nod 2 } }
    shows: { look: { 0: calm, 2: angry } }
)");
    EXPECT_EQ(Compile(), "");
    const Json book = Json::parse(Read("Figures/Scenes.json"));
    const engine::SkeletonRig rig(book["rigs"]["Morning"]);
    const engine::SkeletonClip& wakes = *rig.FindClip("wakes");
    // A clip adds to a pose, so each sample starts from the rest pose at full weight. The engine
    // keeps turns in radians, the source gives degrees.
    const auto turnAt = [&](float time) {
        engine::SkeletonPose pose = rig.Rest();
        wakes.AddTo(pose, time, 1);
        return pose.Row(engine::SkeletonPose::Turn)[engine::FindNamed(rig.Bones(), "anna/head")] * 180 / engine::Pi;
    };
    // The act begins at 1, so before it the head keeps its rest turn of 0.
    EXPECT_NEAR(turnAt(0.5f), 0, 0.1f); // still asleep
    EXPECT_NEAR(turnAt(1), 10, 0.1f);
    // A quarter of a second after the start, the nod is at 0.25 × 2 = 0.5, where its key says -20.
    EXPECT_NEAR(turnAt(1.25f), -20, 0.1f); // at double speed

    // Each choice of a look becomes a slot of its own, such as look/calm, and the clip shows one
    // by hiding the other. The times 1.9 and 2.1 lie on both sides of the change at 2.
    const auto seenAt = [&](const char* look, float time) {
        return wakes.Alpha(engine::FindNamed(rig.Slots(), std::string("look/") + look), time);
    };
    EXPECT_EQ(seenAt("calm", 1.9f), 1);
    EXPECT_EQ(seenAt("angry", 1.9f), 0);
    EXPECT_EQ(seenAt("calm", 2.1f), 0);
    EXPECT_EQ(seenAt("angry", 2.1f), 1);

    // The skin chosen in the scene is built into its default skin, so the shirt is blue although
    // figure 101 wears red.
    const int shirt = book["figures"]["Morning"]["skins"][""][engine::FindNamed(rig.Slots(), "anna/body")];
    EXPECT_EQ(book["pictures"][shirt][0], "scenes/shirt cloth=blue");
}

// Who walks by one round of steps has covered its stride; meanwhile the foot on the ground must stay where it is.
TEST_F(FiguresTest, FeetNeitherSlideNorSinkIntoTheGround)
{
    // The figures of SetUp must go first, as they rely on the small soldier rig. Only real rigs
    // and parts are copied, no units.
    const std::filesystem::path real = std::filesystem::path(CONTENT_SOURCES) / "figures";
    std::filesystem::remove_all(m_Folder / "content/figures");
    std::filesystem::create_directory(m_Folder / "content/figures");
    for (const char* folder : {"rigs", "parts"})
        std::filesystem::copy(real / folder, m_Folder / "content/figures" / folder,
                              std::filesystem::copy_options::recursive);
    EXPECT_EQ(Compile(), "");
    const Json rigs = Json::parse(Read("Figures/Figures.json"))["rigs"];

    // Heel and toe are points in the space of the leg bone; Point carries them into the space of
    // the rig.
    struct Leg
    {
        const char *rig, *bone;
        engine::Vec2 heel, toe;
        float lands; // when it touches the ground
    };
    // The legs of a rig land half a round apart, at 0 and 0.5, so between them they cover the
    // whole walk.
    const Leg legs[] = {{"soldier", "legFront", {-0.09f, -0.42f}, {0.24f, -0.42f}, 0},
                        {"soldier", "legBack", {-0.09f, -0.42f}, {0.24f, -0.42f}, 0.5f},
                        {"giant", "legFront", {-0.28f, -0.78f}, {0.52f, -0.78f}, 0},
                        {"giant", "legBack", {-0.28f, -0.78f}, {0.52f, -0.78f}, 0.5f}};
    for (const Leg& leg : legs) {
        SCOPED_TRACE(fmt::format("{} {}", leg.rig, leg.bone));
        const engine::SkeletonRig rig(rigs[leg.rig]);
        const engine::SkeletonClip& walk = *rig.FindClip("walk");
        // Place fills one entry per bone, so the size must match the rig.
        std::vector<engine::BonePlace> places(rig.Bones().size());
        float first = 0;
        for (int step = 0; step <= 10; ++step) { // the foot is on the ground for half of the round
            const float time = leg.lands + 0.05f * static_cast<float>(step);
            engine::SkeletonPose pose = rig.Rest();
            walk.AddTo(pose, time, 1);
            rig.Place(pose, places);
            const engine::BonePlace& place = places[engine::FindNamed(rig.Bones(), leg.bone)];
            // The rig walks on the spot. Adding the way covered so far, time × stride, gives the
            // place on the ground, which must stay near that of the first step.
            const float x = place.Point({0, leg.heel.y}).x + time * walk.Stride();
            if (step == 0)
                first = x;
            EXPECT_NEAR(x, first, 0.04f) << time;
            // The foot may roll, so the lower of heel and toe counts; it has to stay near the
            // ground at -1.2.
            EXPECT_NEAR(std::min(place.Point(leg.heel).y, place.Point(leg.toe).y), -1.2f, 0.07f) << time;
        }
    }
}

} // namespace
} // namespace content
