#include "compiler/Atlas.h"
#include "compiler/Drawing.h"
#include "compiler/Equipment.h"
#include "compiler/FigureBook.h"
#include "compiler/FigurePortrait.h"
#include "compiler/HeroAvatar.h"
#include "engine/anim/SkeletonRig.h"

#include <cmath>
#include <fmt/format.h>

namespace content
{
namespace
{

using Json = nlohmann::ordered_json;

// The pictures that figures wear, each of them once.
class Wardrobe
{
public:
    Wardrobe(Job& job, const FigureBook& book, const std::vector<const Figure*>& wearers)
        : m_Job(job), m_Book(book), m_Wearers(wearers)
    {
        for (const Figure* figure : m_Wearers)
            for (const auto& [name, skin] : figure->skins)
                for (const auto& [slot, picture] : skin)
                    m_Places[picture] = {};
        for (int count = 0; auto& [picture, place] : m_Places)
            place = count++;
    }

    int Place(const FigurePicture& picture) const { return m_Places.at(picture); }

    // A list of [name, place of the picture that has its white and grey copies].
    Json Describe() const
    {
        Json list = Json::array();
        for (const auto& [picture, place] : m_Places)
            list.push_back({picture.Name(), m_Places.at(First(picture))});
        return list;
    }

    void Pack() const
    {
        std::map<std::string, AtlasGroup> groups;
        std::set<FigurePicture> packed;
        for (const Figure* figure : m_Wearers) {
            const FigureTexture texture = m_Book.Texture(*figure);
            AtlasGroup& group = groups[texture.name];
            group.asset = "Assets/GameMain/Pictures/" + texture.name;
            group.pixels = texture.pixels;
            group.copies = !texture.apart;
            group.whileShown = texture.whileShown;
            for (const auto& [skinName, skin] : figure->skins)
                for (const auto& [slot, picture] : skin)
                    if (packed.insert(picture).second)
                        group.pictures.push_back(
                            {picture.Name(), m_Book.File(picture), m_Book.Draw(picture), First(picture) == picture});
        }
        for (const auto& [name, group] : groups)
            m_Job.Write(group.asset + ".json", PackAtlas(m_Job, group).dump());
    }

private:
    // All colours of a part share the copies of the first one.
    const FigurePicture& First(const FigurePicture& picture) const
    {
        return m_Places.lower_bound({picture.texture, picture.part, {}})->first;
    }

    Job& m_Job;
    const FigureBook& m_Book;
    const std::vector<const Figure*>& m_Wearers;
    std::map<FigurePicture, int> m_Places;
};

Json Describe(const FigureBook& book, const Figure& figure, const Wardrobe& wardrobe)
{
    Json skins;
    for (const auto& [name, worn] : figure.skins) {
        Json& pictures = skins[name] = Json::array();
        for (const Json& slot : book.Rigs().at(figure.rig).at("slots")) {
            const auto picture = worn.find(slot.at("name"));
            pictures.push_back(picture == worn.end() ? -1 : wardrobe.Place(picture->second));
        }
    }
    Json json = {{"rig", figure.rig}, {"bones", figure.bones}, {"clips", figure.clips}, {"skins", std::move(skins)}};
    if (!figure.tint.empty())
        json["tint"] = figure.tint;
    return json;
}

// A soldier's card shows him as he stands, so that a new soldier needs no picture of his own. Large ones shrink to fit.
std::string DrawCard(Job& job, const std::string& portrait)
{
    constexpr int Width = 210, Height = 200, Edge = 3;
    constexpr double Largest = 0.66;
    const Rendering measured =
        Render(job,
               ReadDrawing(fmt::format(
                   "<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"-400 -600 800 800\">{}</svg>", portrait)),
               0.5);
    const double left = measured.left * 2 - 400, top = measured.top * 2 - 600;
    const double width = measured.width * 2, height = measured.height * 2;
    const double zoom = std::min({Largest, (Width - 2 * Edge) / width, (Height - 2 * Edge) / height});
    return fmt::format("<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 {} {}\">"
                       "<g transform=\"translate({} {}) scale({:.3f}) translate({} {})\">{}</g></svg>",
                       Width, Height, Width / 2, Height - Edge, zoom, -left - width / 2, -top - height, portrait);
}

void DrawCards(Job& job, const FigureBook& book)
{
    std::map<std::string, engine::SkeletonRig> rigs;
    for (const auto& [name, rig] : book.Rigs())
        rigs.emplace(name, engine::SkeletonRig(rig));
    std::vector<const Figure*> soldiers;
    for (const Figure& figure : book.Figures())
        if (std::isdigit(static_cast<unsigned char>(figure.name.front())))
            soldiers.push_back(&figure);

    AtlasGroup group{.asset = "Assets/GameMain/Pictures/cards",
                     .pictures = std::vector<AtlasGroup::Picture>(soldiers.size())};
    job.Parallel(soldiers.size(), [&](size_t i) {
        const Figure& figure = *soldiers[i];
        group.pictures[i] = {"PlayerCard/Player_" + figure.name, job.Source("figures/rigs/" + figure.rig + ".yaml"),
                             DrawCard(job, Portrait(book, rigs.at(figure.rig), figure))};
    });
    for (const Figure* figure : soldiers)
        if (const std::string name = AvatarName(figure->name); !name.empty())
            group.pictures.push_back({name, job.Source("figures/rigs/" + figure->rig + ".yaml"),
                                      DrawAvatar(book, rigs.at(figure->rig), *figure)});
    job.Write(group.asset + ".json", PackAtlas(job, group).dump());
}

void DrawEquipment(Job& job, const FigureBook& book)
{
    const engine::SkeletonRig rig(book.Rigs().at("equipment"));
    AtlasGroup group{.asset = "Assets/GameMain/Pictures/items"};
    for (const Figure& figure : book.Figures())
        if (IsEquipment(figure))
            group.pictures.push_back(
                {figure.name, job.Source("figures/equipment.yaml"), DrawEquipment(book, rig, figure)});
    job.Write(group.asset + ".json", PackAtlas(job, group).dump());
}

// Every start reads the figures. Scenes and portraits are large and rare, so they have a file of their own.
void WriteFigures(Job& job, const FigureBook& book, bool rare)
{
    std::vector<const Figure*> figures;
    for (const Figure& figure : book.Figures())
        if (book.IsRare(figure.rig) == rare && !IsEquipment(figure))
            figures.push_back(&figure);
    const Wardrobe wardrobe(job, book, figures);
    Json result = {{"pictures", wardrobe.Describe()}, {"rigs", Json::object()}, {"figures", Json::object()}};
    for (const auto& [name, rig] : book.Rigs())
        if (book.IsRare(name) == rare)
            result["rigs"][name] = rig;
    for (const Figure* figure : figures)
        result["figures"][figure->name] = Describe(book, *figure, wardrobe);
    job.Write(fmt::format("Assets/GameMain/Figures/{}.json", rare ? "Scenes" : "Figures"), result.dump());
    wardrobe.Pack();
}

} // namespace

void CompileFigures(Job& job)
{
    const FigureBook book(job);
    WriteFigures(job, book, false);
    WriteFigures(job, book, true);
    DrawCards(job, book);
    if (book.Rigs().contains("equipment"))
        DrawEquipment(job, book);
}

} // namespace content
