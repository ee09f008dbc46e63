/*
 * Converts a table row between its text line, its binary form and the fields of a struct.
 * ColumnRecorder notes name, kind and byte offset of a field, and VisitField turns kind and offset
 * back into a typed reference for Parse, Read or Write. ParseText fills a row from text,
 * AppendBinary writes it out, and ParseBinary takes it in again. The binary form carries no names
 * or kinds, so writer and reader must use the same columns in the same order.
 */
#include "datatables/DataRowBase.h"

#include "datatables/CellValue.h"
#include "datatables/DataTableExtension.h"

#include <algorithm>
#include <stdexcept>

namespace Corvane
{

namespace
{

// Works on the ends alone; the same character inside a cell stays. The result points into the
// caller's text.
std::string_view Trim(std::string_view cell)
{
    while (cell.starts_with(DataTableExtension::DataTrimSeparators))
        cell.remove_prefix(1);
    while (cell.ends_with(DataTableExtension::DataTrimSeparators))
        cell.remove_suffix(1);
    return cell;
}

bool ParseBool(std::string_view text)
{
    std::string lower(text);
    // Setting this bit makes an ASCII capital small and leaves small letters as they are, so
    // "TRUE" and "True" both pass.
    for (char& letter : lower)
        letter = static_cast<char>(letter | 0x20);
    if (lower != "true" && lower != "false")
        throw std::runtime_error("'" + std::string(text) + "' is neither True nor False");
    return lower == "true";
}

// Seven bits a byte, lowest first, with the high bit set while more follow: 300 becomes AC 02. A
// negative int arrives here as a large unsigned number and takes five bytes.
void Append7BitInt(std::string& bytes, uint32_t value)
{
    for (; value >= 0x80; value >>= 7)
        bytes += static_cast<char>(value | 0x80);
    bytes += static_cast<char>(value);
}

template <class T>
void AppendRaw(std::string& bytes, T value)
{
    // The bytes go out in the memory order of the machine that writes the table.
    bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
}

// One overload a kind of column for each way to fill or write it.
void Parse(std::string_view cell, int& field)
{
    field = ParseCellNumber<int>(cell);
}
void Parse(std::string_view cell, float& field)
{
    field = ParseCellNumber<float>(cell);
}
void Parse(std::string_view cell, double& field)
{
    field = ParseCellNumber<double>(cell);
}
void Parse(std::string_view cell, bool& field)
{
    field = ParseBool(cell);
}
void Parse(std::string_view cell, std::string& field)
{
    field = cell;
}
void Parse(std::string_view cell, std::vector<float>& field)
{
    field = DataTableExtension::ParseList_float(cell);
}

void Read(framework::DataTableReader& bytes, int& field)
{
    field = bytes.Int();
}
void Read(framework::DataTableReader& bytes, float& field)
{
    field = bytes.Float();
}
void Read(framework::DataTableReader& bytes, double& field)
{
    field = bytes.Double();
}
void Read(framework::DataTableReader& bytes, bool& field)
{
    field = bytes.Bool();
}
void Read(framework::DataTableReader& bytes, std::string& field)
{
    field = bytes.Text();
}
void Read(framework::DataTableReader& bytes, std::vector<float>& field)
{
    field = bytes.Floats();
}

void Write(std::string& bytes, int field)
{
    Append7BitInt(bytes, static_cast<uint32_t>(field));
}
void Write(std::string& bytes, float field)
{
    AppendRaw(bytes, field);
}
void Write(std::string& bytes, double field)
{
    AppendRaw(bytes, field);
}
void Write(std::string& bytes, bool field)
{
    bytes += field ? '\1' : '\0';
}
void Write(std::string& bytes, const std::string& field)
{
    // The length counts bytes, not characters, and no terminator follows the text.
    Append7BitInt(bytes, static_cast<uint32_t>(field.size()));
    bytes += field;
}
void Write(std::string& bytes, const std::vector<float>& field)
{
    Append7BitInt(bytes, static_cast<uint32_t>(field.size()));
    for (const float value : field)
        AppendRaw(bytes, value);
}

// T must be the type that the column's kind stands for, since nothing here checks it. A const row
// gives a const field, which lets AppendBinary share this path.
template <class T, class Row>
auto& Field(Row* row, const Column& column)
{
    constexpr bool fixed = std::is_const_v<Row>;
    auto* start = reinterpret_cast<std::conditional_t<fixed, const std::byte, std::byte>*>(row);
    return *reinterpret_cast<std::conditional_t<fixed, const T, T>*>(start + column.offset);
}

// Work is compiled for all the types below, so a new kind needs its case here and its overloads of
// Parse, Read and Write.
template <class Row, class Work>
void VisitField(Row* row, const Column& column, Work work)
{
    switch (column.kind) {
    case Column::Kind::Int:
        return work(Field<int>(row, column));
    case Column::Kind::Float:
        return work(Field<float>(row, column));
    case Column::Kind::Double:
        return work(Field<double>(row, column));
    case Column::Kind::Bool:
        return work(Field<bool>(row, column));
    case Column::Kind::Text:
        return work(Field<std::string>(row, column));
    case Column::Kind::Floats:
        return work(Field<std::vector<float>>(row, column));
    }
}

} // namespace

template <class T>
ColumnFamily<T>::ColumnFamily(const Columns& columns, const std::string& stem) : m_Stem(stem)
{
    for (const Column& column : columns) {
        // The limit keeps substr from throwing when a name is shorter than the stem. For the stem
        // "Wave_", the column "Wave_10" leaves "10", while "Waves" is passed over.
        const std::string_view number = column.name.substr(std::min(stem.size(), column.name.size()));
        if (!column.name.starts_with(stem) || number.empty() ||
            number.find_first_not_of("0123456789") != std::string_view::npos)
            continue;
        // Members are later read as T straight from their offset, so a column of another type must
        // not get in.
        if (column.kind != Column::KindOf<T>())
            throw std::logic_error("column " + std::string(column.name) + " is of another type than its family");
        m_Members.push_back({std::stoi(std::string(number)), column.offset});
    }
}

// Looks for the number in the column's name, whereas At counts places from 0: in a family numbered
// from 1, key 1 is index 0.
template <class T>
const T& ColumnFamily<T>::ByKey(const void* row, int key) const
{
    for (size_t i = 0; i < m_Members.size(); ++i)
        if (m_Members[i].key == key)
            return At(row, static_cast<int>(i));
    throw std::out_of_range("Get" + m_Stem + " with invalid id '" + std::to_string(key) + "'.");
}

template <class T>
const T& ColumnFamily<T>::At(const void* row, int index) const
{
    if (index < 0 || index >= Count())
        throw std::out_of_range("Get" + m_Stem + "At with invalid index '" + std::to_string(index) + "'.");
    // The row must be of the type whose columns built this family. The reference points into that
    // row and lives no longer than it.
    return *reinterpret_cast<const T*>(static_cast<const std::byte*>(row) +
                                       m_Members[static_cast<size_t>(index)].offset);
}

// The members are defined in this source file, so a family of another type does not link until it
// has a line here.
template class ColumnFamily<int>;
template class ColumnFamily<float>;
template class ColumnFamily<std::string>;

void ColumnRecorder::Add(const char* name, Column::Kind kind, void* place)
{
    // The place has to lie inside the object. The offset then holds for other rows of the same
    // type too.
    const auto offset = static_cast<const std::byte*>(place) - static_cast<const std::byte*>(object);
    columns.push_back({name, kind, static_cast<size_t>(offset)});
}

void DataRowBase::ParseText(std::string_view line, const Columns& columns, size_t commentCell)
{
    std::vector<std::string_view> cells;
    ForEachPiece(line, DataTableExtension::DataSplitSeparators,
                 [&](std::string_view cell) { cells.push_back(Trim(cell)); });
    // 0 means that there is no comment. Removing the cell moves later ones down, so the first
    // column is at index 2 with or without it.
    if (commentCell && commentCell < cells.size())
        cells.erase(cells.begin() + static_cast<std::ptrdiff_t>(commentCell));

    const auto parse = [&](std::string_view name, size_t cell, auto& field) {
        // A short line is an error, while cells beyond the last column are ignored.
        if (cell >= cells.size())
            throw std::runtime_error("there is no cell for " + std::string(name));
        try {
            Parse(cells[cell], field);
        } catch (const std::runtime_error& error) {
            // Puts the column's name in front, as in "Volume: 'x' is no number with a decimal
            // point". Fields before the failing one already have their new values.
            throw std::runtime_error(std::string(name) + ": " + error.what());
        }
    };
    parse("Id", 1, Id);
    for (size_t i = 0; i < columns.size(); ++i)
        VisitField(this, columns[i], [&](auto& field) { parse(columns[i].name, i + 2, field); });
}

// The reader must stand at the Id, behind the length that AppendBinary puts before a row.
void DataRowBase::ParseBinary(framework::DataTableReader bytes, const Columns& columns)
{
    Id = bytes.Int();
    for (const Column& column : columns)
        VisitField(this, column, [&](auto& field) { Read(bytes, field); });
}

void DataRowBase::AppendBinary(std::string& asset, const Columns& columns) const
{
    // Built apart from the asset because the row's length goes in front and is known only once the
    // fields are written.
    std::string row;
    Append7BitInt(row, static_cast<uint32_t>(Id));
    for (const Column& column : columns)
        VisitField(this, column, [&](const auto& field) { Write(row, field); });
    Append7BitInt(asset, static_cast<uint32_t>(row.size()));
    asset += row;
}

} // namespace Corvane
