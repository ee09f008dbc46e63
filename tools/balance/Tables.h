#pragma once

#include "datatables/BattleTables.h"
#include "datatables/ProgressionTables.h"
#include "framework/tables/DataTable.h"

#include <filesystem>
#include <fstream>
#include <map>

namespace balance
{

// All sheets of a table, straight from the folder in which people edit them.
template <class Row>
void Read(framework::DataTable<Row>& table, const std::filesystem::path& folder)
{
    const std::string prefix = std::string(Row::TableName()) + ".";
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        if (!entry.path().filename().string().starts_with(prefix))
            continue;
        std::ifstream lines(entry.path());
        for (std::string line; std::getline(lines, line);)
            if (!line.empty() && line[0] != '#')
                table.AddLine(line);
    }
}

struct Build
{
    double speed, radius, search;
};

// The tables that decide a battle and what players collect for it.
struct Tables
{
    explicit Tables(const std::filesystem::path& folder);

    static constexpr int StagesInChapter = 6;
    static constexpr int ExpOfWin(int runningStage) { return 40 * runningStage; } // as the table Building has it

    std::filesystem::path content; // the folder that holds the tables' one, beside screens

    // The row with this id; throws when there is none.
    template <class Row>
    static const Row& Get(const framework::DataTable<Row>& table, int id)
    {
        if (const Row* row = table.Find(id))
            return *row;
        throw std::runtime_error("table " + std::string(Row::TableName()) + " has no row " + std::to_string(id));
    }

    const Corvane::DRBuilding& Stage(int chapter, int stage) const
    {
        return Get(buildings, 500000 + chapter * 100 + stage);
    }
    const Corvane::DRPlayer& Soldier(int chapter, int building, int slot) const
    {
        return Get(players, 100000 + chapter * 100 + (building - 1) * 3 + slot);
    }

    // How a unit is built, by its template: "Player/10101".
    const Build& BuildOf(const std::string& unit) const;

    const Corvane::DRPlayer& Hero(int number) const { return Get(players, 100000 + number); }

    framework::DataTable<Corvane::DRBuilding> buildings;
    framework::DataTable<Corvane::DRPlayer> players;
    framework::DataTable<Corvane::DREnemy> enemies;
    framework::DataTable<Corvane::DRFoodProduce> food;
    framework::DataTable<Corvane::DRBuildingPrice> houses;

    framework::DataTable<Corvane::DRSystemOpen> gates;
    framework::DataTable<Corvane::DRKingLevel> kingLevels;
    framework::DataTable<Corvane::DRCardHero> cards;
    framework::DataTable<Corvane::DRCardBuyLevel> cardOdds;
    framework::DataTable<Corvane::DRSkillInfo> skills;
    framework::DataTable<Corvane::DRRune> runes;
    framework::DataTable<Corvane::DRHeroDrawItems> heroPrizes;
    framework::DataTable<Corvane::DRHeroEquipmentInfo> equipment;

private:
    std::map<std::string, Build> m_Builds;
};

} // namespace balance
