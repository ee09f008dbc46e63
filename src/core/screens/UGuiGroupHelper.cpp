/*
 * Turns a group's depth into a sorting order, so that depth 2 gives 20000, and stretches its rect
 * at the start.
 */
#include "core/screens/UGuiGroupHelper.h"

namespace Corvane
{

REGISTER_COMPONENT(UGuiGroupHelper);

void UGuiGroupHelper::OnCreated()
{
    m_CachedCanvas = &Object().GetOrAdd<engine::Canvas>();
}

void UGuiGroupHelper::OnStarted()
{
    // Applies the depth that was set before the start, or 0.
    SetDepth(m_Depth);
    Object().AddRect().Stretch();
}

void UGuiGroupHelper::SetDepth(int depth)
{
    m_Depth = depth;
    m_CachedCanvas->SetOverridesSorting(true);
    m_CachedCanvas->SetOrder(depth * DepthFactor);
}

} // namespace Corvane
