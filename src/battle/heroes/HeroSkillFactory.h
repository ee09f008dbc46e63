#pragma once

#include "battle/heroes/IHeroSkill.h"

#include <memory>
#include <vector>

namespace Corvane
{

// Makes the skills of a hero from the table HeroSkill. There are no heroes to be had yet, and no skills.
class HeroSkillFactory
{
public:
    static std::vector<std::unique_ptr<IHeroSkill>> CreateSkills(int /*heroId*/, int /*starLevel*/) { return {}; }
};

} // namespace Corvane
