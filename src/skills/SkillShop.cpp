#include "skills/SkillShop.h"

#include "core/GameEntry.h"
#include "datatables/ProgressionTables.h"
#include "engine/base/Log.h"
#include "skills/SkillUpgradeManager.h"
#include "state/CurrencyManager.h"

#include <algorithm>

namespace Corvane
{

using engine::Log;

float SkillDO::StrengthAt(int level) const
{
    return LevelUpgradeMap.at(std::clamp(level, 1, static_cast<int>(LevelUpgradeMap.size())));
}

void SkillShop::InitializeSkill()
{
    static engine::Ref<framework::DataTableComponent> s_Run; // whose tables have been read
    if (s_Run && s_Run == GameEntry::DataTable)
        return;
    const auto* table = GameEntry::DataTable ? GameEntry::DataTable->GetDataTable<DRSkillInfo>() : nullptr;
    if (!table)
        return;
    s_Run = GameEntry::DataTable;
    s_AllSkills.clear();
    s_BuyAllSkills.clear();
    s_EquippedSkills.clear();

    const CurrencyManager& store = CurrencyManager::Instance();
    for (const DRSkillInfo& row : table->Rows()) {
        SkillDO& skill = s_AllSkills[row.Id] = {row.Id, row.Name, {}};
        for (int level = 1; level <= row.LevelCount(); ++level)
            skill.LevelUpgradeMap[level] = row.GetLevel(level);

        // An ascended skill stays with the player though its copies begin anew.
        const int bought = store.GetSkillBuyCount(row.Id), ascended = store.GetSkillAscendCount(row.Id);
        if (bought > 0 || ascended > 0) {
            const int used = store.GetSkillUsedCount(row.Id);
            s_BuyAllSkills[row.Id] = {row.Id, SkillUpgradeManager::GetCurrentLevel(used), bought, bought - used,
                                      ascended};
        }
    }
}

const std::map<int, SkillDO>& SkillShop::GetAllSkills()
{
    InitializeSkill();
    return s_AllSkills;
}

const SkillDO* SkillShop::GetSkillDO(int id)
{
    const auto& skills = GetAllSkills();
    const auto skill = skills.find(id);
    return skill == skills.end() ? nullptr : &skill->second;
}

std::map<int, SkillBO>& SkillShop::GetBuyAllSkills()
{
    InitializeSkill();
    return s_BuyAllSkills;
}

void SkillShop::PrepareForBattle(int group)
{
    InitializeSkill();
    RefreshOwnedSkillLevelsFromSave();
    SyncEquippedSkillsFromSave(group);
}

void SkillShop::RefreshOwnedSkillLevelsFromSave()
{
    for (auto& [id, skill] : s_BuyAllSkills)
        skill.Level = SkillUpgradeManager::GetCurrentLevel(CurrencyManager::Instance().GetSkillUsedCount(id));
}

void SkillShop::SyncEquippedSkillsFromSave(int group)
{
    s_EquippedSkills.clear();
    int slot = -1;
    for (const auto& [key, id] : CurrencyManager::Instance().GetSkillEquipGroupIds(group)) {
        ++slot;
        if (id <= 0)
            continue;
        const auto owned = s_BuyAllSkills.find(id);
        if (owned == s_BuyAllSkills.end())
            Log::Warning("[SkillShop] 装备槽 {0} 技能 Id={1} 未拥有，战斗栏跳过。", key, id);
        else
            s_EquippedSkills[slot] = {id, GetSkillDO(id)->StrengthAt(owned->second.Level)};
    }
}

} // namespace Corvane
