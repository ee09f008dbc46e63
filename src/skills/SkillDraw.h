#pragma once

#include "boosts/Chance.h"

#include <vector>

// Which skill comes next, as a rule of copies and chance.
namespace Corvane
{

// A skill takes no more copies than its levels can use, until it ascends.
constexpr int MostSkillCopies = 100;

struct SkillsBefore
{
    struct Skill
    {
        int Id;
        int Copies; // since its last ascension
        bool IsOwned;
    };
    std::vector<Skill> All;
    bool IsFirstAscended = false; // skill 1
};

// Those that a new player gets to know, one after the other; none when all may come.
std::vector<int> FirstSkills(const SkillsBefore& before);

// 0 when no skill can take a copy.
int DrawSkill(const SkillsBefore& before, const Chance& chance);

} // namespace Corvane
