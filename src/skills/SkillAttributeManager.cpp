/*
 * Multiplies the boosts of the owned skills into one factor per attribute and keeps the result for
 * each player. Calculate fills that store from the saved levels, and the getter makes sure the
 * skills have been read before it hands the store out. After a change, refreshCalculateAttribute
 * compares the old factors with the new ones.
 */
#include "skills/SkillAttributeManager.h"

#include "boosts/CollectionRules.h"
#include "skills/SkillBoost.h"
#include "skills/SkillShop.h"
#include "state/PlayerRun.h"

#include <array>

namespace Corvane
{
namespace
{

constexpr std::array Raised = {CardAttribute::damage, CardAttribute::health, CardAttribute::house};

PerPlayer<Boosts> s_BoostsBySkill;

float BoostOf(const SkillBO& skill, int level)
{
    return SkillBoost(skill.Ascend == CardAttribute::house, skill.AscendCount, level);
}

} // namespace

const Boosts& SkillAttributeManager::GetBoostsBySkill()
{
    SkillShop::InitializeSkill();
    return s_BoostsBySkill;
}

Boosts SkillAttributeManager::GetBoostsBySkillLevel(int skillId, int level)
{
    const SkillBO* skill = SkillShop::GetBuyAllSkills().Find(skillId);
    return skill ? Boosts{{skill->Ascend, BoostOf(*skill, level)}} : Boosts();
}

void SkillAttributeManager::Calculate()
{
    SkillShop::RefreshOwnedSkillLevelsFromSave();
    // Coin and food stay at 1 here, since the loop goes through Raised alone.
    s_BoostsBySkill = {{CardAttribute::coin, 1.0f}, {CardAttribute::food, 1.0f}};
    for (const CardAttribute attribute : Raised) {
        float total = 1;
        for (const auto& [id, skill] : SkillShop::GetBuyAllSkills())
            if (skill.Ascend == attribute)
                total = MultiplyBoost(total, BoostOf(skill, skill.Level));
        s_BoostsBySkill[attribute] = RoundBoost(total, 3);
    }
}

void SkillAttributeManager::refreshCalculateAttribute()
{
    // This must be a copy: Calculate overwrites the stored boosts, and a reference would then show
    // no difference between before and after.
    const Boosts before = GetBoostsBySkill();
    Calculate();
    OnSkillBuyOrUpgradeSuccess.Raise();
    ShowIncreases(before, s_BoostsBySkill, Raised, 3);
}

} // namespace Corvane
