#pragma once

#include "core/GameEntry.h"
#include "datatables/DailyTables.h"

#include <algorithm>
#include <string_view>

namespace Corvane
{

// The offers: rows of the table Shop.
enum class Shop
{
    None,
    Smalloffer,
    Bigoffer,
    Coinbundle,
    Merchantbundle,
    Diamond1000,
    Diamond3050,
    Diamond9500,
    Fund,
    Season,
    StarterPack,
    ChristmasEven,
    Diamond2000,
    Diamond6050,
    Diamond12200,
    Month,
};

inline const DRShop* FindOffer(Shop offer)
{
    return GameEntry::DataTable->GetDataRow<DRShop>(static_cast<int>(offer));
}

inline const DRShop* FindOffer(std::string_view productId)
{
    const auto& rows = GameEntry::DataTable->GetDataTable<DRShop>()->Rows();
    const auto row = std::ranges::find(rows, productId, &DRShop::ProductId);
    return row == rows.end() ? nullptr : &*row;
}

} // namespace Corvane
