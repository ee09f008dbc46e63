#pragma once

#include "battle/heroes/IHeroSkill.h"

#include <memory>
#include <vector>

namespace Corvane
{

struct DRHeroSkill;

// Makes the skills of a hero from the table HeroSkill.
class HeroSkillFactory
{
public:
    // All that he has up to this star, in the order of the table.
    static std::vector<std::unique_ptr<IHeroSkill>> CreateSkills(int heroId, int starLevel);

    // None for an unknown kind.
    static std::unique_ptr<IHeroSkill> CreateSkill(const DRHeroSkill& row);
};

} // namespace Corvane
