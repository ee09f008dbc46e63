/*
 * Keeps the catalogue of skills, the skills that the player owns and those that go into the
 * current battle. The first access reads the table and the save together, and the accessors to the
 * first two call InitializeSkill themselves. The battle slots are separate: PrepareForBattle fills
 * them from one group and notes each skill's strength at that moment. SkillBuyManager adds to the
 * owned skills directly through the reference that GetBuyAllSkills returns.
 */
#include "skills/SkillShop.h"

#include "badges/RedPointManager.h"
#include "boosts/CardAttributeExtensions.h"
#include "boosts/Catalogue.h"
#include "datatables/ProgressionTables.h"
#include "engine/base/Log.h"
#include "skills/SkillAttributeManager.h"
#include "skills/SkillBuyManager.h"
#include "skills/SkillUpgradeManager.h"
#include "state/CurrencyManager.h"
#include "state/PlayerRun.h"

#include <algorithm>

namespace Corvane
{

using engine::Log;

namespace
{

PerPlayer<bool> s_IsInit;
PerPlayer<ByArrival<SkillDO>> s_AllSkills;
PerPlayer<ByArrival<SkillBO>> s_BuyAllSkills;
PerPlayer<std::map<int, SkillEquipped>> s_EquippedSkills;

const Badge s_SkillBadge{RedPointId::Cards_Skills, &SkillShop::GetRedPointStatus4Skills, {Income::BlueBottles}};

// Levels are numbered from 1 without gaps, which StrengthAt relies on when it takes the size of
// the map as the last level.
SkillDO ReadSkill(const DRSkillInfo& row)
{
    SkillDO skill{row.Id, row.Name, row.Description};
    if (const auto attribute = CardAttributeExtensions::GetCardAttributeFromString(row.Ascend))
        skill.Ascend = *attribute;
    else
        Log::Warning("Skill {0} raises '{1}', which is no attribute.", row.Id, row.Ascend);
    for (int level = 1; level <= row.LevelCount(); ++level)
        skill.LevelUpgradeMap[level] = row.GetLevel(level);
    return skill;
}

void ReadOwned(const SkillDO& skill)
{
    CurrencyManager& store = CurrencyManager::Instance();
    const int bought = store.GetSkillBuyCount(skill.Id), left = bought - store.GetSkillUsedCount(skill.Id);
    const int soundLeft = SoundCopiesLeft("skill", skill.Id, bought, left);
    // A used count that doesn't fit is put right in the save, so that bought minus used gives the
    // corrected rest. If 10 were bought, 14 are marked as used and the corrected rest is 0, then
    // 10 is saved.
    if (soundLeft != left)
        store.SaveSkillUsedCount(skill.Id, std::max(bought, 0) - soundLeft);

    // An ascended skill stays with the player though its copies begin anew.
    const int ascended = std::min(store.GetSkillAscendCount(skill.Id), SkillUpgradeManager::MostAscensions);
    if (bought <= 0 && ascended <= 0)
        return;
    s_BuyAllSkills.Put(skill.Id, {.Id = skill.Id,
                                  .Ascend = skill.Ascend,
                                  .Level = SkillUpgradeManager::GetCurrentLevel(bought - soundLeft),
                                  .BuyCount = bought,
                                  .RemainBuyCount = soundLeft,
                                  .AscendCount = ascended});
}

// The last of a slot's name "g0_2"
int SlotOf(const std::string& name)
{
    // Works for a name that ends in a single digit: '2' - '0' is 2.
    return name.back() - '0';
}

SkillEquipped Equipped(const SkillBO& skill)
{
    // The skill must be in the catalogue, since the pointer isn't checked. Owned skills are
    // entered from there, so they have an entry.
    return {skill.Id, SkillShop::GetSkillDO(skill.Id)->StrengthAt(skill.Level)};
}

} // namespace

float SkillDO::StrengthAt(int level) const
{
    // A level outside the table takes the nearest one: 0 counts as 1, and one past the end as the
    // last. The skill needs at least one level.
    return LevelUpgradeMap.at(std::clamp(level, 1, static_cast<int>(LevelUpgradeMap.size())));
}

void SkillShop::InitializeSkill()
{
    const auto* table = s_IsInit ? nullptr : CatalogueTable<DRSkillInfo>();
    // Without a table the flag stays unset, so the next access tries again.
    if (!table)
        return;
    // The flag is set before the work is done because Calculate asks for the owned skills, which
    // leads back here. Set afterwards, it would let the calls go round without end.
    s_IsInit = true;
    for (const DRSkillInfo& row : table->Rows())
        ReadOwned(s_AllSkills.Put(row.Id, ReadSkill(row)));
    SkillAttributeManager::Calculate();
}

const ByArrival<SkillDO>& SkillShop::GetAllSkills()
{
    InitializeSkill();
    return s_AllSkills;
}

const SkillDO* SkillShop::GetSkillDO(int id)
{
    return GetAllSkills().Find(id);
}

ByArrival<SkillBO>& SkillShop::GetBuyAllSkills()
{
    InitializeSkill();
    return s_BuyAllSkills;
}

// --- slots ----------------------------------------------------------------------------------------------------------

const std::map<int, SkillEquipped>& SkillShop::GetEquippedSkills()
{
    return s_EquippedSkills;
}

void SkillShop::RefreshEquippedSkill(int id)
{
    // A skill that isn't owned, or lies in no slot, changes nothing.
    const SkillBO* skill = GetBuyAllSkills().Find(id);
    for (auto& [index, equipped] : s_EquippedSkills)
        if (skill && equipped.Id == id)
            equipped = Equipped(*skill);
}

void SkillShop::PrepareForBattle(int group)
{
    // The levels come first, since Equipped copies the strength. A level that rises later reaches
    // a filled slot through RefreshEquippedSkill.
    RefreshOwnedSkillLevelsFromSave();
    // What the last battle used is dropped, or a slot that is now empty would keep its old skill.
    s_EquippedSkills.clear();
    for (const auto& [name, id] : CurrencyManager::Instance().GetSkillEquipGroupIds(group)) {
        if (id <= 0)
            continue;
        // A slot that can't be filled is left out of the map instead of holding an empty entry, so
        // the slot numbers may have gaps.
        if (const SkillBO* skill = GetBuyAllSkills().Find(id))
            s_EquippedSkills[SlotOf(name)] = Equipped(*skill);
        else if (GetSkillDO(id))
            Log::Warning("[SkillShop] 装备槽 {0} 技能 Id={1} 未拥有，战斗栏跳过。", name, id);
        else
            Log::Warning("[SkillShop] 装备槽 {0} 技能 Id={1} 不在 SkillInfo，战斗栏跳过。", name, id);
    }
}

void SkillShop::RefreshOwnedSkillLevelsFromSave()
{
    // The level follows from the copies used, not from those bought: copies that still wait for an
    // upgrade don't raise it.
    for (auto& [id, skill] : GetBuyAllSkills())
        skill.Level = SkillUpgradeManager::GetCurrentLevel(CurrencyManager::Instance().GetSkillUsedCount(id));
}

bool SkillShop::GetRedPointStatus4Skills()
{
    if (!CurrencyManager::Instance().IsSkillOpen())
        return false;
    // The badge lights up when a single draw can be paid or when an owned skill has enough unused
    // copies for its next level.
    return SkillBuyManager::CanBuy(1) || std::ranges::any_of(GetBuyAllSkills(), [](const auto& skill) {
               return skill.second.RemainBuyCount >= SkillUpgradeManager::GetUpgradeCost(skill.second.Level);
           });
}

} // namespace Corvane
