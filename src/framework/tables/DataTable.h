#pragma once

#include "framework/tables/DataTableReader.h"

#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace framework
{

// What is the same for all rows. The compiler need not write it anew for each of their types.
class DataTableBase
{
public:
    explicit DataTableBase(std::string_view name) : m_Name(name) {}
    virtual ~DataTableBase() = default;

    int Count() const { return static_cast<int>(m_Places.size()); }

    // Reads the whole asset, once. Throws with the id of the row that does not fit; the table is then of no use.
    void ReadData(std::string_view bytes)
    {
        for (DataTableReader asset(bytes); !asset.AtEnd();) {
            const int& id = AddRow();
            try {
                const auto length = static_cast<uint32_t>(asset.Int());
                ParseRow(DataTableReader(asset.Ahead(length))); // so that a row without its end has an id
                asset.Bytes(length);
            } catch (const std::exception& error) {
                throw std::runtime_error(Name(id) + ": " + error.what());
            }
            Register(id);
        }
    }

    // What the content compiler does: takes rows in their text form (and tells their ids), gives the asset's bytes.
    int AddLine(std::string_view line)
    {
        const int& id = AddRow();
        try {
            ParseRow(line);
            Register(id);
        } catch (...) {
            DropRow();
            throw;
        }
        return id;
    }

    virtual std::string WriteData() const = 0;

protected:
    // Where the row with this id stands, or −1.
    int PlaceOf(int id) const
    {
        const auto found = m_Places.find(id);
        return found == m_Places.end() ? -1 : found->second;
    }

private:
    virtual const int& AddRow() = 0; // an empty one at the end; returns its id
    virtual void DropRow() = 0;      // the last one
    virtual void ParseRow(DataTableReader bytes) = 0;
    virtual void ParseRow(std::string_view line) = 0;

    void Register(int id)
    {
        if (!m_Places.emplace(id, Count()).second)
            throw std::runtime_error(Name(id) + " occurs twice");
    }

    // "Enemy row 20101"; a row that fails before its id is known is named by its place.
    std::string Name(int id) const
    {
        return std::string(m_Name) + " row " + (id ? std::to_string(id) : "number " + std::to_string(Count() + 1));
    }

    std::string_view m_Name;
    std::unordered_map<int, int> m_Places;
};

// The rows of one data table. They never change and stay where they are until the framework restarts.
template <class Row>
class DataTable final : public DataTableBase
{
public:
    DataTable() : DataTableBase(Row::TableName()) {}

    // The row with this id, or none.
    const Row* Find(int id) const
    {
        const int place = PlaceOf(id);
        return place < 0 ? nullptr : &m_Rows[static_cast<size_t>(place)];
    }

    // All rows in the order of the asset, which some readers rely on.
    const std::vector<Row>& Rows() const { return m_Rows; }

    std::string WriteData() const override
    {
        std::string bytes;
        for (const Row& row : m_Rows)
            row.WriteDataRow(bytes);
        return bytes;
    }

private:
    const int& AddRow() override { return m_Rows.emplace_back().Id; }
    void DropRow() override { m_Rows.pop_back(); }
    void ParseRow(DataTableReader bytes) override { m_Rows.back().ParseDataRow(bytes); }
    void ParseRow(std::string_view line) override { m_Rows.back().ParseDataRow(line); }

    std::vector<Row> m_Rows;
};

} // namespace framework
