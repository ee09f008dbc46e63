/*
 * Loads the tables of a battle and of its rewards, then the build of each unit from the templates
 * beside them. All of it happens in the constructor, so later lookups read no files.
 */
#include "Tables.h"

#include "compiler/UnitTemplates.h"

namespace balance
{

// Speed and radius have no such usual value and become 0 when a template leaves them out.
constexpr float UsualSearch = 5; // how far a unit sees unless its template says otherwise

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

    // Both sides are added before the first number is asked for, so no answer depends on the order
    // in which the folder lists its files.
    content::UnitTemplates templates;
    std::vector<std::string> names;
    for (const std::string side : {"Player", "Enemy"})
        for (const auto& entry : std::filesystem::directory_iterator(content / "entities" / side)) {
            const YAML::Node file = YAML::LoadFile(entry.path());
            templates.Add(side, file);
            for (const auto& unit : file)
                names.push_back(side + "/" + unit.first.Scalar());
        }
    for (const std::string& name : names)
        m_Builds[name] = {.speed = templates.Number(name, "movementSpeed", 0),
                          .radius = templates.Number(name, "radius", 0),
                          .search = templates.Number(name, "searchRadius", UsualSearch)};
}

// The name needs its side in front, as in "Player/10101". The reference lives as long as these
// tables.
const Build& Tables::BuildOf(const std::string& unit) const
{
    const auto build = m_Builds.find(unit);
    if (build == m_Builds.end())
        throw std::runtime_error("there is no template " + unit);
    return build->second;
}

} // namespace balance
