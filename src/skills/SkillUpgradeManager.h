#pragma once

#include "boosts/CollectionRules.h"

#include <algorithm>
#include <array>
#include <optional>

namespace Corvane
{

// The levels of skills, their ascensions, and which of them go into battle.
class SkillUpgradeManager
{
public:
    static constexpr int LastLevel = 20, MostAscensions = 3;

    // Copies that each level takes to the next one, 100 for all of them.
    static constexpr std::array numbers = {1, 1, 2, 2, 3, 3, 4, 4, 5, 5, 6, 6, 7, 7, 8, 8, 9, 9, 10};

    static constexpr int GetUpgradeCost(int level)
    {
        return numbers[std::clamp(level, 1, static_cast<int>(numbers.size())) - 1];
    }
    static constexpr int GetCurrentLevel(int spent) { return LevelOfSpentCopies(spent, 1, GetUpgradeCost); }

    // One level for some of the player's copies, if they suffice.
    static bool UpgradeSkillById(int id);

    // A skill of the last level begins anew, and raises an attribute from then on. It costs nothing.
    static bool AscendSkillById(int id);
    static int GetAscendCount(int id);

    static constexpr int SlotsInGroup = 3;
    static bool IsSlotOpen(int slot);
    static bool IsEquipped(int id, int group);
    static std::optional<int> FreeSlot(int group); // the first one

    // Puts a skill into the first free slot of a group, or in place of the first one; and takes it out again.
    static void EquipSkill(int id, int group);
    static bool RemoveSkill(int id, int group); // false when it is not in there
};

} // namespace Corvane
