#include "guides/GuideArrow.h"

#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(GuideArrow);

namespace
{

constexpr float Size = 3; // the template is drawn small
constexpr float Distance = 84;

} // namespace

void GuideArrow::Describe(engine::Fields& f)
{
    f("canvase", canvase);
}

float GuideArrow::Above(const engine::SceneObject& target)
{
    return (target.Rect() ? target.Rect()->LocalRect().max.y : 0) + Distance;
}

void GuideArrow::Init(engine::SceneObject& parent, float x, float y, float scaleY, int sortOrder)
{
    ++m_Loan;
    engine::SceneObject& object = Object();
    object.SetActive(false); // so that it bobs from the beginning
    object.SetParent(&parent);
    object.SetLocalPosition({x, y, 0});
    object.SetLocalScale({Size, Size * scaleY, 1});
    canvase->SetOrder(sortOrder);
    object.SetActive(true);
}

void GuideArrow::Reset()
{
    Object().SetActive(false);
}

bool GuideArrowLoan::Reset()
{
    const bool wasShown = IsShown();
    if (wasShown)
        m_Arrow->Reset();
    m_Arrow = nullptr;
    return wasShown;
}

} // namespace Corvane
