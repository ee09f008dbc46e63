#include "Tables.h"

namespace balance
{

Tables::Tables(const std::filesystem::path& folder) : content(folder / "..")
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
