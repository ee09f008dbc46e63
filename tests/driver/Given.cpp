/*
 * Puts progress and belongings into the store before the first screen reads them. The constructor
 * lets frames pass until the hero tables are loaded, and refuses when StartBtn is already visible.
 * After that the methods write at once, and Hero relies on the tables that the constructor has
 * waited for.
 */
#include "driver/Given.h"

#include "core/GameEntry.h"
#include "datatables/ProgressionTables.h"
#include "driver/Driver.h"
#include "state/CurrencyManager.h"
#include "upgrades/Civilization.h"

#include <algorithm>
#include <fmt/format.h>

using namespace Corvane;

Given::Given(Driver& driver)
{
    const auto isReady = [] {
        // DataTable itself may still be null in the first frames, so it is tested before it is
        // asked for a table.
        return GameEntry::DataTable && GameEntry::DataTable->GetDataTable<DRHeroInfo>() &&
               GameEntry::DataTable->GetDataTable<DRHeroLevelUp>();
    };
    driver.Until(isReady, 30, "the tables are not there");
    if (driver.Find("StartBtn"))
        throw std::runtime_error("the first screen has looked at the store already: what is given comes before it");
}

int Given::LastChapter()
{
    int chapter = 1;
    // Goes up from chapter 1 while the next one has a first entry, so the count ends before the
    // first gap.
    while (Civilization::Find(chapter + 1, 1))
        ++chapter;
    return chapter;
}

void Given::Stage(int chapter, int building) const
{
    Store().RestoreEnemyChapter(chapter);
    Store().RestoreEnemyBuild(building);
    Store().AddEnemyBuildCur(building);
}

void Given::Camp(int chapter, int building) const
{
    Store().RestorePlayerChapter(chapter);
    Store().RestorePlayerBuild(building);
}

void Given::Card(int id, int copies) const
{
    Store().AddCardFreeCount(id, copies);
}

void Given::Bottles(int count) const
{
    Store().RestoreBottles(count);
}

void Given::Skill(int id, int copies) const
{
    Store().SaveSkillBuyCount(id, copies);
}

void Given::RedBottles(int count) const
{
    Store().AddRedBottles(count, false);
}

void Given::Trophies(int count) const
{
    Store().AddTrophy(count);
}

void Given::Rune(int id, int level) const
{
    Store().SaveRuneLevel(id, level);
}

void Given::SkillSlot(int slot, int id) const
{
    // The whole map is read, changed in one place and written back, so the other slots keep their
    // skills. Group 1 and slot 2 make the key g1_2.
    SkillSlots slots = Store().GetSkillEquipGroupIds();
    slots[fmt::format("g{}_{}", Store().GetSelectedSkillGroup(), slot)] = id;
    Store().SaveSkillEquipGroupIds(slots);
}

void Given::Hero(int id, int star, int slot) const
{
    const auto* hero = GameEntry::DataTable->GetDataRow<DRHeroInfo>(id);
    if (!hero)
        throw std::runtime_error(fmt::format("there is no hero {}", id));
    const auto& costs = GameEntry::DataTable->GetDataTable<DRHeroLevelUp>()->Rows();
    const auto cost = std::ranges::find(costs, hero->Rarity, &DRHeroLevelUp::Rarity);
    // Stars above 3 are paid in copies, and one more copy remains: with costs of 10 and 20, five
    // stars give 30 spent and a buyCount of 31.
    const int spent = (star > 3 ? cost->Star4 : 0) + (star > 4 ? cost->Star5 : 0);
    Store().AddHeroInfo({.id = id,
                         .equipped = slot > 0,
                         .equipSlotIndex = slot > 0 ? slot : -1,
                         .buyCount = spent + 1,
                         .remainBuyCount = 1});
}
