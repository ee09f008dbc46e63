#pragma once

#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Tween.h"

namespace Corvane
{

// One of the tabs above the pages of a panel. The chosen one is a little larger than the others, and its label much.
struct PageTab
{
    engine::Ref<engine::Toggle> toggle;
    engine::Ref<engine::Text> label;

    void Emphasise(float labelSize, float chosenLabelSize);

private:
    engine::Tween m_LabelSize;
};

} // namespace Corvane
