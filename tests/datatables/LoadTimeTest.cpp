// The game's own tables, from the sheets of content/tables.
#include "datatables/RowTypes.h"

#include <chrono>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

using namespace Corvane;

namespace
{

// Fills the table from the sheets that belong to the name and returns its byte form. The dot in
// the comparison keeps a table from taking in the sheets of another whose name merely begins
// alike. If several sheets match, their rows are joined in whatever order the directory lists
// them.
std::string Bytes(framework::DataTableBase& table, std::string_view name)
{
    for (const auto& entry : std::filesystem::directory_iterator(CONTENT_SOURCES "/tables")) {
        if (!entry.path().filename().string().starts_with(std::string(name) + "."))
            continue;
        std::ifstream lines(entry.path());
        for (std::string line; std::getline(lines, line);)
            if (!line.empty() && line[0] != '#')
                table.AddLine(line);
    }
    return table.WriteData();
}

} // namespace

TEST(AllTables, LoadWithinAFewFrames)
{
    std::vector<std::pair<std::unique_ptr<framework::DataTableBase>, std::string>> tables;
    int written = 0, read = 0;
    std::vector<std::string> names;
    ForEachRowType<TableRows>([&]<class Row>() { names.emplace_back(Row::TableName()); });
    for (const std::string& name : names) {
        // The source reads the text and writes the bytes; a second, empty table is kept for the
        // measurement. All of this happens before the clock starts, so only ReadData is timed.
        const auto source = NewDataTable("Corvane.DR" + name);
        tables.emplace_back(NewDataTable("Corvane.DR" + name), Bytes(*source, name));
        written += source->Count();
        // A name without a sheet raises no error in Bytes, it just yields no rows.
        EXPECT_GT(source->Count(), 0) << name;
    }

    const auto start = std::chrono::steady_clock::now();
    for (const auto& [table, bytes] : tables) {
        table->ReadData(bytes);
        read += table->Count();
    }
    const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
    EXPECT_EQ(read, written);
    // 50 ms are three frames at 60 a second.
    EXPECT_LT(time.count(), 50) << read << " rows";
    RecordProperty("milliseconds", std::to_string(time.count()));
    std::printf("%d rows of %zu tables in %.2f ms\n", read, tables.size(), time.count());
}
