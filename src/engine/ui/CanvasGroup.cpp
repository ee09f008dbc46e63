/*
 * Works out how faded an object is, and whether it is locked, from the enabled groups on it and on
 * everything above it.
 */
#include "engine/ui/CanvasGroup.h"

#include "engine/scene/Fields.h"

namespace engine
{
namespace
{

template <class Visit>
void ForEachGroupAbove(const SceneObject* object, const Visit& visit)
{
    // Goes on to the root; a disabled group is passed over but does not end the walk.
    for (; object; object = object->Parent())
        if (const auto* group = object->Get<CanvasGroup>(); group && group->IsEnabled())
            visit(*group);
}

} // namespace

REGISTER_COMPONENT(CanvasGroup);

void CanvasGroup::Describe(Fields& f)
{
    f("alpha", m_Alpha);
    f("interactable", m_Interactable);
    f("touch", m_TakesTouches);
}

float CanvasGroup::AlphaOf(const SceneObject& object)
{
    float alpha = 1;
    // Two groups of 0.5 give 0.25, none gives 1.
    ForEachGroupAbove(&object, [&](const CanvasGroup& group) { alpha *= group.m_Alpha; });
    return alpha;
}

bool CanvasGroup::IsInteractable(const SceneObject& object)
{
    bool interactable = true;
    ForEachGroupAbove(&object, [&](const CanvasGroup& group) { interactable &= group.m_Interactable; });
    return interactable;
}

} // namespace engine
