/*
 * Finds the toggle below it that is on, and at the start switches on the first one if none is and
 * the group may not be empty.
 */
#include "engine/ui/ToggleGroup.h"

#include "engine/scene/Fields.h"
#include "engine/ui/Toggle.h"

namespace engine
{

REGISTER_COMPONENT(ToggleGroup);

void ToggleGroup::Describe(Fields& f)
{
    f("mayBeEmpty", m_MayBeEmpty);
}

Toggle* ToggleGroup::Selected() const
{
    Toggle* selected = nullptr;
    Object().ForEachBelow<Toggle>([&](Toggle& toggle) {
        // If several are on, the first one met counts.
        if (toggle.IsOn() && !selected)
            selected = &toggle;
    });
    return selected;
}

void ToggleGroup::OnStarted()
{
    if (Toggle* first = Object().GetBelow<Toggle>(); first && !m_MayBeEmpty && !Selected())
        first->SetOn(true);
}

} // namespace engine
