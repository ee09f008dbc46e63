#pragma once

#include "compiler/Inventory.h"
#include "compiler/Job.h"
#include "datatables/RowTypes.h"
#include "engine/base/EnumNames.h"

#include <algorithm>
#include <cstdlib>
#include <fmt/format.h>
#include <map>
#include <memory>
#include <vector>

namespace content
{

// All tables as their authors wrote them. Checks ask it for rows, and complain through it at the row's own line.
class TableSet
{
public:
    // Complains about whatever can not be read.
    explicit TableSet(Job& job);

    // Whether every table is there and every line could be read.
    bool IsWhole() const { return m_Whole; }

    void Write() const;

    template <class Row>
    const std::vector<Row>& Rows() const
    {
        return Table<Row>().Rows();
    }
    template <class Row>
    const Row* Find(int id) const
    {
        return Table<Row>().Find(id);
    }

    template <class Row, class... Args>
    void Error(const Row& row, fmt::format_string<Args...> text, Args&&... args) const
    {
        const Place& place = PlaceOf(row);
        m_Job.Error(place.file, place.line, fmt::format(text, std::forward<Args>(args)...));
    }
    template <class Row, class... Args>
    void Expect(bool fits, const Row& row, fmt::format_string<Args...> text, Args&&... args) const
    {
        if (!fits)
            Error(row, text, std::forward<Args>(args)...);
    }

    // The rows that code asks for by number, as runs from a first to a last id.
    using Runs = std::vector<std::pair<int, int>>;
    template <class Row>
    void ExpectRows(const Runs& runs) const
    {
        for (const auto& [first, last] : runs)
            for (int id = first; id <= last; ++id)
                if (!Find<Row>(id))
                    m_Job.Error(FileNear<Row>(id), 0, fmt::format("row {} is missing", id));
    }
    // The same for tables that have no other rows.
    template <class Row>
    void ExpectOnlyRows(const Runs& runs) const
    {
        ExpectRows<Row>(runs);
        for (const Row& row : Rows<Row>())
            Expect(Contains(runs, row.Id), row, "nothing asks for a row {}", row.Id);
    }
    static bool Contains(const Runs& runs, int id);
    // What an enumeration numbers, from the first value of each block on.
    template <class E, int... Firsts>
    static Runs RunsOf()
    {
        return {{Firsts, Firsts + static_cast<int>(engine::EnumNames::Count<E, Firsts>()) - 1}...};
    }

    // What the cells of a row may hold. `column` is for the message.
    template <class Target, class Row>
    void ExpectRowOf(const Row& row, std::string_view column, int id) const
    {
        Expect(Find<Target>(id), row, "{}: table {} has no row {}", column, Target::TableName(), id);
    }
    template <class Target, class Row>
    void ExpectRowOrNone(const Row& row, std::string_view column, int id) const
    {
        if (id != 0)
            ExpectRowOf<Target>(row, column, id);
    }
    template <class Row>
    void ExpectOneOf(const Row& row, std::string_view column, const std::string& value, std::string_view members) const
    {
        const std::string padded = fmt::format(" {} ", members);
        Expect(!value.empty() && padded.find(" " + value + " ") != padded.npos, row, "{}: '{}' is none of {}", column,
               value, members);
    }
    // The same for a column that names the members of an enumeration. None and Count are no kinds.
    template <class E, int First = 0, class Row>
    void ExpectMemberOf(const Row& row, std::string_view column, const std::string& value) const
    {
        static const std::string members = [] {
            std::string names;
            for (const std::string_view name : engine::EnumNames::Names<E, First>())
                if (name != "None" && name != "Count")
                    names += (names.empty() ? "" : " ") + std::string(name);
            return names;
        }();
        ExpectOneOf(row, column, value, members);
    }
    template <class Row>
    void ExpectText(const Row& row, std::string_view column, const std::string& key) const
    {
        Expect(m_Inventory.HasText(key), row, "{}: there is no English text '{}'", column, key);
    }
    // A text whose "{0}" its reader fills in; the place must be there in every language.
    template <class Row>
    void ExpectFilledText(const Row& row, std::string_view column, const std::string& key) const
    {
        ExpectText(row, column, key);
        for (const std::string& text : Translations(key))
            Expect(text.find("{0}") != text.npos, row, "{}: there is no {{0}} in the text '{}'", column, text);
    }
    // A text that appears letter by letter, so it has no markup.
    template <class Row>
    void ExpectSpokenText(const Row& row, std::string_view column, const std::string& key) const
    {
        ExpectText(row, column, key);
        for (const std::string& text : Translations(key))
            Expect(text.find('<') == text.npos, row, "{}: there is markup in the text '{}'", column, text);
    }
    template <class Row>
    void ExpectPicture(const Row& row, std::string_view column, const std::string& name) const
    {
        Expect(m_Inventory.HasPicture(name), row, "{}: there is no picture 'art/{}.svg'", column, name);
    }

    // The same by the whole name of its asset.
    template <class Row>
    void ExpectPictureAsset(const Row& row, std::string_view column, const std::string& asset) const
    {
        static constexpr std::string_view folder = "Assets/GameMain/UI/UISprites/Sprites/", ending = ".png";
        if (asset.starts_with(folder) && asset.ends_with(ending))
            ExpectPicture(row, column, asset.substr(folder.size(), asset.size() - folder.size() - ending.size()));
        else
            Error(row, "{}: '{}' is no whole name such as {}ui/coin.png", column, asset, folder);
    }

    const Inventory& Has() const { return m_Inventory; }
    Job& Complaints() const { return m_Job; }

private:
    struct Place
    {
        std::filesystem::path file;
        int line;
    };
    struct Sheet
    {
        std::unique_ptr<framework::DataTableBase> table;
        std::string header;
        std::filesystem::path file; // the first one
        std::vector<Place> places;  // of the rows
    };

    template <class Row>
    const Sheet& SheetOf() const
    {
        return m_Sheets.find(Row::TableName())->second;
    }
    template <class Row>
    const framework::DataTable<Row>& Table() const
    {
        return static_cast<const framework::DataTable<Row>&>(*SheetOf<Row>().table);
    }

    template <class Row>
    const Place& PlaceOf(const Row& row) const
    {
        return SheetOf<Row>().places[static_cast<size_t>(&row - Rows<Row>().data())];
    }

    // Where a row would stand: a sheet may be split by ages.
    template <class Row>
    const std::filesystem::path& FileNear(int id) const
    {
        return PlaceOf(
                   *std::ranges::min_element(Rows<Row>(), {}, [id](const Row& row) { return std::abs(row.Id - id); }))
            .file;
    }

    // A text in the languages that it has so far.
    std::vector<std::string> Translations(const std::string& key) const;

    void Read(const std::filesystem::path& file);
    void Complain(const std::filesystem::path& file, int line, std::string_view text);

    Job& m_Job;
    Inventory m_Inventory;
    std::map<std::string, Sheet, std::less<>> m_Sheets;
    bool m_Whole = true;
};

// What must hold between the rows, by the part of the game that they tune.
void CheckAssetTables(const TableSet& tables);
void CheckUnits(const TableSet& tables);
void CheckStages(const TableSet& tables);
void CheckRushes(const TableSet& tables);
void CheckCollections(const TableSet& tables);
void CheckDays(const TableSet& tables);
void CheckEvents(const TableSet& tables);

} // namespace content
