/*
 * Turns anchors, pivot, anchored position and size difference into the object's local position and
 * size. Each setter stores its input and ends in Update, which repeats itself for the children
 * when the rectangle they are placed in has changed.
 */
#include "engine/scene/RectTransform.h"

#include "engine/scene/SceneObject.h"

namespace engine
{

void RectTransform::SetAnchors(Vec2 min, Vec2 max)
{
    m_AnchorMin = min;
    m_AnchorMax = max;
    Update();
}

void RectTransform::SetPivot(Vec2 pivot)
{
    m_Pivot = pivot;
    Update();
}

void RectTransform::SetAnchoredPosition(Vec2 position)
{
    m_AnchoredPosition = position;
    Update();
}

void RectTransform::SetSizeDelta(Vec2 difference)
{
    m_SizeDelta = difference;
    Update();
}

void RectTransform::SetSize(Vec2 size)
{
    // With 200 between the anchors and a difference of -20 the size is 180; asking for 150 gives
    // -20 + 150 - 180 = -50, and 200 - 50 is 150.
    SetSizeDelta(m_SizeDelta + size - m_Size);
}

void RectTransform::Stretch()
{
    m_AnchorMin = m_AnchoredPosition = m_SizeDelta = {0, 0};
    m_AnchorMax = {1, 1};
    Update();
}

std::array<Vec3, 4> RectTransform::WorldCorners() const
{
    const Matrix& world = m_Object.WorldMatrix();
    const engine::Rect local = LocalRect();
    return {world.Point(Vec3(local.min)), world.Point(Vec3(local.min.x, local.max.y)), world.Point(Vec3(local.max)),
            world.Point(Vec3(local.max.x, local.min.y))};
}

Vec3 RectTransform::WorldCenter() const
{
    return m_Object.WorldMatrix().Point(Vec3(LocalRect().Center()));
}

void RectTransform::Update()
{
    const RectTransform* parent = m_Object.Parent() ? m_Object.Parent()->Rect() : nullptr;
    const engine::Rect space = parent ? parent->LocalRect() : engine::Rect();
    const Vec2 min = space.min + m_AnchorMin * space.Size(), max = space.min + m_AnchorMax * space.Size();

    const Vec2 place = min + (max - min) * m_Pivot + m_AnchoredPosition;
    if (place != m_Object.m_Position.XY()) {
        // Written directly, because SetLocalPosition would add the move to m_AnchoredPosition as
        // well.
        m_Object.m_Position = {place, m_Object.m_Position.z};
        m_Object.PlaceChanged();
    }

    const Vec2 size = max - min + m_SizeDelta;
    const bool resized = size != std::exchange(m_Size, size);
    // Compares the rectangle and not just the size: a new pivot shifts it around the origin
    // without resizing it, and the children must follow.
    if (const engine::Rect local = LocalRect(); local != std::exchange(m_Known, local))
        for (const auto& child : m_Object.Children())
            if (child->Rect())
                child->Rect()->Update();
    if (resized)
        for (const auto& component : m_Object.Components())
            component->OnRectChanged();
}

} // namespace engine
