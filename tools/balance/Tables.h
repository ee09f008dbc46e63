#pragma once

#include "datatables/BattleTables.h"
#include "datatables/ProgressionTables.h"
#include "framework/tables/DataTable.h"

#include <filesystem>

namespace balance
{

// The tables that decide a battle and what players collect for it, straight from the sheets that people edit.
struct Tables
{
    explicit Tables(const std::filesystem::path& folder);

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
};

} // namespace balance
