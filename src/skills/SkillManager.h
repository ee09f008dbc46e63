#pragma once

#include "skills/SkillShop.h"

namespace Corvane
{

// What battles ask of the skills.
class SkillManager
{
public:
    static const std::map<int, SkillEquipped>& GetEquippedSkill() { return SkillShop::GetEquippedSkills(); } // by slot
};

} // namespace Corvane
