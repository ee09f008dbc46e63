#include "Tables.h"

#include <fstream>

namespace balance
{

namespace
{

template <class Row>
void Read(framework::DataTable<Row>& table, const std::filesystem::path& folder)
{
    const std::string prefix = std::string(Row::TableName()) + ".";
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        if (!entry.path().filename().string().starts_with(prefix))
            continue;
        std::ifstream lines(entry.path());
        for (std::string line; std::getline(lines, line);)
            if (!line.empty() && line[0] != '#')
                table.AddLine(line);
    }
}

} // namespace

Tables::Tables(const std::filesystem::path& folder)
{
    Read(buildings, folder);
    Read(players, folder);
    Read(enemies, folder);
    Read(food, folder);
    Read(houses, folder);
    Read(gates, folder);
    Read(kingLevels, folder);
    Read(cards, folder);
    Read(cardOdds, folder);
    Read(skills, folder);
    Read(runes, folder);
    Read(heroPrizes, folder);
    Read(equipment, folder);
}

} // namespace balance
