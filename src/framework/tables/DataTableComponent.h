#pragma once

#include "framework/run/Service.h"
#include "framework/run/UserData.h"
#include "framework/tables/DataTable.h"

#include <map>
#include <memory>
#include <string>
#include <typeindex>

namespace framework
{

// The data tables of one run, by the type of their rows and, where a type has several, a name.
class DataTableComponent : public Service
{
public:
    // Fills a new table from an asset and announces DataTableLoaded or DataTableFailed. A table is there for its
    // readers only once all its rows are.
    void ReadData(std::unique_ptr<DataTableBase> table, const std::string& name, const std::string& asset,
                  UserData userData);

    // None when it was never loaded.
    template <class Row>
    const DataTable<Row>* GetDataTable(const std::string& name = {}) const
    {
        return static_cast<const DataTable<Row>*>(Find(typeid(DataTable<Row>), name));
    }

    // A row by its id; none when the row or its table is missing.
    template <class Row>
    const Row* GetDataRow(int id) const
    {
        const DataTable<Row>* table = GetDataTable<Row>();
        return table ? table->Find(id) : nullptr;
    }

private:
    const DataTableBase* Find(std::type_index type, const std::string& name) const;

    std::map<std::pair<std::type_index, std::string>, std::shared_ptr<const DataTableBase>> m_Tables;
};

} // namespace framework
