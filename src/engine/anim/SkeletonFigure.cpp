/*
 * Builds figures from JSON books and finds them by name. A book makes its rigs first, then the
 * figures, which keep pointers to their rig and its clips. The books are static locals of the
 * lookup, so each is read when first needed and the pointers handed out stay good until the
 * program ends. A lookup tries the main book by plain name, then by name and age, and last the
 * book of scenes.
 */
#include "engine/anim/SkeletonFigure.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/platform/Assets.h"
#include "engine/scene/Fields.h"

#include <algorithm>
#include <map>

namespace engine
{
namespace
{

struct Book
{
    // Figures point into these rigs. A map leaves its entries where they are as it grows, but
    // copying a book would leave the copied figures pointing at the old one's rigs.
    std::map<std::string, SkeletonRig, std::less<>> rigs;
    std::map<std::string, SkeletonFigure, std::less<>> figures;

    explicit Book(std::string_view asset)
    {
        // An error ends the reading and is reported, but the rigs and figures stored before it
        // stay usable.
        try {
            Read(ParseJson(Assets::Read(asset)));
        } catch (const std::exception& error) {
            Assets::Report(asset, error.what());
        }
    }

    void Read(const Json& source)
    {
        std::vector<SkeletonFigure::Picture> pictures;
        for (const Json& picture : source.at("pictures"))
            pictures.push_back({Sprites::Find(picture.at(0).get<std::string>())});
        // The second entry of a picture is an index into this same list and may name a later one,
        // so all sprites must be found first. With ["hat", 2] the copies come from the third
        // picture.
        for (size_t i = 0; i < pictures.size(); ++i)
            pictures[i].copies = pictures[source["pictures"][i].at(1).get<size_t>()].sprite;
        for (const auto& [name, rig] : source.at("rigs").items())
            rigs.emplace(name, SkeletonRig(rig));
        for (const auto& [name, figure] : source.at("figures").items())
            figures.emplace(name,
                            SkeletonFigure(rigs.find(figure.at("rig").get<std::string>())->second, pictures, figure));
    }
};

int s_Age = 1;

} // namespace

SkeletonFigure::SkeletonFigure(const SkeletonRig& rig, const std::vector<Picture>& pictures, const Json& source)
    : m_Rig(&rig), m_Rest(rig.Rest())
{
    // Only the named bones and channels change; the others keep the rig's rest.
    rig.Adjust(m_Rest, source.at("bones"));
    if (const auto tint = source.find("tint"); tint != source.end())
        ParseColor(tint->get<std::string>(), m_Tint);
    // A negative number becomes an empty picture instead of being left out, so that the index in a
    // skin still matches the slot.
    for (const auto& [name, worn] : source.at("skins").items()) {
        Skin& skin = m_Skins.emplace_back(Skin{name, {}});
        for (const int picture : worn)
            skin.pictures.push_back(picture < 0 ? Picture() : pictures.at(picture));
    }
    // A clip that the rig lacks is stored as null. FindClip then returns that null and does not go
    // on to the rig's own clip of the asked name.
    for (const auto& [name, clip] : source.at("clips").items())
        m_Clips.emplace_back(name, rig.FindClip(clip.get<std::string>()));
}

const SkeletonFigure::Skin* SkeletonFigure::FindSkin(std::string_view name) const
{
    for (const Skin& skin : m_Skins)
        if (skin.name == name)
            return &skin;
    return nullptr;
}

std::vector<SpriteRef> SkeletonFigure::TexturesOf(const Skin& skin)
{
    std::vector<SpriteRef> textures;
    // If two sprites share a texture and a third has another, the first and the third are
    // returned.
    for (const Picture& picture : skin.pictures)
        if (picture.sprite && std::ranges::none_of(textures, [&](const SpriteRef& known) {
                return known->texture == picture.sprite->texture;
            }))
            textures.emplace_back(picture.sprite);
    return textures;
}

const SkeletonClip* SkeletonFigure::FindClip(std::string_view name) const
{
    for (const auto& [asked, clip] : m_Clips)
        if (asked == name)
            return clip;
    return m_Rig->FindClip(name);
}

const SkeletonFigure* SkeletonFigure::Find(std::string_view name)
{
    const auto findIn = [](const Book& book, std::string_view name) {
        const auto found = book.figures.find(name);
        return found == book.figures.end() ? nullptr : &found->second;
    };
    static const Book s_Figures("Assets/GameMain/Figures/Figures.json");
    if (const SkeletonFigure* figure = findIn(s_Figures, name))
        return figure;
    // At age 2, "guard" is looked up here as "guard/2". A figure with the plain name has already
    // won.
    if (const SkeletonFigure* inCrowd = findIn(s_Figures, std::string(name) + "/" + std::to_string(s_Age)))
        return inCrowd;
    // Whole scenes take their time to read, and most players never see one again.
    static const std::string s_SceneAsset = "Assets/GameMain/Figures/Scenes.json";
    // This must come before the static below, whose construction reads the whole asset.
    if (name.empty() || !Assets::Exists(s_SceneAsset))
        return nullptr;
    static const Book s_Scenes(s_SceneAsset);
    return findIn(s_Scenes, name);
}

void SkeletonFigure::SetAge(int age)
{
    // Only later lookups see the new age; a figure found before stays the one it was.
    s_Age = age;
}

int SkeletonFigure::Age()
{
    return s_Age;
}

} // namespace engine
