/*
 * Turns rows of the skill table into skill objects. CreateSkills picks the rows by hero and star
 * and hands each to CreateSkill, which looks up the row's kind as text and calls the function
 * found there. The caller owns what comes back, and an unknown kind gives null instead of an
 * error.
 */
#include "battle/heroes/HeroSkillFactory.h"

#include "battle/heroes/HeroAttackSkills.h"
#include "battle/heroes/HeroBoostSkills.h"
#include "core/GameEntry.h"
#include "datatables/ProgressionTables.h"

#include <map>
#include <string_view>

namespace Corvane
{
namespace
{

using Make = std::unique_ptr<IHeroSkill> (*)(const DRHeroSkill&);

// Gives each class a maker with the same signature, so that plain function pointers to all of them
// fit in one map.
template <class Skill>
std::unique_ptr<IHeroSkill> New(const DRHeroSkill& row)
{
    return std::make_unique<Skill>(row);
}

// Some kinds have two names, so that they can be told apart by their texts.
const std::map<std::string_view, Make> Kinds = {
    {"AttackBoost", New<AttackBoostSkill>},
    {"AttackBoost2", New<AttackBoostSkill>},
    {"StatBoost", New<StatBoostSkill>},
    {"StatBoost2", New<StatBoostSkill>},
    {"LifeBoost", New<LifeBoostSkill>},
    {"GodMode", New<GodModeSkill>},
    {"Berserk", New<BerserkSkill>},
    {"DoubleDamage", New<DoubleDamageSkill>},
    {"Stun", New<StunSkill>},
    {"Clone", New<CloneSkill>},
    {"ElectricOrb", New<ElectricOrbSkill>},
    {"ThunderImpact", New<ElectricOrbSkill>},
    {"KnockbackArea", New<KnockbackAreaSkill>},
    {"BleedArea", New<BleedAreaSkill>},
    {"LightningStrike", New<LightningStrikeSkill>},
    {"MagicShield", New<MagicShieldSkill>},
};

} // namespace

std::vector<std::unique_ptr<IHeroSkill>> HeroSkillFactory::CreateSkills(int heroId, int starLevel)
{
    std::vector<std::unique_ptr<IHeroSkill>> skills;
    const auto* table = GameEntry::DataTable->GetDataTable<DRHeroSkill>();
    if (!table || heroId == 0)
        return skills;
    // At star 3 a hero gets his rows for star 3 and below. A null skill is left out, so callers
    // can use the list without checking its entries.
    for (const DRHeroSkill& row : table->Rows())
        if (row.HeroId == heroId && row.Star <= starLevel)
            if (auto skill = CreateSkill(row))
                skills.push_back(std::move(skill));
    return skills;
}

std::unique_ptr<IHeroSkill> HeroSkillFactory::CreateSkill(const DRHeroSkill& row)
{
    const auto kind = Kinds.find(row.SkillType);
    return kind == Kinds.end() ? nullptr : kind->second(row);
}

} // namespace Corvane
