/*
 * Carries out the changes to skills: levels, ascensions and the slots of the groups. Levels and
 * copies are changed in the SkillBO records of SkillShop, while used copies, ascensions and slots
 * go to CurrencyManager, so both sides have to be kept in step. After a change of level SkillShop
 * refreshes the equipped skill, and each successful change is reported to the event log. Slots are
 * read as one map for all groups, changed in a local copy and handed back whole.
 */
#include "skills/SkillUpgradeManager.h"

#include "core/reports/SysEventLogger.h"
#include "engine/base/Log.h"
#include "framework/settings/SettingComponent.h"
#include "skills/SkillShop.h"
#include "state/CurrencyManager.h"
#include "state/Deeds.h"

#include <fmt/format.h>

namespace Corvane
{
namespace
{

using Action = SysLogEnum::ActionType;

void Report(Action action, int id, int quantity)
{
    SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::Skill,
                              .Action = action,
                              .FunctionSecond = SysLogEnum::FunctionNameSecond::SkillUpgrade,
                              .ActionObject = SysLogEnum::ActionObject::Skill,
                              .ActionObjectId = id,
                              .Quantity = quantity});
}

// The key of a slot in the saved map: group 1, slot 2 is "g1_2". Reading and writing both go
// through here, so that the keys agree.
std::string SlotName(int group, int slot)
{
    return fmt::format("g{}_{}", group, slot);
}

int LevelOf(int id)
{
    const SkillBO* skill = SkillShop::GetBuyAllSkills().Find(id);
    return skill ? skill->Level : 1;
}

} // namespace

bool SkillUpgradeManager::UpgradeSkillById(int id)
{
    SkillBO* skill = SkillShop::GetBuyAllSkills().Find(id);
    if (!skill) {
        engine::Log::Info("Skill with the given ID does not exist.");
        return false;
    }
    if (skill->Level >= LastLevel)
        return false;
    // Taken before the level rises, since the cost belongs to the level being left. From level 7
    // it is 4: with 5 copies, 1 remains.
    const int cost = GetUpgradeCost(skill->Level);
    if (skill->RemainBuyCount < cost) {
        engine::Log::Info("Not enough skills to upgrade.RemainBuyCount:{0}", skill->RemainBuyCount);
        return false;
    }
    // Lives until the return, so the deed, the used copies and the report all fall within its
    // scope.
    const framework::HoldSaves together;
    Deeds::Tell(Deed::SkillRaised);
    ++skill->Level;
    skill->RemainBuyCount -= cost;
    CurrencyManager::Instance().AddSkillUsedCount(id, cost);
    SkillShop::RefreshEquippedSkill(id);
    // Levels are reported as one running number across ascensions: level 5 after two of them is 5
    // + 20 * 2 = 45. An ascension reports its new level 1 on the same scale, the first one as 21.
    Report(Action::Upgrade, id, skill->Level + LastLevel * skill->AscendCount);
    return true;
}

bool SkillUpgradeManager::AscendSkillById(int id)
{
    SkillBO* skill = SkillShop::GetBuyAllSkills().Find(id);
    const int ascensions = GetAscendCount(id);
    if (!skill || skill->Level < LastLevel || ascensions >= MostAscensions)
        return false;
    skill->Level = 1;
    skill->AscendCount = ascensions + 1;
    // The copies are counted from zero again, including those not yet spent.
    skill->BuyCount = skill->RemainBuyCount = 0;
    CurrencyManager::Instance().SaveSkillAscend(id);
    SkillShop::RefreshEquippedSkill(id);
    Report(Action::Ascend, id, LastLevel * skill->AscendCount + 1);
    return true;
}

int SkillUpgradeManager::GetAscendCount(int id)
{
    return CurrencyManager::Instance().GetSkillAscendCount(id);
}

// The slot must be from 0 to 2, as it is an index. The comparison is strict: slot 0 opens at
// chapter 1, slot 1 at 5 and slot 2 at 10.
bool SkillUpgradeManager::IsSlotOpen(int slot)
{
    static constexpr std::array<int, SlotsInGroup> opensAfterChapter = {0, 4, 9}; // of the enemy
    return CurrencyManager::Instance().GetEnemyChapter() > opensAfterChapter[slot];
}

bool SkillUpgradeManager::IsEquipped(int id, int group)
{
    return std::ranges::any_of(CurrencyManager::Instance().GetSkillEquipGroupIds(group),
                               [id](const auto& slot) { return slot.second == id; });
}

std::optional<int> SkillUpgradeManager::FreeSlot(int group)
{
    // A local copy, because the brackets add a missing key with 0. A slot that was never saved
    // therefore counts as empty, and the store is not touched by looking.
    SkillSlots slots = CurrencyManager::Instance().GetSkillEquipGroupIds();
    for (int slot = 0; slot < SlotsInGroup; ++slot)
        if (slots[SlotName(group, slot)] == 0 && IsSlotOpen(slot))
            return slot;
    return std::nullopt;
}

void SkillUpgradeManager::EquipSkill(int id, int group)
{
    CurrencyManager& store = CurrencyManager::Instance();
    SkillSlots slots = store.GetSkillEquipGroupIds();
    // In a full group slot 0 gives way. Whether the skill already sits in another slot is not
    // checked; the form offers equipping only when it does not.
    slots[SlotName(group, FreeSlot(group).value_or(0))] = id;
    store.AddSkillEquipGroup(slots);
    Report(Action::Equip, id, LevelOf(id));
}

bool SkillUpgradeManager::RemoveSkill(int id, int group)
{
    CurrencyManager& store = CurrencyManager::Instance();
    SkillSlots slots = store.GetSkillEquipGroupIds();
    for (int slot = 0; slot < SlotsInGroup; ++slot) {
        int& held = slots[SlotName(group, slot)];
        // 0 marks an empty slot, so an id of 0 must not match one. The other slots keep their
        // places: 3, 7, 9 without 7 becomes 3, 0, 9.
        if (held == 0 || held != id)
            continue;
        held = 0;
        store.AddSkillEquipGroup(slots);
        Report(Action::EquipOff, id, LevelOf(id));
        return true;
    }
    return false;
}

} // namespace Corvane
