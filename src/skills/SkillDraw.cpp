#include "skills/SkillDraw.h"

namespace Corvane
{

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

    // A new player gets to know one skill after the other.
    if (!before.IsFirstAscended) {
        if (copies <= 4)
            return 1;
        if (copies <= 9)
            return chance.OneOf({1, 2});
        if (copies <= 29)
            return chance.OneOf({1, 2, 3, 4});
    }
    if (owned >= SkillsWithRepeats && copies < owned * CopiesOfEachSkill && !ownedOpen.empty())
        return chance.OneOf(ownedOpen);
    return open.empty() ? 0 : chance.OneOf(open);
}

} // namespace Corvane
