/*
 * Gives named access to the saved numbers and records of skills, cards, runes and heroes. Each Get
 * of a count per id reads the store, with 0 for an id not yet saved, and the matching Add reads,
 * adds and saves again, so no copy is held here. The total of bought cards differs: it is a field,
 * which is saved from memory. The skill groups rest on two saved maps, the older of which fills
 * the first group when the newer is empty.
 */
#pragma once

#include "state/PlayerGates.h"

#include <optional>

namespace Corvane
{

// Battle skills, cards, runes and heroes.
//
// Up to three skills are taken along. There are three groups to choose from, one of them for main levels; each other
// kind of level may remember its own.
class PlayerCollections : public PlayerGates
{
public:
    // Not const, because a read may bring over the older map or add missing slots and save the
    // result.
    SkillSlots GetSkillEquipGroupIds();
    SkillSlots GetSkillEquipGroupIds(int group);
    // Replaces the whole map: one that holds a single group drops the other two, which the next
    // load fills with 0.
    void SaveSkillEquipGroupIds(const SkillSlots& slots);
    void AddSkillEquipGroup(const SkillSlots& slots) { SaveSkillEquipGroupIds(slots); }
    int GetSelectedSkillGroup() const { return Load(Saved::SelectedSkillGroup); }
    void SetSelectedSkillGroup(int group) { SaveUnflushed(Saved::SelectedSkillGroup, group); }
    // -1 for EnterPos::None and for a kind of level without a group of its own.
    int GetModeSkillGroup(EnterPos enterPos) const;
    void SetModeSkillGroup(EnterPos enterPos, int group);
    int GetBattleSkillGroup() const;
    SkillSlots GetSkillEquipIds() const;
    void SaveSkillEquipIds(const SkillSlots& slots) { Save(Saved::SkillEquip, slots); }
    void AddSkillEquip(const SkillSlots& slots) { SaveSkillEquipIds(slots); }

    // Copies obtained and copies spent on levels.
    int GetCardTotalBuyCount() const { return cardTotalBuyCount; }
    // Takes no value but writes the field as it stands.
    void SaveCardTotalBuyCount() { Save(Saved::CardTotalBuyCount, cardTotalBuyCount); }
    int GetCardBuyCount(int id) const { return LoadOf(Saved::CardBuyCountOf, id, 0); }
    int GetCardUsedCount(int id) const { return LoadOf(Saved::CardUsedCountOf, id, 0); }
    int GetSkillBuyCount(int id) const { return LoadOf(Saved::SkillBuyCountOf, id, 0); }
    int GetSkillUsedCount(int id) const { return LoadOf(Saved::SkillUsedCountOf, id, 0); }
    int GetSkillAscendCount(int id) const { return LoadOf(Saved::SkillAscendOf, id, 0); }
    int GetRuneLevel(int id) const { return LoadOf(Saved::RuneLevelOf, id, 0); }
    void SaveCardBuyCount(int id, int count) { SaveOf(Saved::CardBuyCountOf, id, count); }
    void SaveCardUsedCount(int id, int count) { SaveOf(Saved::CardUsedCountOf, id, count); }
    void SaveSkillBuyCount(int id, int count) { SaveOf(Saved::SkillBuyCountOf, id, count); }
    void SaveSkillUsedCount(int id, int count) { SaveOf(Saved::SkillUsedCountOf, id, count); }
    void SaveSkillAscendCount(int id, int count) { SaveOf(Saved::SkillAscendOf, id, count); }
    void SaveRuneLevel(int id, int level) { SaveOf(Saved::RuneLevelOf, id, level); }
    // Raises this card's count and not the total; AddCardBuyCount raises both.
    void AddCardFreeCount(int id, int amount) { SaveCardBuyCount(id, GetCardBuyCount(id) + amount); }
    void AddCardBuyCount(int id, int amount);
    void AddCardUsedCount(int id, int amount) { SaveCardUsedCount(id, GetCardUsedCount(id) + amount); }
    void AddSkillBuyCount(int id, int amount) { SaveSkillBuyCount(id, GetSkillBuyCount(id) + amount); }
    // Nothing is checked against the bought count, so the caller must see that enough copies are
    // left.
    void AddSkillUsedCount(int id, int amount) { SaveSkillUsedCount(id, GetSkillUsedCount(id) + amount); }
    void AddSkillAscendCount(int id, int amount) { SaveSkillAscendCount(id, GetSkillAscendCount(id) + amount); }
    void AddRuneLevel(int id, int amount) { SaveRuneLevel(id, GetRuneLevel(id) + amount); }
    void ResetRuneLevel(int id) { SaveRuneLevel(id, 0); }
    void SaveSkillAscend(int id); // one ascension more, and the copies begin anew

    std::optional<HeroDO> GetHeroInfo(int id) const;
    // The record's own id makes the key, so saving a hero again replaces his record.
    void SaveHeroInfo(const HeroDO& hero) { SaveOf(Saved::HeroInfoOf, hero.id, hero); }
    void AddHeroInfo(const HeroDO& hero) { SaveHeroInfo(hero); }
    std::optional<HeroEquipmentDO> GetHeroEquipment(int id) const;
    void SaveHeroEquipment(const HeroEquipmentDO& item) { SaveOf(Saved::HeroEquipmentOf, item.id, item); }
    void AddHeroEquipment(const HeroEquipmentDO& item) { SaveHeroEquipment(item); }
    int GetHeroEquipmenHeroEquipmentPityRare() const { return Load(Saved::RarePityCounter); }
    int GetHeroEquipmenHeroEquipmentPityEpic() const { return Load(Saved::EpicPityCounter); }
    int GetHeroEquipmenHeroEquipmentPityLegendary() const { return Load(Saved::LegendaryPityCounter); }
    // Stores the new count itself, not a step to add.
    void SaveHeroEquipmentPityRare(int count) { Save(Saved::RarePityCounter, count); }
    void SaveHeroEquipmentPityEpic(int count) { Save(Saved::EpicPityCounter, count); }
    void SaveHeroEquipmentPityLegendary(int count) { Save(Saved::LegendaryPityCounter, count); }
    // Bought or opened by progress, either will do; slot 3 below has no such gate.
    bool GetHeroSlot2Buy() const { return Load(Saved::HeroSlot2Buy) || IsHeroSlot2Open(); }
    bool GetHeroSlot3Buy() const { return Load(Saved::HeroSlot3Buy); }
    void SaveHeroSlot2Buy(bool isBuy) { Save(Saved::HeroSlot2Buy, isBuy); }
    void SaveHeroSlot3Buy(bool isBuy) { Save(Saved::HeroSlot3Buy, isBuy); }
};

} // namespace Corvane
