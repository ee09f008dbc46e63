/*
 * Gathers a frame's textured triangles into batches, one draw call each, and changes their order
 * only where they don't touch. After Begin come view, alpha and clip, which act on what is added
 * later; Quad and Triangles turn corners into window pixels and pass them to Add, which drops,
 * cuts or stores them in the batch that BatchFor picks. Each batch keeps its coverage as bounds
 * and grid cells, from which BatchFor and JoinLater tell what may change places. JoinLater belongs
 * between the last addition and Submit. Batches hold plain pointers to textures, so these must
 * live until Submit.
 */
#include "engine/draw/DrawList.h"

#include <SDL_render.h>
#include <algorithm>
#include <cstring>

namespace engine
{
namespace
{

// Each column is a bit of a uint64_t and each row an entry of Coverage::rows, so these counts
// change only together with those types.
constexpr int Columns = 64, Rows = 128;

// How far back a picture may travel to join a batch of its texture.
constexpr size_t LookBack = 12;

constexpr int QuadIndices[] = {0, 1, 2, 0, 2, 3};

SDL_Color ToSDL(const Color& c, float alpha)
{
    const auto byte = [](float v) { return static_cast<Uint8>(Clamp01(v) * 255 + 0.5f); };
    return {byte(c.r), byte(c.g), byte(c.b), byte(c.a * alpha)};
}

void Extend(Rect& bounds, const Rect& by)
{
    bounds.min = {std::min(bounds.min.x, by.min.x), std::min(bounds.min.y, by.min.y)};
    bounds.max = {std::max(bounds.max.x, by.max.x), std::max(bounds.max.y, by.max.y)};
}

struct Cells
{
    int top, bottom;
    uint64_t columns;

