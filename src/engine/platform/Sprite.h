#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Math.h"

struct SDL_Texture;

namespace engine
{

// A texture in the memory of the graphics device. Empty while its picture is still being read.
struct Texture
{
    std::string file;
    SDL_Texture* handle = nullptr;
    int width = 0, height = 0;
    bool requested = false;
    bool alone = false; // holds one big picture, and is dropped when nobody shows it any more
    bool ofAge = false; // stays until the player leaves the age that it belongs to
    bool wasLeft = false; // he has: it goes as soon as nobody shows it any more
    int users = 0;
};

// A picture, or a part of a figure: a place on a texture. Sizes are in pixels of the reference screen, of which 100 make
// one unit in the world.
struct Sprite
{
    std::string name;
    Texture* texture = nullptr;
    Vec2 size;                   // the whole picture
    Rect crop;                   // the part of it that is not transparent, from the bottom left
    Rect uv;                     // where that part is on the texture: min is its top left
    Vec2 pivot{0.5f, 0.5f};      // as a share of the picture
    std::array<float, 4> border; // left, bottom, right, top; all 0 for a plain picture
    Rect white, grey;            // copies of the same shape for flashes and stone; empty where there are none
};

// Keeps a sprite's texture in memory while something shows it.
class SpriteRef
{
public:
    SpriteRef() = default;
    SpriteRef(const Sprite* sprite);
    SpriteRef(const SpriteRef& other) : SpriteRef(other.m_Sprite) {}
    SpriteRef& operator=(SpriteRef other) noexcept
    {
        std::swap(m_Sprite, other.m_Sprite);
        return *this;
    }
    ~SpriteRef();

    const Sprite* Get() const { return m_Sprite; }
    const Sprite* operator->() const { return m_Sprite; }
    const Sprite& operator*() const { return *m_Sprite; }
    explicit operator bool() const { return m_Sprite; }

private:
    const Sprite* m_Sprite = nullptr;
};

// All pictures that the content compiler has packed, by their path below content/art, without ending.
class Sprites
{
public:
    // Reads the indexes of all packs. Textures are read as soon as something needs them; off screen only from the first
    // drawn frame on, since most plays and tests never draw one.
    static void Open(bool offscreen);
    static void BeforeDrawing();
    static const Sprite* Find(std::string_view name);

    // Drops the textures that need not stay and that nobody shows any more, once a frame.
    static void Update();

    // From now on this goes for the textures of all ages.
    static void LeaveAge();

    // Gives back all textures, before the window closes.
    static void Close();

    static size_t TextureCount(); // that are read, or will be
};

} // namespace engine
