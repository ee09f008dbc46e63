/*
 * Looks up a row of the offers by its enum value or by its product id.
 */
#pragma once

#include "core/GameEntry.h"
#include "datatables/DailyTables.h"
#include "shop/Shop.h"

#include <algorithm>
#include <string_view>

namespace Corvane
{

inline const DRShop* FindOffer(Shop offer)
{
    // The enum value is the row id: Coinbundle asks for row 3.
    return GameEntry::DataTable->GetDataRow<DRShop>(static_cast<int>(offer));
}

inline const DRShop* FindOffer(std::string_view productId)
{
    const auto& rows = GameEntry::DataTable->GetDataTable<DRShop>()->Rows();
    const auto row = std::ranges::find(rows, productId, &DRShop::ProductId);
    // Null when no row matches; among duplicates the first wins.
    return row == rows.end() ? nullptr : &*row;
}

} // namespace Corvane
