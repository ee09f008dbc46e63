#include "guides/ArrowStep.h"

#include "core/GameEntry.h"
#include "guides/CommonItemComponent.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

bool ArrowStep::Show(engine::SceneObject& target, Flag step, bool fromRight)
{
    if (!IsShown() && target.IsActive() && (CurrencyManager::Instance().*step)(false)) {
        m_Arrow = GameEntry::CommonItem->ShowGuideArrow(target, 0, GuideArrow::Above(target), -1);
        if (GuideArrow* arrow = m_Arrow.Get(); arrow && fromRight)
            arrow->PointFromRight(target);
        m_Step = step;
    }
    return IsShown();
}

void ArrowStep::Done()
{
    if (m_Arrow.Reset())
        (CurrencyManager::Instance().*m_Step)(true);
}

} // namespace Corvane
