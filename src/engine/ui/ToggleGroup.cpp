#include "engine/ui/ToggleGroup.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Toggle.h"

namespace engine
{

REGISTER_COMPONENT(ToggleGroup);

Toggle* ToggleGroup::Selected() const
{
    Toggle* selected = nullptr;
    Object().ForEachBelow<Toggle>([&](Toggle& toggle) {
        if (toggle.IsOn() && !selected)
            selected = &toggle;
    });
    return selected;
}

void ToggleGroup::OnStarted()
{
    if (Toggle* first = Object().GetBelow<Toggle>(); first && !Selected())
        first->SetOn(true);
}

} // namespace engine
