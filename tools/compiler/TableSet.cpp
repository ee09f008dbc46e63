/*
 * Reads the authors' text files into typed tables, remembers where each row stood, and writes the
 * tables out as binary data. The constructor first makes an empty sheet for every row type, then
 * lets each .txt file fill the sheet that its name points to, and at last looks for sheets that
 * got no file or no rows. Trouble in loading goes through Complain, which also marks the set as
 * not whole; complaints of the later checks go straight to the job and leave that mark alone.
 */
#include "compiler/TableSet.h"

#include "compiler/Files.h"

#include <algorithm>
#include <sstream>

namespace fs = std::filesystem;

namespace content
{

namespace
{

// The line that names the columns, so that authors see what they fill in and a forgotten column is noticed.
std::string Header(const Corvane::Columns& columns, size_t commentCell)
{
    std::string header = "#\tId";
    // Cells count from 0 with "#" and Id as the first two. A commentCell of 3 thus puts Comment
    // between the first and the second column.
    size_t cell = 2;
    for (const Corvane::Column& column : columns) {
        if (cell++ == commentCell)
            header += "\tComment";
        header += "\t" + std::string(column.name);
    }
    return header;
}

} // namespace

TableSet::TableSet(Job& job) : m_Job(job), m_Inventory(job)
{
    Corvane::ForEachRowType<Corvane::TableRows>([&]<class Row>() {
        const std::string name(Row::TableName());
        m_Sheets[name] = {Corvane::NewDataTable("Corvane.DR" + name), Header(Row::Columns(), Row::CommentCell), {}, {}};
    });
    for (const fs::path& file : job.Sources())
        if (file.extension() == ".txt")
            Read(file);
    for (const auto& [name, sheet] : m_Sheets)
        if (sheet.file.empty())
            Complain(job.Source("tables"), 0, fmt::format("there is no table {}", name));
        else if (sheet.table->Count() == 0)
            Complain(sheet.file, 0, "the table has no rows");
}

void TableSet::Read(const fs::path& file)
{
    const std::string fileName = file.filename().string();
    // Only the part before the first dot names the table, so Units.a.txt and Units.b.txt would
    // both fill Units.
    const auto found = m_Sheets.find(fileName.substr(0, fileName.find('.')));
    if (found == m_Sheets.end()) {
        Complain(file, 0, "the game has no such table");
        return;
    }
    Sheet& sheet = found->second;
    if (sheet.file.empty())
        sheet.file = file;

    bool hasHeader = false;
    std::istringstream lines(ReadFile(file));
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        if (line.starts_with("#\tId")) {
            hasHeader = true;
            if (line != sheet.header)
                Complain(file, number, "the columns are: " + sheet.header);
        }
        if (line.empty() || line[0] == '#')
            continue;
        try {
            sheet.table->AddLine(line);
            // The place is added only after the row was accepted. PlaceOf uses a row's index for
            // both lists, so a place for a refused line would shift the positions of all rows
            // after it.
            sheet.places.push_back({file, number});
        } catch (const std::exception& error) {
            Complain(file, number, error.what());
        }
    }
    if (!hasHeader)
        Complain(file, 1, "a line should name the columns: " + sheet.header);
}

std::vector<std::string> TableSet::Translations(const std::string& key) const
{
    std::vector<std::string> texts;
    for (const auto& entry : fs::directory_iterator(m_Job.Source("texts"))) {
        std::istringstream lines(ReadFile(entry.path()));
        for (std::string line; std::getline(lines, line);) {
            // The tab makes the whole key match, so "Coin" does not find "CoinBundle".
            if (!line.starts_with(key + "\t"))
                continue;
            std::istringstream cells(line.substr(key.size() + 1));
            for (std::string text; std::getline(cells, text, '\t');)
                if (!text.empty())
                    texts.push_back(text);
        }
    }
    return texts;
}

void TableSet::Complain(const fs::path& file, int line, std::string_view text)
{
    m_Whole = false;
    m_Job.Error(file, line, text);
}

void TableSet::Write() const
{
    for (const auto& [name, sheet] : m_Sheets)
        m_Job.Write(fmt::format("Assets/GameMain/DataTables/{}.bytes", name), sheet.table->WriteData());
}

bool TableSet::Contains(const Runs& runs, int id)
{
    return std::ranges::any_of(runs, [&](const auto& run) { return run.first <= id && id <= run.second; });
}

} // namespace content
