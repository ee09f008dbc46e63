/*
 * Draws a sprite over its object's rectangle, whole or in part. Describe reads the settings; Draw
 * settles the rectangle, and SliceCuts finds four cuts along each axis. From these come either
 * nine cells for DrawCell or the outline for DrawSlice. Both take their texture coordinates from
 * TextureAt, which expects pixels of the uncropped picture.
 */
#include "engine/ui/Image.h"

#include "engine/base/Log.h"
#include "engine/scene/Fields.h"

#include <algorithm>
#include <array>

namespace engine
{
namespace
{

// Where the picture is cut along one axis, in its own pixels and in the rectangle: its outer edges and its borders.
struct SliceCuts
{
    std::array<float, 4> picture, place;

    // With size 100, borders of 20, no crop, a place from 0 to 220 and scale 1, the cuts 0, 20,
    // 80, 100 land on 0, 20, 200, 220: the middle is stretched by 3. If the crop begins at pixel
    // 5, the first cut lands on 5 and the trimmed rim stays free.
    SliceCuts(float size, float low, float high, float cropMin, float cropMax, float placeMin, float placeMax,
              float scale)
        : picture{cropMin, std::max(low, cropMin), std::min(size - high, cropMax), cropMax}
    {
        const float innerMin = placeMin + low * scale, innerMax = placeMax - high * scale;
        // Borders that take up the whole picture leave no middle, and the division would be by
        // zero.
        const float stretch = size > low + high ? (innerMax - innerMin) / (size - low - high) : 0;
        for (size_t i = 0; i < picture.size(); ++i) {
            const float at = picture[i];
            place[i] = at < low           ? placeMin + at * scale
                       : at > size - high ? placeMax - (size - at) * scale
                                          : innerMin + (at - low) * stretch;
        }
    }
};

// Where a pixel of the picture, counted from its bottom left, lies on the texture. Never outside of it by a rounding: a
// texture that would have to repeat is not drawn at all.
Vec2 TextureAt(const Sprite& sprite, Vec2 pixel)
{
    const Rect &crop = sprite.crop, &uv = sprite.uv;
    const Vec2 share((pixel.x - crop.min.x) / crop.Size().x, (pixel.y - crop.min.y) / crop.Size().y);
    // Pixels count upwards but the texture's rows downwards, so y runs from uv.max to uv.min.
    return {std::clamp(Lerp(uv.min.x, uv.max.x, share.x), uv.min.x, uv.max.x),
            std::clamp(Lerp(uv.max.y, uv.min.y, share.y), uv.min.y, uv.max.y)};
}

// Draws the part of a picture between two cuts, as far as it is visible.
void DrawCell(DrawList& list, const Sprite& sprite, const Matrix& world, Rect place, Rect picture, const Rect& visible,
              const Color& color)
{
    // Without a border two cuts coincide and the cell is empty; leaving here also keeps the next
    // division from zero.
    if (place.max.x <= place.min.x || place.max.y <= place.min.y)
        return;
    const Vec2 pixels(picture.Size().x / place.Size().x, picture.Size().y / place.Size().y);
    const Rect whole = place;
    place.min = {std::max(place.min.x, visible.min.x), std::max(place.min.y, visible.min.y)};
    place.max = {std::min(place.max.x, visible.max.x), std::min(place.max.y, visible.max.y)};
    if (place.max.x <= place.min.x || place.max.y <= place.min.y)
        return;
    // The maximum goes first, as it is measured from the old picture.min. A cell from 0 to 200
    // with the pixels 20 to 80, visible up to 50, ends at pixel 20 + 50 * 0.3 = 35.
    picture.max = picture.min + (place.max - whole.min) * pixels;
    picture.min += (place.min - whole.min) * pixels;

    const Vec2 low = TextureAt(sprite, picture.min), high = TextureAt(sprite, picture.max);
    list.Quad(*sprite.texture, world, place, {{low.x, high.y}, {high.x, low.y}}, color);
}

// A part of the picture like the slice of a cake, clockwise from the top.
void DrawSlice(DrawList& list, const Sprite& sprite, const Matrix& world, const Rect& place, float amount,
               const Color& color)
{
    if (amount <= 0)
        return;
    // Enough for the longest outline: the centre, five turns and the end, which make five
    // triangles.
    std::array<DrawList::Corner, 7> corners;
    std::array<int, 15> indices;
    const auto corner = [&](Vec2 share) {
        const Vec2 pixel = sprite.crop.min + share * sprite.crop.Size();
        return DrawList::Corner{world.Point(place.min + share * place.Size()), TextureAt(sprite, pixel), color};
    };
    // Around the edge in eighths: the top's middle, the four corners, and the point where the slice ends.
    constexpr std::array<std::pair<float, Vec2>, 5> turns = {
        {{0, {0.5f, 1}}, {0.125f, {1, 1}}, {0.375f, {1, 0}}, {0.625f, {0, 0}}, {0.875f, {0, 1}}}};
    int count = 0;
    corners[count++] = corner({0.5f, 0.5f});
    for (const auto& [turn, share] : turns)
        if (turn < amount)
            corners[count++] = corner(share);
    // Dividing by the longer component puts the end on the rectangle's edge instead of on a
    // circle. An amount of 0.25 gives the direction (1, 0) and the reach 0.5, so the slice ends at
    // (1, 0.5), the middle of the right side.
    const Vec2 direction(std::sin(amount * 2 * Pi), std::cos(amount * 2 * Pi));
    const float reach = 0.5f / std::max(std::abs(direction.x), std::abs(direction.y));
    corners[count++] = corner(Vec2(0.5f, 0.5f) + direction * reach);

    // A fan around the centre: four corners give the triangles 0 1 2 and 0 2 3.
    for (int i = 0; i + 2 < count; ++i) {
        indices[i * 3] = 0;
        indices[i * 3 + 1] = i + 1;
        indices[i * 3 + 2] = i + 2;
    }
    list.Triangles(*sprite.texture, {corners.data(), static_cast<size_t>(count)},
                   {indices.data(), static_cast<size_t>(count - 2) * 3});
}

} // namespace

REGISTER_COMPONENT(Image);

void Image::Describe(Fields& f)
{
    static constexpr std::array<std::string_view, 4> fills = {"", "horizontal", "vertical", "radial"};
    // The negative red tells a template without a colour from one that names white or any other.
    constexpr Color unsaid{-1, 0, 0, 0};
    Color color = unsaid;
    std::string fill;
    f("sprite", m_Sprite);
    f("color", color);
    f("fill", fill);
    f("amount", m_Amount);
    f("fit", m_Fits);
    f("touch", m_TakesTouches);

    if (color != unsaid) {
        m_Color = color;
        if (!m_Sprite)
            m_Sprite = Sprites::Find("ui/white");
    }
    // The names stand in the order of the enum, so the position found is the value. An empty name
    // is found too, but keeps the fill that is already set.
    if (const auto found = std::ranges::find(fills, fill); found != fills.end())
        m_Fill = fill.empty() ? m_Fill : static_cast<Fill>(found - fills.begin());
    else
        Log::Warning("An image can not be filled '{0}'.", fill);
}

void Image::OnCreated()
{
    Object().AddRect();
}

bool Image::IsHit(Vec2 pixels) const
{
    return m_TakesTouches && TouchTarget::IsHit(pixels);
}

void Image::Draw(DrawList& list)
{
    if (!m_Sprite || m_Amount <= 0)
        return;
    const Matrix& world = Object().WorldMatrix();
    Rect place = Object().Rect()->LocalRect();
    if (m_Fits) {
        // The smaller ratio makes both sides fit: a picture of 100 by 50 in a square of 200 gets
        // share 2 and becomes 200 by 100. The local origin is the pivot, so a pivot of 0.5 puts it
        // from -50 to 50 in height.
        const float share = std::min(place.Size().x / m_Sprite->size.x, place.Size().y / m_Sprite->size.y);
        const Vec2 pivot = Object().Rect()->Pivot(), fitting = m_Sprite->size * share;
        place = {-(pivot * fitting), (Vec2(1, 1) - pivot) * fitting};
    }
    const Vec2 size = place.Size();
    const Color color = m_Color * m_Tint;

    // Corners keep their size until the rectangle is too small for them.
    const auto [left, bottom, right, top] = m_Sprite->border;
    // Both axes share one scale, so corners keep their proportions. Borders of 20 and 20 in a
    // width of 30 get 0.75, or 15 each. The lower bound of 1 avoids a division by zero without
    // borders.
    const float scale = std::min({1.0f, size.x / std::max(left + right, 1.0f), size.y / std::max(bottom + top, 1.0f)});
    const Rect& crop = m_Sprite->crop;
    const SliceCuts x(m_Sprite->size.x, left, right, crop.min.x, crop.max.x, place.min.x, place.max.x, scale);
    const SliceCuts y(m_Sprite->size.y, bottom, top, crop.min.y, crop.max.y, place.min.y, place.max.y, scale);
    // A slice uses just the outermost cuts, so borders stretch with the rest; a full amount goes
    // through the cells below.
    if (m_Fill == Fill::Radial && m_Amount < 1) {
        DrawSlice(list, *m_Sprite, world, {{x.place[0], y.place[0]}, {x.place[3], y.place[3]}}, m_Amount, color);
        return;
    }

    // A partial fill cuts the finished picture off and doesn't squeeze it.
    Rect visible = place;
    if (m_Fill == Fill::Horizontal)
        visible.max.x = Lerp(place.min.x, place.max.x, m_Amount);
    else if (m_Fill == Fill::Vertical)
        visible.max.y = Lerp(place.min.y, place.max.y, m_Amount);
    for (size_t row = 0; row < 3; ++row)
        for (size_t column = 0; column < 3; ++column)
            DrawCell(list, *m_Sprite, world, {{x.place[column], y.place[row]}, {x.place[column + 1], y.place[row + 1]}},
                     {{x.picture[column], y.picture[row]}, {x.picture[column + 1], y.picture[row + 1]}}, visible,
                     color);
}

} // namespace engine
