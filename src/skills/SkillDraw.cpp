/*
 * Chooses the next skill from the copies alone, without touching the save. The early skills come
 * first, then repeats of what is owned, then whatever still has room.
 */
#include "skills/SkillDraw.h"

namespace Corvane
{

std::vector<int> FirstSkills(const SkillsBefore& before)
{
    int copies = 0;
    for (const SkillsBefore::Skill& skill : before.All)
        copies += skill.IsOwned ? skill.Copies : 0;
    if (before.IsFirstAscended || copies > 29)
        return {};
    // Up to 4 copies bring skill 1, 5 to 9 bring 1 or 2, and 10 to 29 bring 1 to 4.
    return copies <= 4 ? std::vector{1} : copies <= 9 ? std::vector{1, 2} : std::vector{1, 2, 3, 4};
}

int DrawSkill(const SkillsBefore& before, const Chance& chance)
{
    constexpr int CopiesOfEachSkill = 8, SkillsWithRepeats = 4;
    int copies = 0, owned = 0;
    std::vector<int> open, ownedOpen;
    for (const SkillsBefore::Skill& skill : before.All) {
        if (skill.Copies < MostSkillCopies)
            open.push_back(skill.Id);
        if (!skill.IsOwned)
            continue;
        ++owned;
        copies += skill.Copies;
        if (skill.Copies < MostSkillCopies)
            ownedOpen.push_back(skill.Id);
    }

    if (const std::vector<int> first = FirstSkills(before); !first.empty())
        return chance.OneOf(first);
    // Repeats go on until the owned skills have 8 copies on average: five skills with 39 copies
    // stay among themselves, with 40 the choice opens to all.
    if (owned >= SkillsWithRepeats && copies < owned * CopiesOfEachSkill && !ownedOpen.empty())
        return chance.OneOf(ownedOpen);
    return open.empty() ? 0 : chance.OneOf(open);
}

} // namespace Corvane
