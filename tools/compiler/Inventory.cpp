/*
 * Collects the names of everything the sources provide, so that other steps can ask whether a
 * reference leads anywhere. The constructor scans the folders once and fills a set for each kind;
 * the queries then read these sets. Names announced in to-come.txt are kept apart with their line,
 * and Has accepts them for whatever kind is asked. Pictures that are made from figures have to be
 * entered under the names that the step for figures gives them.
 */
#include "compiler/Inventory.h"

#include "compiler/Age.h"
#include "compiler/Drawing.h"
#include "compiler/Files.h"
#include "compiler/HeroAvatar.h"

#include <algorithm>
#include <fnmatch.h>
#include <functional>
#include <sstream>

namespace fs = std::filesystem;

namespace content
{
namespace
{

// Calls back with every file of a kind below a folder, and its path there without ending.
void ForEachFile(const fs::path& folder, std::string_view ending,
                 const std::function<void(const fs::path&, const std::string&)>& visit)
{
    // A folder that does not exist counts as empty.
    if (!fs::exists(folder))
        return;
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.path().extension() == ending)
            visit(entry.path(), entry.path().lexically_relative(folder).replace_extension().string());
}

// The names at the left edge of a YAML file. Reading the whole document would take fifty times as long.
std::vector<std::string> TopNames(const fs::path& file)
{
    std::vector<std::string> names;
    std::istringstream lines(ReadFile(file));
    for (std::string line; std::getline(lines, line);) {
        // Keeps lines that begin with a name: indented ones, comments, list items and lines
        // without a colon are left out. The test for a colon comes before the look at the first
        // character, as an empty line has none.
        const size_t colon = line.find(':');
        if (colon == 0 || colon == line.npos || std::string_view(" \t#-").find(line[0]) != std::string_view::npos)
            continue;
        std::string name = line.substr(0, colon);
        std::erase(name, '"');
        std::erase(name, '\'');
        names.push_back(name);
    }
    return names;
}

std::vector<std::string> Cells(const std::string& line)
{
    // An empty cell at the very end of a line is not returned, so a row can have fewer cells than
    // the heading.
    std::vector<std::string> cells;
    std::istringstream text(line);
    for (std::string cell; std::getline(text, cell, '\t');)
        cells.push_back(cell);
    return cells;
}

} // namespace

Inventory::Inventory(const Job& job) : m_Art(job.Source("art"))
{
    ForEachFile(m_Art, ".svg", [&](const fs::path&, const std::string& name) { m_Pictures.insert(name); });
    ForEachFile(job.Source("screens"), ".yaml",
                [&](const fs::path& file, const std::string&) { m_Screens.insert(file.stem().string()); });
    ForEachFile(job.Source("scenes"), ".yaml",
                [&](const fs::path& file, const std::string&) { m_Scenes.insert(file.stem().string()); });
    // The name of the file itself does not count: 'Tower' in 'a/b.yaml' becomes 'a/Tower'.
    ForEachFile(job.Source("entities"), ".yaml", [&](const fs::path& file, const std::string& path) {
        for (const std::string& name : TopNames(file))
            m_Entities.insert((fs::path(path).parent_path() / name).string());
    });
    ForEachFile(job.Source("figures"), ".yaml", [&](const fs::path& file, const std::string& path) {
        if (path.starts_with("scenes/"))
            m_Figures.insert(file.stem().string());
        // These files and those in subfolders hold no figures at their left edge. A scene has
        // already been entered above by the name of its file.
        if (path.starts_with("colours") || path == "skins" || path.find('/') != path.npos)
            return;
        for (const std::string& name : TopNames(file)) {
            m_Figures.insert(name);
            // DrawCards builds the same name, so the two have to change together.
            if (AgeOf(name) > 0) // a soldier, whose card shows him
                m_Pictures.insert("PlayerCard/Player_" + name);
            if (const std::string avatar = AvatarName(name); !avatar.empty())
                m_Pictures.insert(avatar);
            if (path == "equipment")
                m_Pictures.insert(name);
        }
    });
    for (const auto& [folder, names] : {std::pair("sounds/effects", &m_Sounds), {"sounds/interface", &m_UISounds}})
        ForEachFile(job.Source(folder), ".yaml", [names = names](const fs::path& file, const std::string&) {
            for (std::string& name : TopNames(file))
                names->insert(std::move(name));
        });
    ForEachFile(job.Source("music"), ".yaml", [&](const fs::path&, const std::string& name) { m_Music.insert(name); });

    ForEachFile(job.Source("texts"), ".txt", [&](const fs::path& file, const std::string&) {
        std::istringstream lines(ReadFile(file));
        // The column of the English texts; 0 means that the heading has not been read yet, which
        // works because the first column holds the keys. With the heading 'Key, German, English'
        // it becomes 2, and a row counts only if its third cell is there and not empty.
        size_t english = 0;
        for (std::string line; std::getline(lines, line);) {
            if (line.starts_with('#'))
                continue;
            const std::vector<std::string> cells = Cells(line);
            if (english == 0)
                english = std::ranges::find(cells, "English") - cells.begin();
            else if (cells.size() > english && !cells[english].empty())
                m_Texts.insert(cells[0]);
        }
    });

    if (const fs::path file = job.Source("to-come.txt"); fs::exists(file)) {
        std::istringstream lines(ReadFile(file));
        int number = 0;
        // The number goes up before each line is read, so the first line is 1, and blank lines and
        // comments count too. Only the first word is taken, which leaves room for a remark behind
        // it.
        for (std::string line, name; ++number, std::getline(lines, line);)
            if (std::istringstream(line) >> name && !name.starts_with('#'))
                m_ToCome.emplace_back(name, number);
    }
}

bool Inventory::Has(const Names& names, const std::string& name) const
{
    // Announced names may be patterns. Without flags a star also matches slashes, so 'Player*'
    // covers 'PlayerCard/Player_19912'.
    return names.contains(name) || std::ranges::any_of(m_ToCome, [&](const auto& announced) {
               return fnmatch(announced.first.c_str(), name.c_str(), 0) == 0;
           });
}

// Reads and parses the drawing anew at each call. The result is empty for an unknown name and for
// a drawing that can not be understood.
std::optional<std::array<double, 2>> Inventory::PictureSize(const std::string& name) const
{
    if (!m_Pictures.contains(name))
        return {};
    try {
        const Drawing drawing = ReadDrawing(ReadFile(m_Art / (name + ".svg")));
        return {{drawing.width, drawing.height}};
    } catch (const DrawingError&) { // the pictures' step tells about it
        return {};
    }
}

std::vector<Inventory::Announced> Inventory::ToCome() const
{
    std::vector<Announced> result;
    // Here the announced name is looked up literally and not as a pattern.
    for (const auto& [name, line] : m_ToCome) {
        // A text and a sound may share their name with something else that is still missing.
        const bool exists =
            std::ranges::any_of(std::array{&m_Pictures, &m_Screens, &m_Entities, &m_Scenes, &m_Figures, &m_Music},
                                [&name = name](const Names* names) { return names->contains(name); });
        result.push_back({name, line, exists});
    }
    return result;
}

} // namespace content
