/*
 * Keeps the rooms of the source tree in their order. The test reads the list ROOMS from the build
 * script, finds the place of each source file in it, and expects every quoted include to lead to
 * the same room or an earlier one.
 */
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <ranges>
#include <regex>

namespace
{

// Where a file below src/ stands in the list of rooms: with the innermost folder that is listed, or before all.
ptrdiff_t PlaceOf(const std::string& file, const std::vector<std::string>& rooms)
{
    // Cuts one folder after another from the end: for "a/b/c.h" it looks for "a/b" and then for
    // "a". An end of 0 stops the loop, as nothing is left to cut.
    for (size_t end = file.rfind('/'); end != std::string::npos; end = end ? file.rfind('/', end - 1) : end)
        if (const auto room = std::ranges::find(rooms, file.substr(0, end)); room != rooms.end())
            return room - rooms.begin();
    return -1;
}

TEST(Rooms, KnowOnlyThoseBefore)
{
    std::stringstream list;
    list << std::ifstream(SOURCES "/CMakeLists.txt").rdbuf();
    const std::string text = list.str();
    std::smatch found;
    ASSERT_TRUE(std::regex_search(text, found, std::regex(R"(set\(ROOMS\s([^)]+)\))")));
    std::istringstream names(found[1]);
    const std::vector<std::string> rooms{std::istream_iterator<std::string>(names), {}};

    const std::regex include(R"re(#include "(.+)")re");
    for (const auto& entry : std::filesystem::recursive_directory_iterator(SOURCES)) {
        const std::string file = entry.path().lexically_relative(SOURCES);
        const ptrdiff_t place = PlaceOf(file, rooms);
        // Folders and files outside the listed rooms get an empty path. It does not open, so the
        // loop below reads no line.
        std::ifstream source(entry.is_regular_file() && place >= 0 ? entry.path() : "");
        for (std::string line; std::getline(source, line);)
            if (std::regex_match(line, found, include)) {
                // An include from no listed room has place -1 and passes everywhere.
                EXPECT_LE(PlaceOf(found[1], rooms), place) << file << " knows " << found[1];
            }
    }
}

} // namespace
