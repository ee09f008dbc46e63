/*
 * Picks the content a play starts on and makes altered copies of it. CopyContent walks down to one
 * file, links whatever lies beside the path and writes just that file anew. CopyContentWithOpen
 * hands it a change that reads a table, edits some rows and writes them all back.
 */
#include "driver/Content.h"

#include "datatables/ProgressionTables.h"
#include "framework/tables/DataTable.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace fs = std::filesystem;

std::string ContentFolder()
{
    const char* named = std::getenv("CONTENT");
    return named ? named : CONTENT_FOLDER;
}

void CopyContent(const std::string& copy, std::string_view file,
                 const std::function<std::string(const std::string&)>& change)
{
    // Links can't be made where a name is already taken, so an earlier copy goes first. Removing a
    // link leaves its target alone.
    fs::remove_all(copy);
    // A relative target would be looked up from the link's own folder, hence the absolute path.
    fs::path from = fs::absolute(ContentFolder()), to = copy;
    // For "Assets/GameMain/x" the top folder links all but Assets, Assets all but GameMain, and so
    // on. After the last step both paths name the file itself.
    for (const fs::path& next : fs::path(file)) {
        fs::create_directories(to);
        for (const auto& entry : fs::directory_iterator(from))
            if (entry.path().filename() != next)
                fs::create_symlink(entry.path(), to / entry.path().filename());
        from /= next;
        to /= next;
    }
    std::ostringstream bytes;
    bytes << std::ifstream(from, std::ios::binary).rdbuf();
    std::ofstream(to, std::ios::binary) << change(bytes.str());
}

void CopyContentWithOpen(const std::string& copy, const std::vector<int>& features)
{
    using Corvane::DRSystemOpen;
    CopyContent(copy, "Assets/GameMain/DataTables/SystemOpen.bytes", [&](const std::string& bytes) {
        framework::DataTable<DRSystemOpen> table;
        table.ReadData(bytes);
        std::string changed;
        for (DRSystemOpen row : table.Rows()) {
            if (std::ranges::find(features, row.Id) != features.end())
                row.OpenType = row.TypeNeed = 0;
            row.WriteDataRow(changed);
        }
        return changed;
    });
}
