/*
 * Draws small SVG pictures, packs them into textures and checks the index and the pixels that come
 * out. Svg wraps shapes into a drawing, Write puts it into the art folder, and Compile runs the
 * picture step alone; the tests then read the index and, where colours matter, decode the page it
 * names. Where a test writes no art/atlas.yaml, the texture is named after the folder of the
 * picture.
 */
#include "Project.h"
#include "compiler/Image.h"

#include <fmt/format.h>

namespace content
{
namespace
{

using Json = nlohmann::json;

std::string Svg(std::string_view attributes, std::string_view shapes)
{
    return fmt::format("<svg xmlns=\"http://www.w3.org/2000/svg\" {}>\n{}\n</svg>", attributes, shapes);
}

class PicturesTest : public Project
{
protected:
    std::string Compile() { return Project::Compile({{"pictures", {"art/**"}, CompilePictures}}); }
};

TEST_F(PicturesTest, TheIndexTellsWhereEachPictureIs)
{
    Write("art/atlas.yaml",
          "ui: { folders: [ui], copies: 2, pixels: 0.5 }\nmaps: { alone: true }\nfeast: { while-shown: true }\n");
    // Only the rectangle is drawn. The circle with the id 'pivot' marks a point and leaves no
    // trace in the crop.
    Write("art/ui/box.svg", Svg(R"(viewBox="0 0 100 60" data-border="10 8 10 6")",
                                R"(<rect x="20" y="10" width="40" height="20" fill="#ff8000"/>
                                   <circle id="pivot" cx="30" cy="60" r="9"/>)"));
    Write("art/maps/1.svg", Svg(R"(viewBox="0 0 30 3000")", R"(<rect width="30" height="3000" fill="#00ff00"/>)"));
    for (const char* gift : {"small", "large"})
        Write(fmt::format("art/feast/{}.svg", gift), Svg(R"(viewBox="0 0 9 9")", R"(<rect width="9" height="9"/>)"));
    EXPECT_EQ(Compile(), "");

    const Json ui = ReadJson("Pictures/ui.json"), box = ui["sprites"]["ui/box"];
    EXPECT_EQ(box["size"], Json::parse("[100, 60]"));
    // The crop is what is really drawn, counted from below: the rectangle ends 10 + 20 = 30 under
    // the top, which leaves 60 - 30 = 30 beneath it.
    EXPECT_EQ(box["crop"], Json::parse("[20, 30, 40, 20]"));
    // The pivot is counted from below as well: 60 - 60 = 0.
    EXPECT_EQ(box["pivot"], Json::parse("[30, 0]"));
    EXPECT_EQ(box["border"], Json::parse("[10, 8, 10, 6]"));

    // The index names the page from the output folder on, so Asset, which adds Assets/GameMain
    // itself, would not find it.
    const Image page = DecodePng(ReadFile(m_Folder / "out" / std::string(ui["pages"][0]["file"])));
    EXPECT_EQ(ui["pages"][0]["size"], Json({page.width, page.height}));
    // Counts from the top left corner of a place on the page.
    const auto colour = [&](const Json& place, int x, int y) {
        const Pixel pixel = page.At(place[0].get<int>() + x, place[1].get<int>() + y);
        return fmt::format("{:02x}{:02x}{:02x}{:02x}", pixel.r, pixel.g, pixel.b, pixel.a);
    };
    // At half the pixels the crop of 40 by 20 takes 20 by 10, so (19, 9) is its last pixel and
    // (20, 9) lies just outside.
    EXPECT_EQ(colour(box["at"], 19, 9), "ff8000ff");
    // White and grey are places of their own on the same page, holding the same shape in other
    // colours.
    EXPECT_EQ(colour(box["white"], 19, 9), "ffffffff");
    EXPECT_EQ(colour(box["grey"], 19, 9), "919191ff");
    // The pixel outside keeps the orange with an alpha of 0, so that smoothing mixes in no black.
    EXPECT_EQ(colour(box["at"], 20, 9), "ff800000") << "the edge must not turn dark when it is scaled";

    // A picture that is alone gets a page of exactly its own size, even at a height of 3000.
    const Json maps = ReadJson("Pictures/maps.json");
    EXPECT_EQ(maps["pages"],
              Json::parse(R"([{"file": "Assets/GameMain/Pictures/maps/1.png", "size": [30, 3000], "alone": true}])"));
    const Json feast = ReadJson("Pictures/feast.json");
    // Both gifts share one page, although it is marked as alone.
    EXPECT_EQ(feast["pages"].size(), 1u);
    EXPECT_TRUE(feast["pages"][0].value("alone", false)) << "given back when nobody shows it any more";
}

TEST_F(PicturesTest, AgesCanHaveTexturesOfTheirOwn)
{
    Write("art/atlas.yaml", "houses: { folders: [field/buildings], by-age: true }\n");
    // The age stands in the second and third digit: 40301 and 40302-sails share houses/3, and
    // 41006 goes to houses/10. The tent has no number and stays on the common texture.
    for (const char* house : {"40101", "40301", "40302-sails", "41006", "tent"})
        Write(fmt::format("art/field/buildings/{}.svg", house),
              Svg(R"(viewBox="0 0 9 9")", R"(<rect width="9" height="9"/>)"));
    EXPECT_EQ(Compile(), "");
    for (const auto& [index, houses, isOfAge] :
         {std::tuple("houses", 1, false), {"houses/1", 1, true}, {"houses/3", 2, true}, {"houses/10", 1, true}})
    {
        const Json pictures = ReadJson(fmt::format("Pictures/{}.json", index));
        EXPECT_EQ(pictures["sprites"].size(), houses) << index;
        EXPECT_EQ(pictures["pages"][0].contains("age"), isOfAge) << index;
    }
}

TEST_F(PicturesTest, PicturesDoNotTouchEachOther)
{
    // The factors 37 and 71 scatter the sizes without chance, so a failure can be repeated:
    // picture 11 is 47 wide and 321 high. The rectangle overfills the drawing, so that nothing is
    // cropped away.
    for (int i = 0; i < 60; ++i)
        Write(fmt::format("art/ui/{}.svg", i),
              Svg(fmt::format(R"(viewBox="0 0 {} {}")", 40 + i * 37 % 400, 40 + i * 71 % 500),
                  R"(<rect width="999" height="999" fill="#00ff00"/>)"));
    EXPECT_EQ(Compile(), "");

    const Json index = ReadJson("Pictures/ui.json");
    std::vector<std::array<int, 5>> places;
    for (const Json& sprite : index["sprites"]) {
        const std::array<int, 4> at = sprite["at"];
        const int page = sprite["page"];
        // Each picture is compared with all before it, which covers every pair. On one page, two
        // pictures must be at least 2 pixels apart in one direction: next to one at x 0 with width
        // 50, the other may begin at 52.
        for (const auto& [other, x, y, w, h] : places)
            EXPECT_TRUE(other != page || at[0] >= x + w + 2 || x >= at[0] + at[2] + 2 || at[1] >= y + h + 2 ||
                        y >= at[1] + at[3] + 2);
        places.push_back({page, at[0], at[1], at[2], at[3]});
    }
    EXPECT_EQ(places.size(), 60);
}

TEST_F(PicturesTest, MistakesAreNamedWithTheirLine)
{
    const std::tuple<std::string, std::string, std::string> cases[] = {
        {"viewBox=\"0 0 9 9\"", "<g>", ":3: "},
        {"viewBox=\"0 0 9 9\"", "\n<rect width=\"9\" height=\"9\" xlink:href=\"#a\"/>", ":3: Namespace prefix xlink"},
        {"", "<rect width=\"9\" height=\"9\"/>", ":1: the drawing has no size"},
        {"viewBox=\"0 0 9 9\"", "<text>Go</text>", ":2: a drawing holds no text"},
        {"viewBox=\"0 0 9 9\" data-border=\"1 2\"", "", ":1: data-border=\"1 2\" should be 4 numbers"},
        {"viewBox=\"0 0 9 9\"", "", ": nothing is drawn"},
        {"viewBox=\"0 0 3000 9\"", "<rect width=\"3000\" height=\"9\"/>", ": too large to share a texture"},
    };
    // Each case overwrites the same file, so one case can not leak its complaint into the next.
    for (const auto& [attributes, shapes, complaint] : cases) {
        Write("art/ui/a.svg", Svg(attributes, shapes));
        const std::string found = Compile();
        EXPECT_TRUE(found.starts_with("art/ui/a.svg" + complaint)) << shapes << "\n  gave\n" << found;
    }
}

TEST_F(PicturesTest, WhatNothingLiesBehindHasNoHoles)
{
    Write("art/atlas.yaml", "maps: { alone: true, opaque: true }\n");
    const std::string ground = R"(<rect width="90" height="40"/>)";
    // The first rectangle fills the rows 0 to 39 and the second starts at 43, so the rows 40 to 42
    // are open. The complaint names the first such pixel, here counted from the top.
    Write("art/maps/1.svg", Svg(R"(viewBox="0 0 90 90")", ground + R"(<rect y="43" width="90" height="47"/>)"));
    EXPECT_EQ(Compile(), "art/maps/1.svg: one sees through it at (0, 40), and nothing lies behind\n");
    Write("art/maps/1.svg", Svg(R"(viewBox="0 0 90 90")", ground + R"(<rect y="40" width="90" height="50"/>)"));
    EXPECT_EQ(Compile(), "");
}

} // namespace
} // namespace content
