/*
 * Picks the row type from the part of the table's name before the underscore, makes an empty table
 * of it and hands that to the component with the rest of the name. A name that leads to no type
 * ends in a warning, and the component is not called.
 */
#include "datatables/DataTableExtension.h"

#include "datatables/RowTypes.h"
#include "engine/base/Log.h"
#include "framework/tables/DataTableComponent.h"

#include <algorithm>

namespace Corvane
{

void DataTableExtension::LoadDataTable(framework::DataTableComponent& component, const std::string& dataTableName,
                                       const std::string& assetName, framework::UserData userData)
{
    if (dataTableName.empty() || std::ranges::count(dataTableName, '_') > 1) {
        engine::Log::Warning("Data table name is invalid.");
        return;
    }

    // Without an underscore this is the whole length, so "Shop" gives DRShop and an empty name.
    const size_t end = std::min(dataTableName.find('_'), dataTableName.size());
    const std::string rowType = "Corvane.DR" + dataTableName.substr(0, end);
    std::unique_ptr<framework::DataTableBase> table = NewDataTable(rowType);
    if (!table) {
        engine::Log::Warning("Can not get data row type with class name '{0}'.", rowType);
        return;
    }
    const std::string name = end < dataTableName.size() ? dataTableName.substr(end + 1) : "";
    component.ReadData(std::move(table), name, assetName, std::move(userData));
}

} // namespace Corvane
