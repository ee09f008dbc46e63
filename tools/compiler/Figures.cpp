#include "compiler/Atlas.h"
#include "compiler/FigureBook.h"
#include "compiler/FigurePortrait.h"
#include "engine/anim/SkeletonRig.h"

#include <fmt/format.h>
#include <set>

namespace content
{
namespace
{

using Json = nlohmann::ordered_json;

constexpr double PixelsPerUnit = 0.6; // a phone shows 0.48, and large soldiers wear the same hats as small ones

Json Describe(const FigureBook& book, const Figure& figure)
{
    Json skins;
    for (const auto& [name, worn] : figure.skins) {
        Json& sprites = skins[name] = Json::array();
        for (const Json& slot : book.Rigs().at(figure.rig).at("slots")) {
            const auto picture = worn.find(slot.at("name"));
            sprites.push_back(picture == worn.end() ? Json() : Json(picture->second.Name()));
        }
    }
    Json json = {{"rig", figure.rig}, {"bones", figure.bones}, {"clips", figure.clips}, {"skins", std::move(skins)}};
    if (!figure.tint.empty())
        json["tint"] = figure.tint;
    return json;
}

AtlasGroup Parts(const FigureBook& book)
{
    std::set<FigurePicture> pictures;
    for (const Figure& figure : book.Figures())
        for (const auto& [name, skin] : figure.skins)
            for (const auto& [slot, picture] : skin)
                pictures.insert(picture);
    AtlasGroup group{.asset = "Assets/GameMain/Pictures/figures", .pixels = PixelsPerUnit, .copies = true};
    for (const FigurePicture& picture : pictures)
        group.pictures.push_back({picture.Name(), book.File(picture), book.Draw(picture)});
    return group;
}

// A soldier's card shows him as he stands, so that a new soldier needs no picture of his own.
AtlasGroup Cards(Job& job, const FigureBook& book)
{
    AtlasGroup group{.asset = "Assets/GameMain/Pictures/cards", .pixels = 1};
    std::map<std::string, engine::SkeletonRig> rigs;
    for (const auto& [name, rig] : book.Rigs())
        rigs.emplace(name, engine::SkeletonRig(rig));
    for (const Figure& figure : book.Figures()) {
        // The largest soldier fills the card; the others may look as small beside him as they are.
        constexpr int Width = 170, Height = 190;
        const double zoom = figure.bones.contains("ground") ? 0.5 : 0.62;
        group.pictures.push_back(
            {"PlayerCard/Player_" + figure.name, job.Source("figures/rigs/" + figure.rig + ".yaml"),
             fmt::format("<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 {0} {1}\">"
                         "<g transform=\"translate({2} {3}) scale({4}) translate(0 -124)\">{5}</g></svg>",
                         Width, Height, Width * 0.46, Height - 8, zoom, Portrait(book, rigs.at(figure.rig), figure))});
    }
    return group;
}

} // namespace

void CompileFigures(Job& job)
{
    const FigureBook book(job);
    Json rigs, figures;
    for (const auto& [name, rig] : book.Rigs())
        rigs[name] = rig;
    for (const Figure& figure : book.Figures())
        figures[figure.name] = Describe(book, figure);
    job.Write("Assets/GameMain/Figures/Figures.json",
              Json{{"rigs", std::move(rigs)}, {"figures", std::move(figures)}}.dump());

    for (const AtlasGroup& group : {Parts(book), Cards(job, book)})
        job.Write(group.asset + ".json", PackAtlas(job, group).dump());
}

} // namespace content
