#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// A row of a list of boosts. Its value stands in the text that is called after it: `damageBoostsValue` in `damage`.
inline void ShowBoostRow(engine::SceneObject& row, bool isShown, const std::string& value)
{
    row.SetActive(isShown);
    row.Find(row.Name() + "BoostsValue")->Get<engine::Text>()->SetContent(value);
}

} // namespace Corvane
