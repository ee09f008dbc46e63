/*
 * Places, scales and shows an arrow over a scene object, and lets whoever borrowed one find out
 * whether it is still theirs. Init raises a counter that GuideArrowLoan copies when it is made.
 * The next Init makes the two differ, so the old loan yields null and its Reset leaves the arrow
 * to its new user. A loan therefore has to be made after Init.
 */
#include "guides/GuideArrow.h"

#include "engine/scene/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Touch.h"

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

float GuideArrow::Below(const engine::SceneObject& target)
{
    return (target.Rect() ? target.Rect()->LocalRect().min.y : 0) - Distance;
}

void GuideArrow::Init(engine::SceneObject& parent, float x, float y, float scaleY, int sortOrder)
{
    ++m_Loan;
    engine::SceneObject& object = Object();
    object.SetActive(false); // so that it bobs from the beginning
    object.SetParent(&parent);
    object.SetLocalPosition({x, y, 0});
    object.SetLocalScale({Size, Size * scaleY, 1});
    object.SetLocalRotation({});
    canvase->SetOrder(sortOrder);
    object.Get<engine::CanvasGroup>()->SetAlpha(1);
    object.SetActive(true);
}

// Overwrites the place, scale and turn that Init has set, so it has to come after it.
void GuideArrow::PointFromRight(const engine::SceneObject& target)
{
    Object().SetLocalPosition({target.Rect()->LocalRect().max.x + Distance, 0, 0});
    Object().SetLocalScale({Size, Size, 1});
    Object().SetLocalRotation(engine::Quat::AboutZ(90));
}

void GuideArrow::HideWhileCovered()
{
    StartRoutine(FollowCover());
}

engine::Routine GuideArrow::FollowCover()
{
    constexpr double BetweenLooks = 0.1;
    auto& group = *Object().Get<engine::CanvasGroup>();
    while (true) {
        // Alpha rather than SetActive, since IsShown goes by the active flag: a covered arrow
        // still belongs to its loan.
        group.SetAlpha(engine::Touch::IsCovered(*Object().Parent()) ? 0 : 1);
        co_await engine::UnscaledSeconds(BetweenLooks);
    }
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
