#pragma once

#include "engine/scene/Component.h"

namespace engine
{

// Puts the active children of its object below each other, from the top: `VerticalLayout: { spacing: 20, top: 30 }`.
// They keep their sizes and stand in the middle between the side margins. Switched off, it leaves them where they are.
class VerticalLayout : public Component
{
public:
    float Spacing() const { return m_Spacing; }
    float TopMargin() const { return m_Top; }
    float BottomMargin() const { return m_Bottom; }

    // Margins, children and the spaces between them.
    float ContentHeight() const;

    // Happens by itself before drawing, see Canvas::UpdateAll.
    void Arrange();

    void Describe(Fields& f) override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    float m_Spacing = 0, m_Left = 0, m_Right = 0, m_Top = 0, m_Bottom = 0;
};

} // namespace engine
