/*
 * Places the children of an object in a row, a column or a grid. Enabled layouts enter themselves
 * in s_Layouts, and ArrangeAll goes through that list. Positions are computed anew each time from
 * the children's present sizes, so nothing has to be told when a child changes.
 */
#include "engine/ui/Layout.h"

#include "engine/scene/Fields.h"
#include "engine/text/Fonts.h"

namespace engine
{
namespace
{

// Plain pointers: a layout must pass through OnDisabled before it is destroyed.
std::vector<Layout*> s_Layouts;

// The size that a child takes up in its parent.
Vec2 SizeOf(const SceneObject& child)
{
    const Vec3 scale = child.LocalScale();
    // A mirrored child has a negative scale but still takes up room.
    return child.Rect()->Size() * Vec2(std::abs(scale.x), std::abs(scale.y));
}

template <class Visit>
void ForEachChild(const SceneObject& object, const Visit& visit)
{
    // Children that are switched off or have no rectangle leave no gap.
    for (const auto& child : object.Children())
        if (child->IsActiveSelf() && child->Rect())
            visit(*child);
}

void PutAt(SceneObject& child, Vec2 center)
{
    const Vec3 scale = child.LocalScale();
    // The position is that of the pivot, not of the middle. A child 100 wide with its pivot on the
    // left has its centre at 50, so to be centred on 200 it goes to 150.
    const Vec2 place = center - child.Rect()->LocalRect().Center() * Vec2(scale.x, scale.y);
    child.SetLocalPosition({place.x, place.y, child.LocalPosition().z});
}

} // namespace

REGISTER_COMPONENT(VerticalLayout);
REGISTER_COMPONENT(HorizontalLayout);
REGISTER_COMPONENT(GridLayout);

void Layout::Describe(Fields& f)
{
    f("spacing", m_Spacing);
    f("left", m_Left);
    f("right", m_Right);
    f("top", m_Top);
    f("bottom", m_Bottom);
}

void Layout::OnEnabled()
{
    s_Layouts.push_back(this);
}

void Layout::OnDisabled()
{
    std::erase(s_Layouts, this);
}

void Layout::ArrangeAll()
{
    // By index, since the list may grow while a layout arranges.
    for (size_t i = 0; i < s_Layouts.size(); ++i)
        s_Layouts[i]->Arrange();
}

float Layout::ContentLength() const
{
    float length = m_Vertical ? m_Top + m_Bottom : m_Left + m_Right;
    int count = 0;
    ForEachChild(Object(), [&](const SceneObject& child) {
        const Vec2 size = SizeOf(child);
        // Spacing comes before each child but the first: three of 50 with spacing 20 and a top of
        // 30 make 220.
        length += (m_Vertical ? size.y : size.x) + (count++ ? m_Spacing : 0);
    });
    return length;
}

void Layout::Arrange()
{
    if (!Object().Rect())
        return;
    Rect space = Object().Rect()->LocalRect();
    space.min += {m_Left, m_Bottom};
    space.max -= {m_Right, m_Top};
    const Vec2 middle = space.Center();

    // From the top, or from side to side: the next child's edge.
    const float onward = m_Vertical || Fonts::IsRightToLeft() ? -1.0f : 1.0f;
    // The margins are already off the space, so they are taken off the length too. Two children of
    // 100 with spacing 20 start 110 from the middle and get their centres at -60 and 60, or the
    // other way round from right to left.
    float edge = m_Vertical ? space.max.y : middle.x - onward * (ContentLength() - m_Left - m_Right) / 2;
    ForEachChild(Object(), [&](SceneObject& child) {
        const Vec2 size = SizeOf(child);
        const float length = m_Vertical ? size.y : size.x, at = edge + onward * length / 2;
        PutAt(child, m_Vertical ? Vec2(middle.x, at) : Vec2(at, middle.y));
        edge += onward * (length + m_Spacing);
    });
}

void GridLayout::Describe(Fields& f)
{
    Layout::Describe(f);
    f("columns", m_Columns);
    f("cell", m_Cell);
}

void GridLayout::Arrange()
{
    if (!Object().Rect())
        return;
    const Rect space = Object().Rect()->LocalRect();
    // The centre of the first cell: with 4 columns of 250 it lies 375 left of the middle. Spacing
    // is not added, so gaps have to be part of the cell.
    const Vec2 first(space.Center().x - m_Cell.x * static_cast<float>(m_Columns - 1) / 2,
                     space.max.y - TopMargin() - m_Cell.y / 2);
    int count = 0;
    ForEachChild(Object(), [&](SceneObject& child) {
        const int column = count % m_Columns, row = count / m_Columns;
        PutAt(child, first + m_Cell * Vec2(static_cast<float>(column), -static_cast<float>(row)));
        ++count;
    });
}

} // namespace engine
