#pragma once

#include "boosts/AttributeChange.h"
#include "engine/base/Event.h"

namespace Corvane
{

// What the player's ascended skills are worth together.
class SkillAttributeManager
{
public:
    static inline engine::Event<> OnSkillBuyOrUpgradeSuccess;

    static const Boosts& GetBoostsBySkill();
    static Boosts GetBoostsBySkillLevel(int skillId, int level); // what one owned skill would be worth

    // After each change: counts anew, and shows the player what has risen.
    static void refreshCalculateAttribute();
    static void Calculate(); // without telling anybody
};

} // namespace Corvane
