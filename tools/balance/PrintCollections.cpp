/*
 * Lets groups of players with different habits travel through the game and prints how their
 * collections grow. All groups travel first, because the table of ages sets them side by side;
 * after it each group gets its days and its sources. Strength and progress are taken from the
 * middle of a group, while the income of a source is an average over it.
 */
#include "Collections.h"

#include <algorithm>
#include <array>
#include <fmt/format.h>

namespace balance
{

namespace
{

// PrintDays looks up to day 60 and PrintAges at the days on which ages end, so none of these may
// lie beyond this number.
constexpr int Days = 60;
constexpr int Stages = Tables::StagesInChapter;

// The order counts: the last three headings of PrintAges name these groups from left to right, and
// the results of Travel are found by the same index.
constexpr std::array<std::pair<const char*, Habits>, 3> Players{{
    {"Takes what is free, and buys mostly cards", {Shopper::Never, 0.2}},
    {"Takes what is free, and spends half on heroes", {Shopper::Never, 0.5}},
    {"Takes every offer and watches all films", {Shopper::Always, 0.5}},
}};

using Travellers = std::vector<Traveller>;

template <class Value>
double ShareOf(const Travellers& travellers, double share, Value&& valueOf)
{
    std::vector<double> values;
    for (const Traveller& traveller : travellers)
        values.push_back(valueOf(traveller));
    return Share(std::move(values), share);
}

// Counts days from 0, as the evenings are stored, so callers pass the printed day less one.
auto StrengthOn(int day)
{
    return [day](const Traveller& traveller) { return traveller.days[day].totals.Worth(); };
}

// Takes the running stage, from 1: with six stages in an age, 6 is "1-6" and 7 is "2-1". Whoever
// is past the last age has reached the "end".
std::string NameOf(int stage)
{
    return stage > Ages * Stages ? "end" : fmt::format("{}-{}", (stage - 1) / Stages + 1, (stage - 1) % Stages + 1);
}

void PrintDays(const Travellers& travellers)
{
    fmt::print("{:>4}  {:6}{:>9}{:>7}{:>9}{:>9}{:>9}{:>10}\n", "day", "stage", "diamonds", "cards", "damage", "health",
               "food", "strength");
    for (const int day : {1, 2, 3, 4, 5, 7, 10, 13, 16, 20, 25, 30, 35, 40, 50, 60}) {
        // Each column finds its own middle, so a line need not describe any single traveller.
        const auto middle = [&](auto&& valueOf) {
            return ShareOf(travellers, 0.5, [&](const Traveller& one) { return valueOf(one.days[day - 1]); });
        };
        const auto strength = StrengthOn(day - 1);
        fmt::print("{:>4}  {:6}{:>9.0f}{:>7.0f}{:>9.2f}{:>9.2f}{:>9.2f}{:>10.1f}  ({:.1f}-{:.1f})\n", day,
                   NameOf(static_cast<int>(middle([](const Evening& evening) { return evening.stage; }))),
                   middle([](const Evening& evening) { return evening.diamonds; }),
                   middle([](const Evening& evening) { return evening.cards; }),
                   middle([](const Evening& evening) { return evening.totals.damage; }),
                   middle([](const Evening& evening) { return evening.totals.health; }),
                   middle([](const Evening& evening) { return evening.totals.food; }),
                   ShareOf(travellers, 0.5, strength), ShareOf(travellers, 0.1, strength),
                   ShareOf(travellers, 0.9, strength));
    }
}

void PrintSources(const Travellers& travellers)
{
    // Each traveller adds his share of the average: 120 and 80 from two travellers give 60 + 40 =
    // 100. Whoever got nothing from a source still counts in the divisor and lowers it.
    std::map<std::string, Goods> from;
    for (const Traveller& traveller : travellers)
        for (const auto& [source, goods] : traveller.from)
            for (const auto& [kind, count] : goods)
                from[source][kind] += count / static_cast<double>(travellers.size());
    static const std::pair<const char*, const char*> columns[] = {
        {"Diamond", "diamonds"}, {"Card", "cards"},          {"BlueBottle", "blue"},     {"Skill", "skills"},
        {"RedBottle", "red"},    {"YellowBottle", "yellow"}, {"HeroEquipment", "items"}, {"CommonEquipment", "boxes"},
        {"Kingexp", "king exp"}};
    fmt::print("\n{:26}", fmt::format("in {} days", Days));
    for (const auto& [kind, name] : columns)
        fmt::print("{:>9}", name);
    fmt::print("\n");
    for (const auto& [source, goods] : from) {
        fmt::print("{:26}", source);
        for (const auto& [kind, name] : columns) {
            const auto count = goods.find(kind);
            // Blank means that nobody got this kind from the source; a small average is printed as
            // 0.
            fmt::print("{:>9}", count == goods.end() ? "" : fmt::format("{:.0f}", count->second));
        }
        fmt::print("\n");
    }
}

// What the stages of an age ask for, and how strong somebody in the middle is on the evening on which it ends for him.
void PrintAges(const Tables& tables, const std::vector<Travellers>& all)
{
    // The 42 characters span the six stages below at 7 each, so another number of stages or
    // another width must change this too.
    fmt::print("{:6}{:42}   {}\n{:6}", "", "Addition", "strength at its end, and the day", "age");
    for (int stage = 1; stage <= Stages; ++stage)
        fmt::print("{:>7}", fmt::format("x-{}", stage));
    fmt::print("   {:16}{:16}{}\n", "cards", "heroes too", "every offer");
    for (int age = 1; age <= Ages; ++age) {
        fmt::print("{:<6}", age);
        for (int stage = 1; stage <= Stages; ++stage)
            fmt::print("{:>7.4g}", tables.Stage(age, stage).Addition);
        fmt::print("   ");
        for (size_t player = 0; player < all.size(); ++player) {
            const AgeEnds& ends = Players[player].second.shopper == Shopper::Always ? WithOffers : WithoutOffers;
            // Any fraction of a day is cut off. The day must be at least 1, since the evening is
            // looked up at one less.
            const int day = static_cast<int>(ends[age - 1]);
            fmt::print("{:16}", fmt::format("{:.1f} ({})", ShareOf(all[player], 0.5, StrengthOn(day - 1)), day));
        }
        fmt::print("\n");
    }
}

} // namespace

void PrintCollections(const Tables& tables)
{
    std::vector<Travellers> all;
    for (const auto& [name, habits] : Players)
        all.push_back(Travel(tables, habits, Days));
    PrintAges(tables, all);
    for (size_t player = 0; player < Players.size(); ++player) {
        fmt::print("\n\n{}\n", Players[player].first);
        PrintDays(all[player]);
        PrintSources(all[player]);
    }
}

} // namespace balance
