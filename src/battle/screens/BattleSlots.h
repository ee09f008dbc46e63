#pragma once

#include "core/entities/EntityHideGuard.h"
#include "engine/scene/SceneObject.h"

namespace Corvane
{

// The bars of a battle hold buttons that are entities. They go back to their pool before the bar goes.
template <class Logic>
void HideButtonsIn(const engine::SceneObject& slot)
{
    std::vector<engine::Ref<Logic>> buttons;
    slot.ForEachBelow<Logic>([&](Logic& button) { buttons.push_back(&button); });
    for (size_t i = buttons.size(); i-- > 0;) {
        if (!buttons[i])
            continue;
        buttons[i]->HideEffect();
        EntityHideGuard::TryHideEntity(buttons[i].Get());
    }
}

} // namespace Corvane
