#include "engine/scene/Fields.h"
#include "engine/ui/ScrollView.h"

#include <algorithm>

namespace Corvane
{

// The frame of a panel around a list that is stretched in it. It is as high as the list needs, from `least` up to the
// height that its template gives it: `ListFrame: { list: List, least: 900 }`.
class ListFrame : public engine::Component
{
public:
    void Describe(engine::Fields& f) override
    {
        f("list", m_List);
        f("least", m_Least);
    }

    void OnCreated() override { m_Most = Object().Rect()->Size().y; }

    void OnLateStep() override
    {
        engine::RectTransform& frame = *Object().Rect();
        const float around = frame.Size().y - m_List->Viewport().Size().y;
        const float height = std::clamp(around + m_List->Content().Size().y, m_Least, m_Most);
        if (height != frame.Size().y)
            frame.SetSize({frame.Size().x, height});
    }

private:
    engine::Ref<engine::ScrollView> m_List;
    float m_Least = 0, m_Most = 0;
};

REGISTER_COMPONENT(ListFrame);

} // namespace Corvane
