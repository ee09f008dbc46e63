/*
 * Makes a table from a class name by comparing it with the name of each row type in both lists.
 */
#include "datatables/RowTypes.h"

namespace Corvane
{

std::unique_ptr<framework::DataTableBase> NewDataTable(std::string_view rowType)
{
    // TableName() lacks this prefix: "Corvane.DREnemy" is looked up as "Enemy".
    constexpr std::string_view prefix = "Corvane.DR";
    if (!rowType.starts_with(prefix))
        return nullptr;

    std::unique_ptr<framework::DataTableBase> table;
    const auto find = [&, name = rowType.substr(prefix.size())]<class Row>() {
        if (Row::TableName() == name)
            table = std::make_unique<framework::DataTable<Row>>();
    };
    ForEachRowType<TableRows>(find);
    ForEachRowType<OtherRows>(find);
    return table;
}

} // namespace Corvane
