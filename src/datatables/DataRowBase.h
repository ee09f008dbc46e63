#pragma once

#include "framework/tables/DataTableReader.h"

#include <cstddef>
#include <new>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// Declares a column: a plain field that also tells the row type its name, its kind and its place. The columns of a row
// type, in the order in which they stand, are its binary form and its text form.
#define COLUMN(type, name) type name = Corvane::NewColumn<type>(#name, &name)

// Makes the columns that differ only by a number (stem1, stem2 …) readable by that number and by their position.
#define FAMILY(type, stem)                                                                                             \
    const type& Get##stem(int id) const                                                                                \
    {                                                                                                                  \
        return stem##Family().ByKey(this, id);                                                                         \
    }                                                                                                                  \
    const type& Get##stem##At(int index) const                                                                         \
    {                                                                                                                  \
        return stem##Family().At(this, index);                                                                         \
    }                                                                                                                  \
    int stem##Count() const                                                                                            \
    {                                                                                                                  \
        return stem##Family().Count();                                                                                 \
    }                                                                                                                  \
    const Corvane::ColumnFamily<type>& stem##Family() const                                                            \
    {                                                                                                                  \
        static const Corvane::ColumnFamily<type> family(Corvane::ColumnsOf(this), #stem);                              \
        return family;                                                                                                 \
    }

namespace Corvane
{

struct Column
{
    enum class Kind
    {
        Int,
        Float,
        Double,
        Bool,
        Text,
        Floats,
    };

    std::string_view name;
    Kind kind;
    size_t offset;

    template <class T>
    static constexpr Kind KindOf()
    {
        if constexpr (std::is_same_v<T, int>)
            return Kind::Int;
        else if constexpr (std::is_same_v<T, float>)
            return Kind::Float;
        else if constexpr (std::is_same_v<T, double>)
            return Kind::Double;
        else if constexpr (std::is_same_v<T, bool>)
            return Kind::Bool;
        else if constexpr (std::is_same_v<T, std::string>)
            return Kind::Text;
        else {
            static_assert(std::is_same_v<T, std::vector<float>>, "no column has this type");
            return Kind::Floats;
        }
    }
};

using Columns = std::vector<Column>;

// While a first object of a row type is built, its columns report here.
struct ColumnRecorder
{
    const void* object;
    Columns columns;

    void Add(const char* name, Column::Kind kind, void* place);

    static inline constinit thread_local ColumnRecorder* s_Current = nullptr;
};

template <class T>
T NewColumn(const char* name, T* place)
{
    if (ColumnRecorder::s_Current)
        ColumnRecorder::s_Current->Add(name, Column::KindOf<T>(), place);
    return T();
}

// The columns of a row type, or of a part that several row types share.
template <class Part>
const Columns& ColumnsOf(const Part*)
{
    static const Columns columns = [] {
        alignas(Part) std::byte place[sizeof(Part)];
        ColumnRecorder recorder{place, {}};
        ColumnRecorder::s_Current = &recorder;
        (new (place) Part)->~Part();
        ColumnRecorder::s_Current = nullptr;
        return std::move(recorder.columns);
    }();
    return columns;
}

// The columns `stem` + number of a row type.
template <class T>
class ColumnFamily
{
public:
    ColumnFamily(const Columns& columns, const std::string& stem);

    int Count() const { return static_cast<int>(m_Members.size()); }
    const T& ByKey(const void* row, int key) const;
    const T& At(const void* row, int index) const;

private:
    struct Member
    {
        int key;
        size_t offset;
    };

    std::string m_Stem;
    std::vector<Member> m_Members;
};

// One row of a data table. Both forms fill it in the order of its columns and throw when the data does not fit.
struct DataRowBase
{
    int Id = 0;

protected:
    // `commentCell` is a cell of the text form that only people read; 0 when the table has none.
    void ParseText(std::string_view line, const Columns& columns, size_t commentCell);
    void ParseBinary(framework::DataTableReader bytes, const Columns& columns);
    void AppendBinary(std::string& asset, const Columns& columns) const;
};

// What every row type derives from: `struct DRWeapon : DataRow<DRWeapon>`.
template <class Row>
struct DataRow : DataRowBase
{
    static constexpr size_t CommentCell = 0;

    // "Enemy" for DREnemy.
    static constexpr std::string_view TableName()
    {
        constexpr std::string_view function = __PRETTY_FUNCTION__;
        constexpr size_t start = function.find("= Corvane::DR") + 13;
        return function.substr(start, function.find_first_of(";]", start) - start);
    }

    static const Corvane::Columns& Columns() { return ColumnsOf(static_cast<const Row*>(nullptr)); }

    // One line of the text form: cells separated by tabs, the first one free, then the id and the columns.
    void ParseDataRow(std::string_view line) { ParseText(line, Columns(), Row::CommentCell); }

    // The bytes of one row of the binary form. Surplus bytes are ignored.
    void ParseDataRow(framework::DataTableReader bytes) { ParseBinary(bytes, Columns()); }

    // Appends the row to a table asset.
    void WriteDataRow(std::string& asset) const { AppendBinary(asset, Columns()); }
};

} // namespace Corvane
