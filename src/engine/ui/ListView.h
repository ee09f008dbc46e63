#pragma once

#include "engine/ui/ScrollView.h"

#include <functional>
#include <vector>

namespace engine
{

// A long list in a scroll view, of which only the rows in view exist. They are copies of the content's first child, which
// itself stays hidden, and each shows one item after the other as the list moves. An object `Empty` shows when there are
// none.
//
//   Board: { components: { ScrollView: {}, ListView: { spacing: 10 } }, children: { Content: { children: { Row: … } } } }
class ListView : public Component
{
public:
    // Writes an item on a row, which may have shown another one before.
    using Fill = std::function<void(size_t index, SceneObject& row)>;

    // Begins at the top.
    void Show(size_t count, Fill fill);

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnLateStep() override;

private:
    struct Row
    {
        Ref<SceneObject> object;
        size_t index = ~size_t(0); // of what it shows
    };
    void Begin();
    void Place(Row& row);

    Ref<SceneObject> m_Content, m_Empty;
    Ref<ScrollView> m_View;
    float m_Spacing = 0;
    float m_Step = 0; // from one row to the next

    size_t m_Count = 0;
    Fill m_Fill;
    bool m_IsNew = false;
    std::vector<Row> m_Rows; // the item i stands on row i % size
};

} // namespace engine
