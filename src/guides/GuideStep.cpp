/*
 * Keeps at most one mask and shows or hides it through CommonItem. Show leaves a standing mask
 * alone, so ShowWhenPossible can simply call it again at each try.
 */
#include "guides/GuideStep.h"

#include "core/GameEntry.h"
#include "engine/ui/Touch.h"

namespace Corvane
{
namespace
{

constexpr double BetweenTries = 0.3;

} // namespace

bool GuideStep::Show(const GuideWithMaskParams& params)
{
    if (!m_Mask && GameEntry::CommonItem)
        m_Mask = GameEntry::CommonItem->ShowGuideWithMask(params);
    return IsShown();
}

engine::Routine GuideStep::ShowWhenPossible(GuideWithMaskParams params)
{
    // Without IsDue this never ends by itself.
    while (!params.IsDue || params.IsDue()) {
        if (params.Target && engine::Touch::CanTap(*params.Target))
            Show(params);
        co_await engine::Seconds(BetweenTries);
    }
}

bool GuideStep::Hide()
{
    if (!m_Mask)
        return false;
    if (GameEntry::CommonItem)
        GameEntry::CommonItem->HideGuideWithMask(*m_Mask);
    m_Mask = nullptr;
    return true;
}

} // namespace Corvane
