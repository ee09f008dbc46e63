/*
 * Turns the book of figures into the game's files: two lists of figures with the textures they
 * wear, the soldiers' cards with the heroes' avatars, and the pictures of equipment.
 * CompileFigures reads the book once and runs these parts side by side, so they share it without
 * changing it. For a list, WriteFigures gathers the figures, a Wardrobe gives each picture they
 * wear a number, Describe writes the figures in terms of these numbers, and Pack puts the pictures
 * into textures. Cards and equipment are drawn as SVG text first and then packed in the same way.
 */
#include "compiler/Age.h"
#include "compiler/Atlas.h"
#include "compiler/Drawing.h"
#include "compiler/Equipment.h"
#include "compiler/FigureBook.h"
#include "compiler/FigurePortrait.h"
#include "compiler/HeroAvatar.h"
#include "engine/anim/SkeletonRig.h"
#include "engine/base/Json.h"

#include <cmath>
#include <deque>
#include <fmt/format.h>
#include <functional>

namespace content
{
namespace
{

using Json = nlohmann::ordered_json;

// The pictures that figures wear, each of them once.
class Wardrobe
{
public:
    // Keeps references to the book and the list of wearers, so both must outlive the wardrobe and
    // the list must not change.
    Wardrobe(Job& job, const FigureBook& book, const std::vector<const Figure*>& wearers)
        : m_Job(job), m_Book(book), m_Wearers(wearers)
    {
        // First collects the pictures, so that one worn by several figures counts once, then
        // numbers them in the order of the map. The numbers are final only after the second loop.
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
        // Goes through the map in the order of the numbering, so entry 5 describes the picture
        // with place 5. If three colours of a part have the places 4, 5 and 6, each of their
        // entries names 4 as the second value.
        Json list = Json::array();
        for (const auto& [picture, place] : m_Places)
            list.push_back({picture.Name(), m_Places.at(First(picture))});
        return list;
    }

    void Pack() const
    {
        std::map<std::pair<int, std::string>, AtlasGroup> groups; // by age and name of the texture
        std::map<int, std::filesystem::path> files;               // where the people of each age stand
        // A picture goes into the texture of the first wearer that has it; later wearers add
        // nothing, even when their own texture is another one.
        std::set<FigurePicture> packed;
        for (const Figure* figure : m_Wearers) {
            const FigureTexture texture = m_Book.Texture(*figure);
            AtlasGroup& group = groups[{texture.age, texture.name}];
            group.asset = "Assets/GameMain/Pictures/" + texture.name;
            group.pixels = texture.pixels;
            group.copies = texture.apart ? 0 : 2;
            group.whileShown = texture.whileShown;
            group.ofAge = texture.age > 0;
            // The entry is made for every texture's age, also when the name of the figure has
            // none, so the lookup by age further down finds one.
            if (std::filesystem::path& file = files[texture.age]; AgeOf(figure->name) > 0)
                file = figure->file;
            for (const auto& [skinName, skin] : figure->skins)
                for (const auto& [slot, picture] : skin)
                    if (packed.insert(picture).second)
                        group.pictures.push_back(
                            {picture.Name(), m_Book.File(picture), m_Book.Draw(picture), First(picture) == picture});
        }
        // Each worker writes only its own element, which needs no lock. Groups without an age
        // leave theirs empty, and those are erased before the note is put together.
        std::vector<std::string> shares(groups.size());
        m_Job.Parallel(groups.size(), [&](size_t i) {
            const auto& [texture, group] = *std::next(groups.begin(), static_cast<int>(i));
            const Json index = PackAtlas(m_Job, group);
            m_Job.Write(group.asset + ".json", engine::JsonText(index));
            if (group.ofAge)
                shares[i] = TellShare(files.at(texture.first), index["pages"]);
        });
        std::erase(shares, "");
        if (!shares.empty())
            m_Job.Note(
                fmt::format("What the figures of an age wear fills of its texture: {}", fmt::join(shares, ", ")));
    }

private:
    // A crowd is only drawn in one go when all of it fits one texture.
    std::string TellShare(const std::filesystem::path& file, const Json& pages) const
    {
        // The pages' areas are added up and compared with one page of the largest size: a single
        // page half as wide and half as high as that makes 25 %. Several pages are an error, but
        // the share is still returned for the note.
        double pixels = 0;
        for (const Json& page : pages)
            pixels += page["size"][0].get<double>() * page["size"][1].get<double>();
        const int percent = static_cast<int>(std::ceil(100 * pixels / LargestPage / LargestPage));
        if (pages.size() > 1)
            m_Job.Error(file, 0,
                        fmt::format("what these figures wear does not fit one texture, but takes {} %", percent));
        return fmt::format("{} {} %", file.stem().string(), percent);
    }

    // All colours of a part share the copies of the first one.
    const FigurePicture& First(const FigurePicture& picture) const
    {
        // Finds the entry with the lowest third member for this texture and part. That needs an
        // order which compares texture and part first and puts the empty third member before
        // others. The picture itself must be in the map, or the result could belong to another
        // part.
        return m_Places.lower_bound({picture.texture, picture.part, {}})->first;
    }

