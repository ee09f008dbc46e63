/*
 * Draws the darkness as a single list of triangles and takes the touches that fall on it. The hole
 * comes from the controller's rectangle at each drawing, so nothing has to be told when it moves.
 * Clicks are handed to the controller, which decides whether they end the step. Without a
 * controller it neither draws nor takes touches.
 */
#include "guides/GuideMaskImage.h"

#include "engine/platform/Window.h"
#include "engine/ui/Canvas.h"
#include "guides/GuideMaskController.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace Corvane
{

using engine::Color;
using engine::Rect;
using engine::Vec2;

namespace
{

constexpr float MaskAlpha = 0.65f;
constexpr float Roundness = 40, Softness = 6; // pixels of the reference screen
constexpr int CornerSteps = 6;                // a round corner is drawn with that many edges

} // namespace

// Three rings of points around the hole: its edge, where the darkness begins; a little outside, where it is full; and
// the corners of the window, to which each quarter reaches out.
void GuideMaskImage::Draw(engine::DrawList& list)
{
    const engine::Sprite* white = engine::Sprites::Find("ui/white");
    if (!m_Controller || !white)
        return;
    constexpr int pointCount = 4 * (CornerSteps + 1);
    // Every point uses the same texel of the white sprite, so the colour comes from the points
    // alone.
    const Vec2 window = engine::Window::Size(), texel = white->uv.Center();
    const float scale = window.x / engine::Canvas::Reference.x;
    const Rect share = m_Controller->HighlightRect();
    const Rect hole{share.min * window, share.max * window};
    // Never more than half a side, or the round corners of a small hole would overlap: at scale 1
    // a hole of 50 by 200 gets a radius of 25 instead of 40.
    const float radius = std::min({Roundness * scale, hole.Size().x / 2, hole.Size().y / 2});
    const Vec2 corners[] = {
        hole.max, {hole.min.x, hole.max.y}, hole.min, {hole.max.x, hole.min.y}}; // counter-clockwise
    const Vec2 windowCorners[] = {window, {0, window.y}, {0, 0}, {window.x, 0}};
    const Color clear{0, 0, 0, 0}, dark{0, 0, 0, MaskAlpha};

    std::array<engine::DrawList::Corner, pointCount * 2 + 4> points;
    for (int quarter = 0; quarter < 4; ++quarter) {
        const Vec2 inward(quarter == 0 || quarter == 3 ? -radius : radius, quarter < 2 ? -radius : radius);
        for (int step = 0; step <= CornerSteps; ++step) {
            // Quarter 0 turns from 0 to 90 degrees at the upper right, quarter 1 from 90 to 180 at
            // the upper left, in steps of 15. The last point of a quarter and the first of the
            // next share a direction, so the edge between them is a straight side.
            const float angle = (static_cast<float>(quarter) + static_cast<float>(step) / CornerSteps) * engine::Pi / 2;
            const Vec2 direction(std::cos(angle), std::sin(angle));
            const Vec2 edge = corners[quarter] + inward + direction * radius;
            const int at = quarter * (CornerSteps + 1) + step;
            points[at] = {edge, texel, clear};
            points[pointCount + at] = {edge + direction * (Softness * scale), texel, dark};
        }
        points[pointCount * 2 + quarter] = {windowCorners[quarter], texel, dark};
    }

    // Each of the 28 ring points makes three triangles, and each of the four sides one more: 28 *
    // 9 + 12 = 264 indices, which the loop fills exactly.
    std::array<int, pointCount * 9 + 12> indices;
    int count = 0;
    const auto triangle = [&](int a, int b, int c) {
        for (const int index : {a, b, c})
            indices[count++] = index;
    };
    for (int i = 0; i < pointCount; ++i) {
        const int next = (i + 1) % pointCount, quarter = i / (CornerSteps + 1);
        const int outer = pointCount + i, outerNext = pointCount + next;
        triangle(i, outer, outerNext);
        triangle(i, outerNext, next);
        triangle(outer, pointCount * 2 + quarter, outerNext);
        // Point 6 ends quarter 0 and point 7 begins quarter 1; this triangle closes the gap
        // between their two window corners.
        if (next / (CornerSteps + 1) != quarter) // along a side of the hole
            triangle(outerNext, pointCount * 2 + quarter, pointCount * 2 + (quarter + 1) % 4);
    }
    list.Triangles(*white->texture, points, {indices.data(), static_cast<size_t>(count)});
}

bool GuideMaskImage::IsHit(Vec2 pixels) const
{
    const Vec2 window = engine::Window::Size();
    // While the focus closes in LetsThrough refuses everything, so the hole is hit as well.
    return m_Controller && !m_Controller->LetsThrough({pixels.x / window.x, pixels.y / window.y});
}

void GuideMaskImage::OnPointerClick(const engine::Pointer&)
{
    if (m_Controller)
        m_Controller->HandleMaskClick();
}

} // namespace Corvane
