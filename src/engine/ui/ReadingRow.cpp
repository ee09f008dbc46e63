/*
 * Mirrors a row's direct children once, when it is created, if the language reads from right to
 * left. A second pass would turn them back.
 */
#include "engine/ui/ReadingRow.h"

#include "engine/scene/Fields.h"
#include "engine/text/Fonts.h"
#include "engine/ui/Text.h"

namespace engine
{

REGISTER_COMPONENT(ReadingRow);

void ReadingRow::Describe(Fields& f)
{
    f.Optional("arrow", m_Arrow);
}

void ReadingRow::OnCreated()
{
    if (!Fonts::IsRightToLeft())
        return;
    for (const auto& child : Object().Children()) {
        RectTransform* rect = child->Rect();
        if (!rect)
            continue;
        const Vec2 min = rect->AnchorMin(), max = rect->AnchorMax(), pivot = rect->Pivot();
        const Vec2 place = rect->AnchoredPosition();
        // The two anchors swap roles: 0 to 0.25 becomes 0.75 to 1. With pivot and position turned
        // as well, a child 10 from the left edge ends up 10 from the right.
        rect->SetAnchors({1 - max.x, min.y}, {1 - min.x, max.y});
        rect->SetPivot({1 - pivot.x, pivot.y});
        rect->SetAnchoredPosition({-place.x, place.y});
        if (auto* text = child->Get<Text>()) {
            TextStyle style = text->Style();
            style.mirrored = true;
            text->SetStyle(style);
        }
    }
    if (m_Arrow)
        m_Arrow->SetLocalScale(m_Arrow->LocalScale() * Vec3(-1, 1, 1));
}

} // namespace engine
