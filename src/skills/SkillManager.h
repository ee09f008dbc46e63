#pragma once

#include <map>

namespace Corvane
{

struct SkillBO
{
    int SkillId = 0;
};

// The player's battle skills. There are none to be had yet.
class SkillManager
{
public:
    static std::map<int, SkillBO> GetEquippedSkill() { return {}; } // by slot
};

class SkillShop
{
public:
    static void PrepareForBattle(int /*group*/) {}
};

} // namespace Corvane