    Job& m_Job;
    const FigureBook& m_Book;
    const std::vector<const Figure*>& m_Wearers;
    std::map<FigurePicture, int> m_Places;
};

// Each skin becomes a list that runs parallel to the slots of the rig, with -1 where nothing is
// worn. A reader finds the picture of a slot by its position, so the order of the slots must be
// the same in both.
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
    // The trial drawing is rendered at half size in a view that starts at (-400, -600). Doubling a
    // measure and adding that corner leads back to the portrait's units: a left edge at 100 means
    // -200.
    const Rendering measured =
        Render(job,
               ReadDrawing(fmt::format(
                   "<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"-400 -600 800 800\">{}</svg>", portrait)),
               0.5);
    const double left = measured.left * 2 - 400, top = measured.top * 2 - 600;
    const double width = measured.width * 2, height = measured.height * 2;
    // A figure 250 wide and 400 high could be scaled by 0.66, 0.816 or 0.485; the smallest wins,
    // so it fits both ways. The transform below then puts the middle of its lower edge at (105,
    // 197), three units above the bottom of the card.
    const double zoom = std::min({Largest, (Width - 2 * Edge) / width, (Height - 2 * Edge) / height});
    return fmt::format("<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 {} {}\">"
                       "<g transform=\"translate({} {}) scale({:.3f}) translate({} {})\">{}</g></svg>",
                       Width, Height, Width / 2, Height - Edge, zoom, -left - width / 2, -top - height, portrait);
}

void DrawCards(Job& job, const FigureBook& book)
{
    // Built before the parallel part, which only looks them up.
    std::map<std::string, engine::SkeletonRig> rigs;
    for (const auto& [name, rig] : book.Rigs())
        rigs.emplace(name, engine::SkeletonRig(rig));
    std::vector<const Figure*> soldiers;
    std::vector<const Figure*> heroes;
    // Heroes are sorted out first, because their names begin with a digit too and might otherwise
    // pass as soldiers.
    for (const Figure& figure : book.Figures())
        if (!AvatarName(figure.name).empty())
            heroes.push_back(&figure);
        else if (std::isdigit(static_cast<unsigned char>(figure.name.front())) && figure.age > 0)
            soldiers.push_back(&figure);

    // The list has its full size from the start, so each worker can fill its own place. Heroes are
    // appended only after the parallel part, since growing the list meanwhile would move its
    // elements.
    AtlasGroup group{.asset = "Assets/GameMain/Pictures/cards",
                     .pictures = std::vector<AtlasGroup::Picture>(soldiers.size())};
    job.Parallel(soldiers.size(), [&](size_t i) {
        const Figure& figure = *soldiers[i];
        group.pictures[i] = {"PlayerCard/Player_" + figure.name, job.Source("figures/rigs/" + figure.rig + ".yaml"),
                             DrawCard(job, Portrait(book, rigs.at(figure.rig), figure))};
    });
    for (const Figure* hero : heroes)
        group.pictures.push_back({AvatarName(hero->name), job.Source("figures/rigs/" + hero->rig + ".yaml"),
                                  DrawAvatar(book, rigs.at(hero->rig), *hero)});
    for (const AtlasGroup& cards : SplitByAge(group))
        job.Write(cards.asset + ".json", engine::JsonText(PackAtlas(job, cards)));
}

void DrawEquipment(Job& job, const FigureBook& book)
{
    if (!book.Rigs().contains("equipment"))
        return;
    const engine::SkeletonRig rig(book.Rigs().at("equipment"));
    AtlasGroup group{.asset = "Assets/GameMain/Pictures/items"};
    for (const Figure& figure : book.Figures())
        if (IsEquipment(figure))
            group.pictures.push_back(
                {figure.name, job.Source("figures/equipment.yaml"), DrawEquipment(book, rig, figure)});
    job.Write(group.asset + ".json", engine::JsonText(PackAtlas(job, group)));
}

// Every start reads the figures. Scenes and portraits are large and rare, so they have a file of their own.
void WriteFigures(Job& job, const FigureBook& book, bool rare)
{
    // Gathered from the whole book, not just from the figures of this file, so a figure in crowds
    // gets a copy for each age that occurs anywhere.
    std::set<int> ages;
    for (const Figure& figure : book.Figures())
        if (const int age = book.Texture(figure).age)
            ages.insert(age);
    std::vector<const Figure*> figures;
    // A deque leaves its elements where they are when it grows at the end; in a vector, the
    // pointers kept in the list would go stale.
    std::deque<Figure> inCrowds; // once for each age, as 19912/1, 19912/2 …
    for (const Figure& figure : book.Figures()) {
        if (book.IsRare(figure.rig) != rare || IsEquipment(figure))
            continue;
        if (!figure.isInCrowds)
            figures.push_back(&figure);
        else
            for (const int age : ages)
                figures.push_back(&inCrowds.emplace_back(book.InAge(figure, age)));
    }
    const Wardrobe wardrobe(job, book, figures);
    Json result = {{"pictures", wardrobe.Describe()}, {"rigs", Json::object()}, {"figures", Json::object()}};
    for (const auto& [name, rig] : book.Rigs())
        if (book.IsRare(name) == rare)
            result["rigs"][name] = rig;
    // Copies for crowds are filed under the name that InAge gave them, so these names have to
    // differ by age.
    for (const Figure* figure : figures)
        result["figures"][figure->name] = Describe(book, *figure, wardrobe);
    job.Write(fmt::format("Assets/GameMain/Figures/{}.json", rare ? "Scenes" : "Figures"), engine::JsonText(result));
    wardrobe.Pack();
}

} // namespace

void CompileFigures(Job& job)
{
    const FigureBook book(job);
    const std::function<void()> parts[] = {
        [&] { WriteFigures(job, book, false); },
        [&] { WriteFigures(job, book, true); },
        [&] { DrawCards(job, book); },
        [&] { DrawEquipment(job, book); },
    };
    // The parts call Parallel themselves, so it has to work when nested.
    job.Parallel(std::size(parts), [&](size_t i) { parts[i](); });
}

} // namespace content
