/*
 * Shows the arrow of a tutorial step and records the step when it is done. The same flag method
 * serves both: called with false it tells whether the step is due, with true it marks it.
 */
#include "guides/ArrowStep.h"

#include "core/GameEntry.h"
#include "guides/CommonItemComponent.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

bool ArrowStep::Show(engine::SceneObject& target, Flag step, From from)
{
    if (!IsShown() && target.IsActive() && (CurrencyManager::Instance().*step)(false)) {
        m_Arrow = from == Below ? GameEntry::CommonItem->ShowGuideArrow(target, 0, GuideArrow::Below(target), 1)
                                : GameEntry::CommonItem->ShowGuideArrow(target, 0, GuideArrow::Above(target), -1);
        // The loan is empty when the arrow was refused, as during the intro comic.
        if (GuideArrow* arrow = m_Arrow.Get(); arrow && from == Right)
            arrow->PointFromRight(target);
        m_Step = step;
    }
    return IsShown();
}

void ArrowStep::Done()
{
    // Without a lent arrow nothing is recorded, which also keeps a null m_Step from being called.
    if (m_Arrow.Reset())
        (CurrencyManager::Instance().*m_Step)(true);
}

} // namespace Corvane
