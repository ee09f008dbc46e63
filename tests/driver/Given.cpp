#include "driver/Given.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

#include <fmt/format.h>

#include "core/GameEntry.h"
#include "datatables/ProgressionTables.h"
#include "driver/Driver.h"
#include "state/CurrencyManager.h"

using namespace Corvane;

namespace
{

namespace fs = std::filesystem;

CurrencyManager& Store()
{
    return CurrencyManager::Instance();
}

} // namespace

Given::Given(Driver& driver)
{
    const auto isReady = [] {
        return GameEntry::DataTable && GameEntry::DataTable->GetDataTable<DRHeroInfo>() &&
               GameEntry::DataTable->GetDataTable<DRHeroLevelUp>();
    };
    driver.Until(isReady, 30, "the tables are not there");
    if (driver.Find("StartBtn"))
        throw std::runtime_error("the first screen has looked at the store already: what is given comes before it");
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

void Given::Skill(int id, int copies) const
{
    Store().SaveSkillBuyCount(id, copies);
}

void Given::SkillSlot(int slot, int id) const
{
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
    const int spent = (star > 3 ? cost->Star4 : 0) + (star > 4 ? cost->Star5 : 0);
    Store().AddHeroInfo({.id = id,
                         .equipped = slot > 0,
                         .equipSlotIndex = slot > 0 ? slot : -1,
                         .buyCount = spent + 1,
                         .remainBuyCount = 1});
}

std::string OpenGates(const std::string& content, const std::vector<int>& features, const std::string& copy)
{
    fs::remove_all(copy);
    fs::path from = fs::absolute(content), to = copy;
    for (const char* next : {"Assets", "GameMain", "DataTables", "SystemOpen.bytes"}) {
        fs::create_directories(to);
        for (const auto& entry : fs::directory_iterator(from))
            if (entry.path().filename() != next)
                fs::create_symlink(entry.path(), to / entry.path().filename());
        from /= next;
        to /= next;
    }

    std::ostringstream bytes;
    bytes << std::ifstream(from, std::ios::binary).rdbuf();
    framework::DataTable<DRSystemOpen> table;
    table.ReadData(bytes.str());
    std::string changed;
    for (DRSystemOpen row : table.Rows()) {
        if (std::ranges::find(features, row.Id) != features.end())
            row.OpenType = row.TypeNeed = 0;
        row.WriteDataRow(changed);
    }
    std::ofstream(to, std::ios::binary) << changed;
    return copy;
}
