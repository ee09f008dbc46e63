#pragma once

#include "engine/scene/SceneObject.h"

namespace engine
{

// Puts the active children of its object in a row: `VerticalLayout: { spacing: 20, top: 30 }` below each other, from
// the top; `HorizontalLayout: { spacing: 20 }` beside each other, in the middle, and the first one where people begin
// to read. They keep their sizes and stand in the middle of the other direction. Switched off, it leaves them where
// they are.
class Layout : public Component
{
public:
    float Spacing() const { return m_Spacing; }
    float TopMargin() const { return m_Top; }

    // Along the row: margins, children and the spaces between them.
    float ContentLength() const;

    // Happens by itself before touches and before drawing, see Canvas::UpdateAll.
    virtual void Arrange();
    static void ArrangeAll();

    void Describe(Fields& f) override;
    void OnEnabled() override;
    void OnDisabled() override;

protected:
    explicit Layout(bool vertical) : m_Vertical(vertical) {}

private:
    const bool m_Vertical;
    float m_Spacing = 0, m_Left = 0, m_Right = 0, m_Top = 0, m_Bottom = 0;
};

class VerticalLayout : public Layout
{
public:
    VerticalLayout() : Layout(true) {}
};

class HorizontalLayout : public Layout
{
public:
    HorizontalLayout() : Layout(false) {}
};

// Puts them in rows from the top, all in cells of one size: `GridLayout: { columns: 4, cell: [250, 340], top: 20 }`. The
// rows begin where a full one would that stands in the middle.
class GridLayout : public Layout
{
public:
    GridLayout() : Layout(true) {}

    void SetColumns(int count) { m_Columns = count; }

    void Arrange() override;
    void Describe(Fields& f) override;

private:
    int m_Columns = 1;
    Vec2 m_Cell{100, 100};
};

} // namespace engine
