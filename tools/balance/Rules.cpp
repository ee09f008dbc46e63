#include "Rules.h"

#include <algorithm>
#include <array>
#include <stdexcept>
#include <string>

namespace balance
{
namespace
{

constexpr int UnitsOfHomes = 18, Kinds = 3;

// Behind the three of each home stand those who charge, giants too. Thirty further on come those who return in the last
// battle.
int PlaceOf(int unit)
{
    return (unit - 1) % 100 % 30;
}

int Count(const std::vector<Field::Unit>& units, Kind kind)
{
    return static_cast<int>(std::ranges::count(units, kind, &Field::Unit::kind));
}

int CountBefore(const std::vector<Field::Unit>& units, float way)
{
    return static_cast<int>(std::ranges::count_if(units, [way](const Field::Unit& unit) { return unit.way < way; }));
}

// Whoever has fallen is replaced, so all three stay on the field.
Kind ByTurns(const Field& field, int)
{
    const int fighters = Count(field.soldiers, Fighter), shooters = Count(field.soldiers, Shooter),
              giants = Count(field.soldiers, Giant);
    if (fighters <= std::min(shooters, giants))
        return Fighter;
    return shooters <= giants ? Shooter : Giant;
}

Kind Giants(const Field&, int)
{
    return Giant;
}

Kind WithoutFighters(const Field&, int sent)
{
    return sent % 2 == 0 ? Shooter : Giant;
}

// A fighter for every three enemies who are near shields those who come behind him.
Kind Looks(const Field& field, int)
{
    constexpr int held = 3;
    constexpr float near = 0.3f;
    const int shooters = Count(field.soldiers, Shooter), giants = Count(field.soldiers, Giant);
    if (Count(field.soldiers, Fighter) * held < CountBefore(field.enemies, field.Front() + near) &&
        shooters + giants > 0)
        return Fighter;
    return shooters <= giants ? Shooter : Giant;
}

Kind ThinLine(const Field& field)
{
    return Count(field.soldiers, Fighter) * 3 < Count(field.soldiers, Shooter) ? Fighter : Shooter;
}

// Once it has come to that, somebody must break it.
bool IsAtTheirHouse(const Field& field)
{
    constexpr float house = 0.75f;
    return field.Front() > house;
}

Kind LineUpToTheHouse(const Field& field, int)
{
    return IsAtTheirHouse(field) ? Giant : ThinLine(field);
}

// Nobody is near, and who comes is worth waiting for.
bool IsHighWater(const Field& field)
{
    constexpr float middle = 0.6f;
    constexpr size_t ebb = 40; // percent of one's own crowd
    return CountBefore(field.enemies, middle) == 0 && field.enemies.size() * 100 > field.soldiers.size() * ebb;
}

// Fire fells whoever walks into it alone.
Kind GiantsAhead(const Field& field, int)
{
    if (IsHighWater(field))
        return Nobody;
    return Count(field.soldiers, Giant) < 3 * Count(field.soldiers, Shooter) + 3 ? Giant : Shooter;
}

// A third soldier fells a big one, and wastes his blows on all others.
Kind GiantsForGiants(const Field& field, int)
{
    if (IsHighWater(field))
        return Nobody;
    return IsAtTheirHouse(field) || Count(field.soldiers, Giant) <= Count(field.enemies, Giant) ? Giant : Shooter;
}

// As soon as a crowd is on its way it meets a line; in the pause behind it giants go for the house.
Kind LineAndStorm(const Field& field, int)
{
    return Count(field.soldiers, Fighter) < Count(field.enemies, Fighter) ? Fighter : Giant;
}

// Whoever has just come out decides: shooters thin out a crowd, fighters run down those who shoot, giants fell giants
// and storm when nobody comes.
Kind Counters(const Field& field, int)
{
    constexpr float house = 0.7f;
    int coming[4] = {};
    for (const Field::Unit& enemy : field.enemies)
        coming[enemy.kind] += enemy.way > house;
    if (coming[Giant] >= coming[Fighter] && coming[Giant] >= coming[Shooter])
        return Giant;
    return coming[Shooter] >= coming[Fighter] ? Fighter : Shooter;
}

// At high water the food is kept for those who come past the middle, at low water for their house.
Kind Tides(const Field& field, int sent)
{
    constexpr float middle = 0.6f;
    if (IsHighWater(field))
        return Nobody;
    return CountBefore(field.enemies, middle) > 0 ? Looks(field, sent) : Giant;
}

// The last battle brings back the crowds of the star age's homes. Each gets the answer that it asked for there, and
// their own people, who come as teams, whoever beats them.
Kind Learnt(const Field& field, int sent)
{
    constexpr std::array answers{Counters, LineUpToTheHouse, GiantsAhead, GiantsForGiants, LineAndStorm, Counters};
    std::array<int, answers.size()> coming{};
    for (const Field::Unit& enemy : field.enemies)
        ++coming[static_cast<size_t>(enemy.home - 1)];
    return answers[static_cast<size_t>(std::ranges::max_element(coming) - coming.begin())](field, sent);
}

constexpr std::array s_Rules{
    Rule{"looks", "whom the field asks for", Looks},
    Rule{"line", "second soldiers behind a thin line of first ones", LineUpToTheHouse},
    Rule{"charge", "third soldiers ahead, second ones follow", GiantsAhead},
    Rule{"each", "a third soldier for each big enemy, second ones for the others", GiantsForGiants},
    Rule{"blindly", "second and third by turns", WithoutFighters},
    Rule{"storm", "first soldiers against each crowd, third ones in the pauses", LineAndStorm},
    Rule{"counter", "whoever beats those who come out", Counters},
    Rule{"turns", "all three by turns", ByTurns},
    Rule{"tides", "keep the food at high water, storm at low", Tides},
    Rule{"giants", "nobody but the third", Giants},
    Rule{"learnt", "to each crowd of the star age the answer of its home", Learnt},
};

} // namespace

Kind KindOf(int unit)
{
    const int place = PlaceOf(unit);
    return place < UnitsOfHomes ? Kind(place % Kinds + 1) : Giant;
}

int HomeOf(int unit)
{
    constexpr int homes = UnitsOfHomes / Kinds;
    const int place = PlaceOf(unit);
    return (place < UnitsOfHomes ? place / Kinds : place % homes) + 1;
}

float Field::Front() const
{
    std::vector<float> ahead{0}, near{1};
    for (const Unit& unit : soldiers)
        ahead.push_back(unit.way);
    for (const Unit& unit : enemies)
        near.push_back(unit.way);
    std::ranges::sort(ahead, std::greater());
    std::ranges::sort(near);
    size_t passed = 0;
    while (passed + 1 < std::min(ahead.size(), near.size()) && near[passed] < ahead[passed])
        ++passed;
    return std::min(ahead[passed], near[passed]);
}

std::span<const Rule> Rules()
{
    return s_Rules;
}

const Rule& FindRule(std::string_view name)
{
    const auto rule = std::ranges::find(s_Rules, name, &Rule::name);
    if (rule == s_Rules.end())
        throw std::runtime_error("there is no rule '" + std::string(name) + "'");
    return *rule;
}

} // namespace balance
