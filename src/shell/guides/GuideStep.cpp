/*
 * Holds at most one tutorial mask, which Show asks for and Hide gives back.
 */
#include "shell/guides/GuideStep.h"

#include "core/GameEntry.h"

namespace Corvane
{

bool GuideStep::Show(const GuideWithMaskParams& params)
{
    if (!m_Mask && GameEntry::CommonItem)
        m_Mask = GameEntry::CommonItem->ShowGuideWithMask(params);
    // Without the service or a visible target there is no mask yet, and Show can be called again.
    return IsShown();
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
