/*
 * Keeps skill slots, cards and heroes in the saved settings. The skill groups lie in one map,
 * which is filled up and written back when a read finds slots missing. A battle takes the group
 * remembered for its kind of level, or else the selected one.
 */
#include "state/PlayerCollections.h"

#include "framework/settings/SettingComponent.h"

#include <fmt/format.h>

namespace Corvane
{
namespace
{

constexpr int SkillGroups = 3, SkillSlotsInGroup = 3;

// Group 1, slot 2 becomes "g1_2". Saved maps use these names, so a new form would no longer find
// their slots.
std::string SlotName(int group, int slot)
{
    return fmt::format("g{}_{}", group, slot);
}

} // namespace

SkillSlots PlayerCollections::GetSkillEquipGroupIds()
{
    SkillSlots slots = Load(Saved::SkillEquipGroup);
    if (slots.empty()) { // what an older save took along becomes the first group
        const SkillSlots former = GetSkillEquipIds();
        for (int slot = 0; slot < SkillSlotsInGroup; ++slot) {
            const auto skill = former.find(std::to_string(slot));
            slots[SlotName(0, slot)] = skill == former.end() ? 0 : skill->second;
        }
    }
    // Taken before the gaps are filled, so a write follows just when slots were added: an empty
    // save has 3 here and 9 below.
    const size_t known = slots.size();
    for (int group = 0; group < SkillGroups; ++group)
        for (int slot = 0; slot < SkillSlotsInGroup; ++slot)
            slots.try_emplace(SlotName(group, slot), 0);
    if (slots.size() != known)
        SaveSkillEquipGroupIds(slots);
    return slots;
}

SkillSlots PlayerCollections::GetSkillEquipGroupIds(int group)
{
    SkillSlots all = GetSkillEquipGroupIds(), slots;
    for (int slot = 0; slot < SkillSlotsInGroup; ++slot)
        slots[SlotName(group, slot)] = all[SlotName(group, slot)];
    return slots;
}

void PlayerCollections::SaveSkillEquipGroupIds(const SkillSlots& slots)
{
    Save(Saved::SkillEquipGroup, slots);
}

SkillSlots PlayerCollections::GetSkillEquipIds() const
{
    const SkillSlots slots = Load(Saved::SkillEquip);
    return slots.empty() ? SkillSlots{{"0", 0}, {"1", 0}, {"2", 0}} : slots;
}

int PlayerCollections::GetModeSkillGroup(EnterPos enterPos) const
{
    // -1 means no group is remembered, as 0 is a group itself.
    return enterPos == EnterPos::None ? -1 : LoadOf(Saved::ModeSkillGroupOf, static_cast<int>(enterPos), -1);
}

void PlayerCollections::SetModeSkillGroup(EnterPos enterPos, int group)
{
    if (enterPos != EnterPos::None)
        SaveKey(KeyOf(Saved::ModeSkillGroupOf.key, static_cast<int>(enterPos)), group, false);
}

int PlayerCollections::GetBattleSkillGroup() const
{
    const int group = GetModeSkillGroup(CurEnterPos);
    return group >= 0 ? group : GetSelectedSkillGroup();
}

void PlayerCollections::AddCardBuyCount(int id, int amount)
{
    const framework::HoldSaves together;
    // AddCardFreeCount raises the card's own count and leaves the total, which grows below.
    AddCardFreeCount(id, amount);
    Add(Saved::CardTotalBuyCount, cardTotalBuyCount, amount);
}

void PlayerCollections::SaveSkillAscend(int id)
{
    const framework::HoldSaves together;
    AddSkillAscendCount(id, 1);
    // Copies left over are not carried on: 12 bought and 10 used become 0 and 0.
    SaveSkillBuyCount(id, 0);
    SaveSkillUsedCount(id, 0);
}

std::optional<HeroDO> PlayerCollections::GetHeroInfo(int id) const
{
    return Find(Saved::HeroInfoOf, id);
}

std::optional<HeroEquipmentDO> PlayerCollections::GetHeroEquipment(int id) const
{
    return Find(Saved::HeroEquipmentOf, id);
}

} // namespace Corvane
