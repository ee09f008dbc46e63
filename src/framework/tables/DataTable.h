#pragma once

#include "framework/tables/DataTableReader.h"

#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace framework
{

class DataTableBase
{
public:
    virtual ~DataTableBase() = default;

    // Reads the whole asset, once. Throws with the id of the row that does not fit; the table is then of no use.
    virtual void ReadData(std::string_view bytes) = 0;

    virtual int Count() const = 0;

    // What the content compiler does: takes rows in their text form (and tells their ids), gives the asset's bytes.
    virtual int AddLine(std::string_view line) = 0;
    virtual std::string WriteData() const = 0;
};

// The rows of one data table. They never change and stay where they are until the framework restarts.
template <class Row>
class DataTable final : public DataTableBase
{
public:
    // The row with this id, or none.
    const Row* Find(int id) const
    {
        const auto found = m_ById.find(id);
        return found == m_ById.end() ? nullptr : &m_Rows[found->second];
    }

    // All rows in the order of the asset, which some readers rely on.
    const std::vector<Row>& Rows() const { return m_Rows; }

    int Count() const override { return static_cast<int>(m_Rows.size()); }

    void ReadData(std::string_view bytes) override
    {
        for (DataTableReader asset(bytes); !asset.AtEnd();) {
            Row row;
            try {
                const auto length = static_cast<uint32_t>(asset.Int());
                row.ParseDataRow(DataTableReader(asset.Ahead(length))); // so that a row without its end has an id
                asset.Bytes(length);
            } catch (const std::exception& error) {
                throw std::runtime_error(Name(row) + ": " + error.what());
            }
            Add(std::move(row));
        }
    }

    int AddLine(std::string_view line) override
    {
        Row row;
        row.ParseDataRow(line);
        Add(std::move(row));
        return m_Rows.back().Id;
    }

    std::string WriteData() const override
    {
        std::string bytes;
        for (const Row& row : m_Rows)
            row.WriteDataRow(bytes);
        return bytes;
    }

private:
    void Add(Row row)
    {
        if (!m_ById.emplace(row.Id, m_Rows.size()).second)
            throw std::runtime_error(Name(row) + " occurs twice");
        m_Rows.push_back(std::move(row));
    }

    // "Enemy row 20101"; a row that fails before its id is known is named by its place.
    std::string Name(const Row& row) const
    {
        const std::string id = row.Id ? std::to_string(row.Id) : "number " + std::to_string(Count() + 1);
        return std::string(Row::TableName()) + " row " + id;
    }

    std::vector<Row> m_Rows;
    std::unordered_map<int, size_t> m_ById;
};

} // namespace framework
