/*
 * Draws letters into one square texture and remembers for each where it stands there and where it
 * goes beside the pen. Find draws a letter when it is first asked for and afterwards answers from
 * the table. When the texture is full, a new one begins, the table is emptied and the generation
 * rises, so texts built from older masks must be built again. Generation has to be called before
 * Find and Current, because it creates the first texture and replaces one whose renderer has
 * changed.
 */
#include "engine/text/GlyphAtlas.h"

#include <SDL_render.h>
#include <algorithm>
#include <cmath>
#include <ft2build.h>
#include <hb.h>
#include <unordered_map>

#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include "engine/base/Clock.h"
#include "engine/platform/Window.h"

namespace engine
{
namespace
{

constexpr int FirstSide = 1024, LastSide = 4096;

// A texture that fills up again within so many frames was too small.
constexpr uint32_t ShortLife = 600;

// Letters stand in rows; a row holds letters of about one height.
struct Row
{
    // `used` counts the pixels taken from the left; the next letter goes there.
    int top, height, used;
};

struct Page
{
    Texture texture;
    SDL_Renderer* renderer = nullptr;
    uint32_t begun = 0, retired = 0; // frames
    std::vector<Row> rows;
    int free = 0; // below the last row
};

std::unique_ptr<Page> s_Page;
std::vector<std::unique_ptr<Page>> s_Retired;
int s_AtlasGeneration = 0;
std::unordered_map<uint64_t, GlyphMask> s_Masks;

void Destroy(const Page& page)
{
    if (page.texture.handle && page.renderer == Window::Renderer()) // else it went with its renderer
        SDL_DestroyTexture(page.texture.handle);
}

// The frame in which a texture was retired may still draw from it.
void DropRetired()
{
    std::erase_if(s_Retired, [](const std::unique_ptr<Page>& page) {
        const bool unused = Clock::Frame() - page->retired >= 2;
        if (unused)
            Destroy(*page);
        return unused;
    });
}

void Begin(int side)
{
    if (s_Page) {
        s_Page->retired = Clock::Frame();
        s_Retired.push_back(std::move(s_Page));
    }
    // The masks point into the old texture. Letters are drawn again as they are asked for.
    s_Masks.clear();
    ++s_AtlasGeneration;

    s_Page = std::make_unique<Page>();
    s_Page->renderer = Window::Renderer();
    s_Page->begun = Clock::Frame();
    s_Page->texture.width = s_Page->texture.height = side;
    // Without a renderer the page still has a size, so places and masks can be worked out; only
    // the picture is missing.
    if (!s_Page->renderer)
        return;
    s_Page->texture.handle =
        SDL_CreateTexture(s_Page->renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, side, side);
    SDL_SetTextureBlendMode(s_Page->texture.handle, SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(s_Page->texture.handle, SDL_ScaleModeLinear);
}

// A place for a picture, or none when the texture is full.
bool Reserve(int width, int height, SDL_Rect& place)
{
    Page& page = *s_Page;
    Row* best = nullptr;
    for (Row& row : page.rows)
        if (row.height >= height && row.height <= height * 5 / 4 + 2 && row.used + width <= page.texture.width &&
            (!best || row.height < best->height))
            best = &row;
    if (!best) {
        // Rounded up to a multiple of 4, so 21 becomes 24 and letters of nearly the same height
        // can share the row.
        const int rowHeight = (height + 3) / 4 * 4;
        if (page.free + rowHeight > page.texture.height || width > page.texture.width)
            return false;
        page.rows.push_back({page.free, rowHeight, 0});
        page.free += rowHeight;
        best = &page.rows.back();
    }
    place = {best->used, best->top, width, height};
    best->used += width;
    return true;
}

// The letter as FreeType draws it, or its silhouette with a line around it. Empty for a blank.
FT_BitmapGlyph DrawGlyph(const Font& font, uint32_t glyph, int size, int outline)
{
    const FT_Face face = Fonts::Drawn(font);
    FT_Glyph drawn = nullptr;
    // FreeType answers 0 for success, so the first failure ends the chain. Without embedded
    // bitmaps the glyph is an outline, which the stroker needs. FT_Get_Glyph makes a copy that the
    // caller has to free.
    if (!face || FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(size)) ||
        FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) || FT_Get_Glyph(face->glyph, &drawn))
        return nullptr;
    if (outline > 0) {
        static FT_Stroker s_Stroker = nullptr;
        if (!s_Stroker)
            FT_Stroker_New(face->glyph->library, &s_Stroker);
        // The radius is in 64ths of a pixel, so `outline` counts quarters: 4 gives 64, a line one
        // pixel wide around the letter.
        FT_Stroker_Set(s_Stroker, outline * 16, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // Takes the outer border only, which fills to a silhouette, and replaces the glyph in
        // `drawn` by it.
        FT_Glyph_StrokeBorder(&drawn, s_Stroker, false, true);
    }
    // On success the outline is freed and `drawn` becomes the bitmap; on failure it is still the
    // old glyph and must be freed here.
    if (FT_Glyph_To_Bitmap(&drawn, FT_RENDER_MODE_NORMAL, nullptr, true)) {
        FT_Done_Glyph(drawn);
        return nullptr;
    }
    return reinterpret_cast<FT_BitmapGlyph>(drawn);
}

} // namespace

int GlyphAtlas::DrawnSize(float pixels)
{
    const float drawn = pixels < 64 ? pixels * 0.75f + 16 : pixels; // small letters gain by being drawn larger
    // Coarse steps let texts of similar size share their letters. 20 pixels become 31 and then 32;
    // 100 become 104; 300 become 304 and are cut to 256. Both formulas above meet at 64.
    const int step = drawn < 64 ? 4 : drawn < 128 ? 8 : 16;
    return std::clamp(static_cast<int>(std::ceil(drawn / static_cast<float>(step))) * step, 16, 256);
}

const GlyphMask& GlyphAtlas::Find(const Font& font, uint32_t glyph, int size, int outline)
{
    // The parts must not overlap: the glyph has to stay below 2^24, outline and size below 65536,
    // and the font's number below 256.
    const uint64_t key = uint64_t(font.number) << 56 | uint64_t(size) << 40 | uint64_t(outline) << 24 | glyph;
    if (const auto found = s_Masks.find(key); found != s_Masks.end())
        return found->second;

    const FT_BitmapGlyph drawn = DrawGlyph(font, glyph, size, outline);
    GlyphMask mask;
    if (drawn && drawn->bitmap.width > 0) {
        // With a transparent frame of a pixel, half of which is drawn: so the edge fades and nothing of a neighbour
        // shows.
        const int width = static_cast<int>(drawn->bitmap.width) + 2, height = static_cast<int>(drawn->bitmap.rows) + 2;
        SDL_Rect place;
        while (!Reserve(width, height, place)) {
            // A texture of 1024 that fills within 300 frames is followed by one of 2048; after 700
            // frames the side stays, and letters no longer in use make room. The loop ends only
            // when a place is found, so a letter must fit into an empty texture of the last side.
            const bool tooSmall = Clock::Frame() - s_Page->begun < ShortLife;
            Begin(std::min(s_Page->texture.width * (tooSmall ? 2 : 1), LastSide));
        }
        if (s_Page->texture.handle) {
            static std::vector<uint32_t> s_Pixels;
            s_Pixels.assign(static_cast<size_t>(width * height), 0);
            // Blank pixels are white as well, only transparent, so that linear filtering does not
            // mix a dark rim into the edge.
            const uint32_t white = SDL_SwapLE32(0x00ffffff);
            for (int y = 0; y < height; ++y)
                for (int x = 0; x < width; ++x) {
                    const bool inside = x > 0 && y > 0 && x < width - 1 && y < height - 1;
                    const uint32_t alpha = inside ? drawn->bitmap.buffer[(y - 1) * drawn->bitmap.pitch + x - 1] : 0;
                    s_Pixels[static_cast<size_t>(y * width + x)] = white | SDL_SwapLE32(alpha << 24);
                }
            SDL_UpdateTexture(s_Page->texture.handle, &place, s_Pixels.data(), width * 4);
        }
        // Read after the loop, which may have put another texture in place.
        const float side = static_cast<float>(s_Page->texture.width);
        const Vec2 at(static_cast<float>(place.x) + 0.5f, static_cast<float>(place.y) + 0.5f);
        const Vec2 shown(static_cast<float>(width - 1), static_cast<float>(height - 1));
        mask.uv = {at / side, (at + shown) / side};
        // Half a pixel outwards, to match the half frame in `uv`. FreeType measures `top` upwards
        // from the baseline: left 2 and top 14 with a picture of 10 by 14 give x from 1.5 to 12.5
        // and y from -0.5 to 14.5.
        const Vec2 topLeft(static_cast<float>(drawn->left) - 0.5f, static_cast<float>(drawn->top) + 0.5f);
        mask.place = {{topLeft.x, topLeft.y - shown.y}, {topLeft.x + shown.x, topLeft.y}};
    }
    if (drawn)
        FT_Done_Glyph(reinterpret_cast<FT_Glyph>(drawn));
    // Blanks and failures are stored too, so they are not tried again. The reference holds until a
    // new texture begins, which any later Find may cause.
    return s_Masks[key] = mask;
}

int GlyphAtlas::Generation()
{
    if (!s_Page || s_Page->renderer != Window::Renderer())
        Begin(FirstSide);
    if (!s_Retired.empty())
        DropRetired();
    return s_AtlasGeneration;
}

const Texture& GlyphAtlas::Current()
{
    return s_Page->texture;
}

// Must run while the renderer still exists, for Destroy compares with it. The table keeps its old
// masks until the next call of Generation begins a texture and clears it.
void GlyphAtlas::Close()
{
    for (const auto& page : s_Retired)
        Destroy(*page);
    s_Retired.clear();
    if (s_Page)
        Destroy(*s_Page);
    s_Page.reset();
}

} // namespace engine
