#pragma once

#include "engine/base/Math.h"
#include "engine/platform/Sprite.h"

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

struct SDL_Renderer;
struct SDL_Vertex;

namespace engine
{

// Where a point of the space being drawn lies in the window, in pixels from the top left.
struct View
{
    Vec2 scale{1, -1}, offset;

    Vec2 Point(Vec2 p) const { return offset + p * scale; }
};

// The textured triangles of one frame, gathered in as few batches as their order allows: a picture may join an earlier
// batch of its texture when nothing in between lies where it goes.
class DrawList
{
public:
    DrawList();
    ~DrawList();

    void Begin(int width, int height);

    void SetView(const View& view) { m_View = view; }
    const View& GetView() const { return m_View; }

    // Multiplies what follows.
    void SetAlpha(float alpha) { m_Alpha = alpha; }
    float Alpha() const { return m_Alpha; }

    // Cuts off what follows outside a rectangle of the space being drawn; none: the window.
    void SetClip(const Rect* clip);

    // A sprite drawn over a rectangle of local space: bottom left, bottom right, top right, top left become its corners.
    void Quad(const Texture& texture, const Matrix& place, const Rect& local, const Rect& uv, const Color& color);

    // A whole picture at its own size, its pivot at the origin of local space, `perUnit` pixels to the unit.
    void Picture(const Sprite& sprite, const Matrix& place, const Color& color, float perUnit = 1)
    {
        Copy(sprite, sprite.uv, place, color, perUnit);
    }
    // The same with another part of the texture, such as the sprite's white copy.
    void Copy(const Sprite& sprite, const Rect& uv, const Matrix& place, const Color& color, float perUnit = 1);

    // Any shape. Corners are in the space being drawn.
    struct Corner
    {
        Vec2 at, uv;
        Color color;
    };
    void Triangles(const Texture& texture, std::span<const Corner> corners, std::span<const int> indices);

    // Once everything is there: what lies free until the next batch of its texture is drawn with that one.
    void JoinLater();

    void Submit(SDL_Renderer* renderer);

    size_t BatchCount() const { return m_Used; }
    size_t TriangleCount() const;

private:
    static constexpr Rect Nowhere{{1e9f, 1e9f}, {-1e9f, -1e9f}}; // to be extended

    // Where a batch lies: within these bounds, in pixels, and in these cells of a grid over the window.
    struct Coverage
    {
        Rect bounds = Nowhere;
        std::array<uint64_t, 128> rows{};

        bool Touches(const Coverage& other) const;
    };
    struct Batch;

    // The batch for something that covers this part of the window, in pixels.
    Batch& BatchFor(const Texture& texture, const Rect& bounds);
    void Add(const Texture& texture, const SDL_Vertex* corners, int count, const int* indices, int indexCount);
    void AddClipped(const Texture& texture, const SDL_Vertex* triangle);

    std::vector<std::unique_ptr<Batch>> m_Batches; // kept with their memory from frame to frame
    size_t m_Used = 0;
    View m_View;
    float m_Alpha = 1;
    float m_Width = 0, m_Height = 0;
    bool m_Clipping = false;
    Rect m_Clip; // in window pixels, y down
};

} // namespace engine
