#pragma once

#include "core/GameEntry.h"

namespace Corvane
{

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

} // namespace Corvane
