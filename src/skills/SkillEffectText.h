#pragma once

#include <string>

namespace Corvane
{

// A skill's strength with its unit, and in green what the next level adds: "3s (+0.2s)". Growth is 0 at the last level.
std::string SkillEffectText(int skillId, float strength, float growth);

} // namespace Corvane
