#pragma once

#include "core/GameEntry.h"
#include "datatables/EventTables.h"
#include "state/LevelType.h"
#include "state/PlayerState.h"

#include <optional>

namespace Corvane
{

inline std::optional<RushKind> DungeonOf(LevelType level)
{
    switch (level) {
    case LevelType::ZombieLevel:
        return RushKind::Zombie;
    case LevelType::RomeLevel:
        return RushKind::Rome;
    case LevelType::BossLevel:
        return RushKind::Boss;
    default:
        return {};
    }
}

// The row of a level outside the campaign. There may be no such level: a save can come from a game with longer ladders.
// Then it is the last one, or the first.
template <class Row>
const Row* FindRushLevel(int level)
{
    const auto* table = GameEntry::DataTable->GetDataTable<Row>();
    if (!table || table->Count() == 0)
        return nullptr;
    if (const Row* row = table->Find(level))
        return row;
    const auto& rows = table->Rows();
    return level < rows.front().Id ? &rows.front() : &rows.back();
}

// Each dungeon has a type of its own for its rows.
template <class Visit>
auto VisitRushLevel(RushKind kind, int level, const Visit& visit)
{
    switch (kind) {
    case RushKind::Zombie:
        return visit(FindRushLevel<DRZombieRush>(level));
    case RushKind::Rome:
        return visit(FindRushLevel<DRRomeRush>(level));
    default:
        return visit(FindRushLevel<DRBossRush>(level));
    }
}

} // namespace Corvane
