#pragma once

#include <array>

#include "engine/base/Math.h"

namespace engine
{

class SceneObject;

// The rectangle of an object on a screen: a share of the parent's rectangle (the anchors) plus a difference in pixels.
// Everything is up to date at any time; only what layout groups arrange waits for the end of the frame.
class RectTransform
{
public:
    explicit RectTransform(SceneObject& object) : m_Object(object) {}

    Vec2 AnchorMin() const { return m_AnchorMin; }
    Vec2 AnchorMax() const { return m_AnchorMax; }
    void SetAnchors(Vec2 min, Vec2 max);

    // The point, as a share of the rectangle, that is placed, turned and scaled.
    Vec2 Pivot() const { return m_Pivot; }
    void SetPivot(Vec2 pivot);

    // The pivot's distance from its place between the anchors, y up.
    Vec2 AnchoredPosition() const { return m_AnchoredPosition; }
    void SetAnchoredPosition(Vec2 position);

    // What the size adds to the space between the anchors: the whole size when they are one point.
    Vec2 SizeDelta() const { return m_SizeDelta; }
    void SetSizeDelta(Vec2 difference);

    Vec2 Size() const { return m_Size; }
    void SetSize(Vec2 size); // by changing the difference

    // Covers the parent exactly.
    void Stretch();

    // In the object's own space, whose origin is the pivot.
    Rect LocalRect() const { return {-(m_Pivot * m_Size), (Vec2(1, 1) - m_Pivot) * m_Size}; }

    // Bottom left, top left, top right, bottom right.
    std::array<Vec3, 4> WorldCorners() const;
    Vec3 WorldCenter() const;

private:
    friend class SceneObject;

    // Derives size and place from the parent, and passes a change on to the children.
    void Update();

    SceneObject& m_Object;
    Vec2 m_AnchorMin{0.5f, 0.5f}, m_AnchorMax{0.5f, 0.5f}, m_Pivot{0.5f, 0.5f};
    Vec2 m_AnchoredPosition, m_SizeDelta{100, 100};
    Vec2 m_Size{100, 100};
    engine::Rect m_Known; // the local rectangle that the children were placed in
};

} // namespace engine
