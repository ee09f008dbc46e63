/*
 * Reads the indexes of the packed pictures into a table of sprites, and brings the textures behind
 * them into graphics memory while they are needed. Open fills both tables, after which Find hands
 * out pointers into them. A SpriteRef counts itself on its sprite's texture, and the first one
 * makes Request start the reading. Dropping is left to Update, which looks at those counts and at
 * the marks that LeaveAge sets. Until something is drawn, requests are only noted, and
 * BeforeDrawing makes up for them.
 */
#include "engine/platform/Sprite.h"

#include "engine/base/Json.h"
#include "engine/platform/Assets.h"
#include "engine/platform/Window.h"

#include <SDL_image.h>
#include <map>
#include <sstream>
#include <unordered_map>
#include <vector>

namespace engine
{
namespace
{

constexpr std::string_view CompiledAssets = "compiled.txt", Folder = "Assets/GameMain/Pictures/";

// Sprites and running loads keep the addresses of these entries. A map never moves its entries
// when others are added, so another container must promise the same.
std::map<std::string, Texture> s_Textures; // by file
std::unordered_map<std::string, Sprite> s_Sprites;
bool s_IsDrawn = false;

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// Throws when the picture can't be decoded. The bytes must live until the decoding is done, since
// SDL reads them in place; the 1 makes SDL_image close the stream, also on failure.
Surface ReadPicture(const std::string& file)
{
    const std::string bytes = Assets::Read(file);
    Surface picture(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1), SDL_FreeSurface);
    if (!picture)
        throw std::runtime_error(IMG_GetError());
    if (picture->format->format != SDL_PIXELFORMAT_RGBA32)
        picture = Surface(SDL_ConvertSurfaceFormat(picture.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
    return picture;
}

void Create(Texture& texture, SDL_Surface* picture)
{
    texture.handle = SDL_CreateTextureFromSurface(Window::Renderer(), picture);
    SDL_SetTextureScaleMode(texture.handle, SDL_ScaleModeLinear);
}

void Request(Texture& texture)
{
    // A texture that Update has let stay is still marked as requested, so showing it again reads
    // nothing.
    if (std::exchange(texture.requested, true))
        return;
    texture.wasLeft = false;
    if (!s_IsDrawn)
        return;
    // Shared by both callbacks: the first fills it, the second makes the texture from it.
    const auto picture = std::make_shared<Surface>(nullptr, SDL_FreeSurface);
    Assets::Load([picture, file = texture.file] { *picture = ReadPicture(file); },
                 [picture, &texture] {
                     // Dropped and requested again during a load, a texture has two loads under
                     // way: the first to arrive makes the handle, the second finds it and does
                     // nothing.
                     if (texture.requested && !texture.handle) // else dropped meanwhile, or even read again
                         Create(texture, picture->get());
                 },
                 [file = texture.file](const std::string& reason) { Assets::Report(file, reason); }, true);
}

// As the content compiler lists them, with their sizes: a folder would not tell that one is missing.
std::vector<std::string> ListIndexes()
{
    std::vector<std::string> indexes;
    try {
        std::istringstream list(Assets::Read(CompiledAssets));
        // Only the blanks before the name are skipped, so a name may itself contain some.
        for (std::string size, asset; list >> size && std::getline(list >> std::ws, asset);)
            if (asset.starts_with(Folder) && asset.ends_with(".json"))
                indexes.push_back(asset);
    } catch (const std::exception& error) {
        Assets::Report(CompiledAssets, error.what());
    }
    return indexes;
}

void ReadIndex(const std::string& asset)
{
    const auto index = ParseJsonMap(Assets::Read(asset));
    // In the order of the index, because a sprite names its page by its place in this list.
    std::vector<Texture*> pages;
    for (const auto& page : index.at("pages")) {
        Texture& texture = s_Textures[page.at("file")];
        texture.file = page.at("file");
        texture.width = page.at("size").at(0);
        texture.height = page.at("size").at(1);
        texture.alone = page.value("alone", false);
        texture.ofAge = page.value("age", false);
        pages.push_back(&texture);
    }
    for (const auto& [name, values] : index.at("sprites").items()) {
        Sprite& sprite = s_Sprites[name];
        sprite.name = name;
        sprite.texture = pages.at(values.at("page"));
        const std::array<float, 4> at = values.at("at"), crop = values.at("crop");
        const std::array<float, 2> size = values.at("size");
        const Vec2 page(static_cast<float>(sprite.texture->width), static_cast<float>(sprite.texture->height));
        sprite.size = {size[0], size[1]};
        sprite.crop = {{crop[0], crop[1]}, {crop[0] + crop[2], crop[1] + crop[3]}};
        // From pixels to shares of the page: {256, 128, 64, 32} on a page of 1024 by 512 gives
        // 0.25, 0.25 to 0.3125, 0.3125.
        sprite.uv = {{at[0] / page.x, at[1] / page.y}, {(at[0] + at[2]) / page.x, (at[1] + at[3]) / page.y}};
        if (values.contains("pivot")) {
            const std::array<float, 2> pivot = values["pivot"];
            sprite.pivot = {pivot[0] / size[0], pivot[1] / size[1]};
        }
        sprite.border = values.value("border", sprite.border);
        for (const auto& [key, copy] : {std::pair("white", &sprite.white), {"grey", &sprite.grey}}) {
            if (!values.contains(key))
                continue;
            const std::array<float, 2> place = values[key];
            copy->min = {place[0] / page.x, place[1] / page.y};
            copy->max = copy->min + sprite.uv.Size();
        }
    }
}

} // namespace

SpriteRef::SpriteRef(const Sprite* sprite) : m_Sprite(sprite)
{
    if (sprite && sprite->texture->users++ == 0)
        Request(*sprite->texture);
}

SpriteRef::~SpriteRef()
{
    // Only counts down. A sprite let go and shown again before the next Update keeps its texture.
    if (m_Sprite)
        --m_Sprite->texture->users;
}

void Sprites::Open(bool offscreen)
{
    s_IsDrawn = !offscreen;
    for (const std::string& asset : ListIndexes()) {
        try {
            ReadIndex(asset);
        } catch (const std::exception& error) {
            Assets::Report(asset, error.what());
        }
    }
}

void Sprites::BeforeDrawing()
{
    // Does its work once, and none at all after an Open for the screen.
    if (std::exchange(s_IsDrawn, true))
        return;
    for (auto& [file, texture] : s_Textures) {
        if (!texture.requested)
            continue;
        try {
            Create(texture, ReadPicture(file).get());
        } catch (const std::exception& error) {
            Assets::Report(file, error.what());
        }
    }
}

const Sprite* Sprites::Find(std::string_view name)
{
    const auto found = s_Sprites.find(std::string(name));
    return found == s_Sprites.end() ? nullptr : &found->second;
}

void Sprites::Update()
{
    for (auto& [file, texture] : s_Textures) {
        // An ordinary page stays until Close, even with no users.
        const bool stays = !texture.alone && !texture.wasLeft;
        if (stays || texture.users > 0 || !texture.requested)
            continue;
        SDL_DestroyTexture(std::exchange(texture.handle, nullptr));
        // A picture still being read is then ignored when it arrives.
        texture.requested = false;
    }
}

void Sprites::LeaveAge()
{
    for (auto& [file, texture] : s_Textures)
        texture.wasLeft = texture.ofAge;
}

void Sprites::Close()
{
    for (auto& [file, texture] : s_Textures) {
        if (texture.handle)
            SDL_DestroyTexture(std::exchange(texture.handle, nullptr));
        texture.requested = false;
    }
}

size_t Sprites::TextureCount()
{
    size_t count = 0;
    for (const auto& [file, texture] : s_Textures)
        count += texture.requested;
    return count;
}

} // namespace engine