    Cells(const Rect& bounds, float width, float height)
    {
        const auto cell = [](float place, float size, int count) {
            return std::clamp(static_cast<int>(place * count / size), 0, count - 1);
        };
        top = cell(bounds.min.y, height, Rows);
        bottom = cell(bounds.max.y, height, Rows);
        const int left = cell(bounds.min.x, width, Columns), right = cell(bounds.max.x, width, Columns);
        // Sets the bits from left to right: 2 to 4 gives 32 - 4 = 28, binary 11100. With right at
        // 63 the first term becomes 0, and the unsigned subtraction wraps to just the bits from
        // left to 63.
        columns = (uint64_t{2} << right) - (uint64_t{1} << left);
    }
};

} // namespace

struct DrawList::Batch
{
    const Texture* texture = nullptr;
    std::vector<SDL_Vertex> vertices;
    std::vector<int> indices;
    Coverage coverage;
};

// Defined here, where Batch is complete, because the unique_ptrs must be able to destroy it.
DrawList::DrawList() = default;
DrawList::~DrawList() = default;

void DrawList::Begin(int width, int height)
{
    // Clearing keeps the vectors' memory. Batches from m_Used on are empty already, since
    // JoinLater empties one before putting it there.
    for (size_t i = 0; i < m_Used; ++i) {
        m_Batches[i]->vertices.clear();
        m_Batches[i]->indices.clear();
        m_Batches[i]->coverage = {};
    }
    m_Used = 0;
    m_Width = static_cast<float>(width);
    m_Height = static_cast<float>(height);
    m_View = {};
    m_Alpha = 1;
    m_Clipping = false;
}

void DrawList::SetClip(const Rect* clip)
{
    m_Clipping = clip;
    if (!clip)
        return;
    // The clip becomes pixels by the view of this moment, so the view has to be set first; a later
    // one doesn't move it. A view that flips y swaps top and bottom, hence the new min and max.
    const Vec2 a = m_View.Point(clip->min), b = m_View.Point(clip->max);
    m_Clip = {{std::min(a.x, b.x), std::min(a.y, b.y)}, {std::max(a.x, b.x), std::max(a.y, b.y)}};
}

void DrawList::Quad(const Texture& texture, const Matrix& place, const Rect& local, const Rect& uv, const Color& color)
{
    const SDL_Color tint = ToSDL(color, m_Alpha);
    if (tint.a == 0 || !texture.handle)
        return;
    const auto corner = [&](float x, float y, float u, float v) {
        const Vec2 at = m_View.Point(place.Point(Vec2(x, y)));
        return SDL_Vertex{{at.x, at.y}, tint, {u, v}};
    };
    // Texture v runs down while local y runs up, so the lower corners take uv.max.y.
    const SDL_Vertex corners[] = {corner(local.min.x, local.min.y, uv.min.x, uv.max.y),
                                  corner(local.max.x, local.min.y, uv.max.x, uv.max.y),
                                  corner(local.max.x, local.max.y, uv.max.x, uv.min.y),
                                  corner(local.min.x, local.max.y, uv.min.x, uv.min.y)};
    Add(texture, corners, 4, QuadIndices, 6);
}

void DrawList::Copy(const Sprite& sprite, const Rect& uv, const Matrix& place, const Color& color, float perUnit)
{
    // The pivot is a fraction of the size. With size 100, pivot 0.5 and a crop from 10 to 90, 10
    // pixels per unit give -4 to 4.
    const Vec2 pivot = sprite.pivot * sprite.size;
    Quad(*sprite.texture, place, {(sprite.crop.min - pivot) / perUnit, (sprite.crop.max - pivot) / perUnit}, uv, color);
}

void DrawList::Triangles(const Texture& texture, std::span<const Corner> corners, std::span<const int> indices)
{
    if (!texture.handle)
        return;
    // Kept between calls for its memory; Add copies the corners, so the next call may overwrite
    // them.
    static std::vector<SDL_Vertex> vertices;
    vertices.clear();
    for (const Corner& corner : corners) {
        const Vec2 at = m_View.Point(corner.at);
        vertices.push_back({{at.x, at.y}, ToSDL(corner.color, m_Alpha), {corner.uv.x, corner.uv.y}});
    }
    Add(texture, vertices.data(), static_cast<int>(vertices.size()), indices.data(), static_cast<int>(indices.size()));
}

void DrawList::Add(const Texture& texture, const SDL_Vertex* corners, int count, const int* indices, int indexCount)
{
    Rect bounds = Nowhere;
    for (int i = 0; i < count; ++i) {
        const SDL_FPoint at = corners[i].position;
        Extend(bounds, {{at.x, at.y}, {at.x, at.y}});
    }
    const Rect visible = m_Clipping ? m_Clip : Rect{{0, 0}, {m_Width, m_Height}};
    if (!bounds.Overlaps(visible))
        return;

    const bool cut = m_Clipping && (bounds.min.x < m_Clip.min.x || bounds.min.y < m_Clip.min.y ||
                                    bounds.max.x > m_Clip.max.x || bounds.max.y > m_Clip.max.y);
    if (cut) {
        for (int i = 0; i + 2 < indexCount; i += 3) {
            const SDL_Vertex triangle[] = {corners[indices[i]], corners[indices[i + 1]], corners[indices[i + 2]]};
            AddClipped(texture, triangle);
        }
        return;
    }

    Batch& batch = BatchFor(texture, bounds);
    // Indices count from the shape's own first corner: behind 10 vertices, 0, 1, 2 become 10, 11,
    // 12.
    const int first = static_cast<int>(batch.vertices.size());
    for (int i = 0; i < count; ++i) {
        // SDL drops a whole batch when a rounding error leads out of the texture.
        const SDL_FPoint uv = corners[i].tex_coord;
        batch.vertices.push_back({corners[i].position, corners[i].color, {Clamp01(uv.x), Clamp01(uv.y)}});
    }
    for (int i = 0; i < indexCount; ++i)
        batch.indices.push_back(first + indices[i]);
}

// Cuts a triangle at the four sides of the clip in turn; what remains is a convex fan.
void DrawList::AddClipped(const Texture& texture, const SDL_Vertex* triangle)
{
    // Each side adds at most one corner to a convex shape, so there are never more than 3 + 4 = 7.
    SDL_Vertex shape[8], next[8];
    int count = 3;
    std::copy_n(triangle, 3, shape);
    for (int side = 0; side < 4 && count > 0; ++side) {
        const auto inside = [&](const SDL_Vertex& v) {
            switch (side) {
            case 0:
                return v.position.x - m_Clip.min.x;
            case 1:
                return m_Clip.max.x - v.position.x;
            case 2:
                return v.position.y - m_Clip.min.y;
            default:
                return m_Clip.max.y - v.position.y;
            }
        };
        int kept = 0;
        for (int i = 0; i < count; ++i) {
            const SDL_Vertex &a = shape[i], &b = shape[(i + 1) % count];
            const float da = inside(a), db = inside(b);
            if (da >= 0)
                next[kept++] = a;
            if ((da >= 0) != (db >= 0)) {
                // The signed distances to the side give the crossing: 3 inside and 1 outside make
                // t = 3 / (3 + 1) = 0.75. One is negative and the other is not, so the divisor
                // can't be 0.
                const float t = da / (da - db);
                next[kept] = a;
                next[kept].position = {Lerp(a.position.x, b.position.x, t), Lerp(a.position.y, b.position.y, t)};
                next[kept++].tex_coord = {Lerp(a.tex_coord.x, b.tex_coord.x, t), Lerp(a.tex_coord.y, b.tex_coord.y, t)};
            }
        }
        std::copy_n(next, kept, shape);
        count = kept;
    }
    if (count < 3)
        return;

    // Claims the whole clip instead of the shape's own bounds: that may prevent a join, but it
    // doesn't break the order.
    Batch& batch = BatchFor(texture, m_Clip);
    const int first = static_cast<int>(batch.vertices.size());
    batch.vertices.insert(batch.vertices.end(), shape, shape + count);
    for (int i = 2; i < count; ++i)
        batch.indices.insert(batch.indices.end(), {first, first + i - 1, first + i});
}

DrawList::Batch& DrawList::BatchFor(const Texture& texture, const Rect& bounds)
{
    const Cells cells(bounds, m_Width, m_Height);
    const auto touches = [&](const Batch& batch) {
        // Small things side by side may share a cell.
        if (!bounds.Overlaps(batch.coverage.bounds))
            return false;
        for (int row = cells.top; row <= cells.bottom; ++row)
            if (batch.coverage.rows[row] & cells.columns)
                return true;
        return false;
    };

    Batch* batch = nullptr; // the earliest possible, so that what follows finds the way free
    // Walks back from the newest batch. A batch of this texture is noted before the overlap test,
    // because joining one that the picture touches is fine: it is drawn after what is there. Going
    // past such a batch is not. With batches of textures A and B, a new A picture clear of B joins
    // the first.
    for (size_t back = 1; back <= std::min(m_Used, LookBack); ++back) {
        Batch& earlier = *m_Batches[m_Used - back];
        if (earlier.texture == &texture)
            batch = &earlier;
        if (touches(earlier))
            break;
    }
    if (!batch) {
        if (m_Used == m_Batches.size())
            m_Batches.push_back(std::make_unique<Batch>());
        batch = m_Batches[m_Used++].get();
        batch->texture = &texture;
    }
    Extend(batch->coverage.bounds, bounds);
    for (int row = cells.top; row <= cells.bottom; ++row)
        batch->coverage.rows[row] |= cells.columns;
    return *batch;
}

bool DrawList::Coverage::Touches(const Coverage& other) const
{
    if (!bounds.Overlaps(other.bounds))
        return false;
    for (size_t row = 0; row < rows.size(); ++row)
        if (rows[row] & other.rows[row])
            return true;
    return false;
}

void DrawList::JoinLater()
{
    // Goes from the back so that a later batch has already taken in what it can: with textures A,
    // B, A, C, A the middle A joins the last, then the first joins both, if nothing lies in the
    // way.
    for (size_t i = m_Used; i-- > 0;) {
        Batch& batch = *m_Batches[i];
        size_t later = i + 1;
        while (later < m_Used && m_Batches[later]->texture != batch.texture &&
               !batch.coverage.Touches(m_Batches[later]->coverage))
            ++later;
        if (later == m_Used || m_Batches[later]->texture != batch.texture)
            continue;

        Batch& next = *m_Batches[later];
        const int first = static_cast<int>(batch.vertices.size());
        // The earlier triangles stay ahead in the buffers and are still drawn first; the merged
        // batch takes the later place, so nothing that was drawn between them changes.
        batch.vertices.insert(batch.vertices.end(), next.vertices.begin(), next.vertices.end());
        for (const int index : next.indices)
            batch.indices.push_back(first + index);
        Extend(batch.coverage.bounds, next.coverage.bounds);
        for (size_t row = 0; row < batch.coverage.rows.size(); ++row)
            batch.coverage.rows[row] |= next.coverage.rows[row];
        next.vertices.clear();
        next.indices.clear();
        next.coverage = {};
        // The emptied one goes behind those that are used, with its memory.
        std::swap(m_Batches[i], m_Batches[later]);
        // After the swap the emptied batch is at i; this moves it to the end of the used ones and
        // keeps the order of the rest.
        std::rotate(m_Batches.begin() + static_cast<long>(i), m_Batches.begin() + static_cast<long>(i) + 1,
                    m_Batches.begin() + static_cast<long>(m_Used));
        --m_Used;
    }
}

void DrawList::Submit(SDL_Renderer* renderer)
{
    for (size_t i = 0; i < m_Used; ++i) {
        const Batch& batch = *m_Batches[i];
        SDL_RenderGeometry(renderer, batch.texture->handle, batch.vertices.data(),
                           static_cast<int>(batch.vertices.size()), batch.indices.data(),
                           static_cast<int>(batch.indices.size()));
    }
}

// Joining moves indices between batches but loses none, so JoinLater doesn't change this count.
size_t DrawList::TriangleCount() const
{
    size_t indices = 0;
    for (size_t i = 0; i < m_Used; ++i)
        indices += m_Batches[i]->indices.size();
    return indices / 3;
}

} // namespace engine
