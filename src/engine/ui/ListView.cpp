/*
 * Shows a long list with a few row objects that are used again and again. Show only stores the
 * request; the next OnLateStep starts it with Begin, then works out which items are in view and
 * calls Place for rows whose item has changed.
 */
#include "engine/ui/ListView.h"

#include "engine/scene/Fields.h"

#include <algorithm>
#include <cmath>

namespace engine
{

REGISTER_COMPONENT(ListView);

void ListView::Describe(Fields& f)
{
    f("Content", m_Content);
    f.Optional("Empty", m_Empty);
    f("spacing", m_Spacing);
}

void ListView::OnCreated()
{
    m_View = Object().Get<ScrollView>();
}

void ListView::Show(size_t count, Fill fill)
{
    m_Count = count;
    m_Fill = std::move(fill);
    m_IsNew = true;
}

void ListView::Begin()
{
    m_Step = m_Content->Child(0).Rect()->Size().y + m_Spacing;
    m_View->SetContentHeight(std::max(static_cast<float>(m_Count) * m_Step - m_Spacing, 0.0f));
    m_View->SetPosition(1);
    if (m_Empty)
        m_Empty->SetActive(m_Count == 0);
    // One more than fit, as a row may be cut at both ends: a view of 500 with a step of 110 needs
    // 6.
    m_Rows.resize(static_cast<size_t>(std::ceil(m_View->Viewport().Size().y / m_Step)) + 1);
    // No item has this index, so each row is filled again even if its item number stays.
    for (Row& row : m_Rows)
        row.index = ~size_t(0);
}

// The view has moved by now.
void ListView::OnLateStep()
{
    if (std::exchange(m_IsNew, false))
        Begin();
    const float hidden = std::max(m_View->Content().Size().y - m_View->Viewport().Size().y, 0.0f);
    const float above = std::clamp((1 - m_View->Position()) * hidden, 0.0f, hidden);
    // Before the first Show there are no rows and the step is 0.
    const size_t first = m_Rows.empty() ? 0 : static_cast<size_t>(above / m_Step);
    for (size_t index = first; index < first + m_Rows.size(); ++index) {
        // With 6 rows, moving from items 1–6 to 2–7 changes only row 1, which goes from item 1 to
        // 7.
        Row& row = m_Rows[index % m_Rows.size()];
        if (std::exchange(row.index, index) != index)
            Place(row);
    }
}

void ListView::Place(Row& row)
{
    // Short lists leave rows over.
    if (row.index >= m_Count) {
        if (row.object)
            row.object->SetActive(false);
        return;
    }
    if (!row.object)
        row.object = &m_Content->Child(0).Copy(m_Content.Get());
    RectTransform& rect = *row.object->Rect();
    rect.SetAnchoredPosition({rect.AnchoredPosition().x, -static_cast<float>(row.index) * m_Step});
    row.object->SetActive(true);
    m_Fill(row.index, *row.object);
}

} // namespace engine
