#include "Collections.h"

#include <algorithm>
#include <array>
#include <fmt/format.h>

namespace balance
{

namespace
{

constexpr int Days = 100;
constexpr int Ages = 10, Stages = Tables::StagesInChapter;

constexpr std::array<std::pair<const char*, Habits>, 3> Players{{
    {"Takes what is free, and buys mostly cards", {Shopper::Never, 0.2}},
    {"Takes what is free, and spends half on heroes", {Shopper::Never, 0.5}},
    {"Takes every offer and watches all films", {Shopper::Always, 0.5}},
}};

using Additions = std::vector<double>; // by stage
using Travellers = std::vector<Traveller>;

template <class Value>
double ShareOf(const Travellers& travellers, double share, Value&& valueOf)
{
    std::vector<double> values;
    for (const Traveller& traveller : travellers)
        values.push_back(valueOf(traveller));
    return Share(std::move(values), share);
}

auto StrengthOn(int day)
{
    return [day](const Traveller& traveller) { return traveller.days[day].totals.Worth(); };
}

std::string NameOf(int stage)
{
    return stage > Ages * Stages ? "end" : fmt::format("{}-{}", (stage - 1) / Stages + 1, (stage - 1) % Stages + 1);
}

void PrintDays(const Travellers& travellers)
{
    fmt::print("{:>4}  {:6}{:>9}{:>7}{:>9}{:>9}{:>9}{:>10}\n", "day", "stage", "diamonds", "cards", "damage", "health",
               "food", "strength");
    for (const int day : {1, 2, 3, 4, 5, 7, 10, 13, 16, 20, 25, 30, 40, 50, 60, 75, 90}) {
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
            fmt::print("{:>9}", count == goods.end() ? "" : fmt::format("{:.0f}", count->second));
        }
        fmt::print("\n");
    }
}

// The day on which somebody won a stage; whoever has not yet done so does it on the last day at the earliest.
double VictoryDay(const std::vector<double>& victories, int number)
{
    return number < std::ssize(victories) ? victories[number] : Days;
}

double LongestWait(const std::vector<double>& victories, int age)
{
    double longest = 0;
    for (int number = (age - 1) * Stages; number < age * Stages; ++number)
        longest = std::max(longest, VictoryDay(victories, number) - VictoryDay(victories, number - 1));
    return longest;
}

std::vector<Travellers> TravelAll(const Tables& tables, const Additions& additions)
{
    const Story story = StoryOf(additions);
    std::vector<Travellers> all;
    for (const auto& [name, habits] : Players)
        all.push_back(Travel(tables, habits, story, Days));
    return all;
}

void PrintStory(const Additions& additions, const std::vector<Travellers>& all)
{
    fmt::print("{:6}{:42}   {:48}{}\n", "", "Addition", "day on which it ends (a tenth before, a tenth after)",
               "days at one stage");
    fmt::print("{:6}", "age");
    for (int stage = 1; stage <= Stages; ++stage)
        fmt::print("{:>7}", fmt::format("x-{}", stage));
    fmt::print("   {:16}{:16}{:16}{}\n", "cards", "heroes too", "every offer",
               "half, nine of ten who take what is free");
    for (int age = LaterAges; age <= Ages; ++age) {
        fmt::print("{:<6}", age);
        for (int stage = 0; stage < Stages; ++stage)
            fmt::print("{:>7.4g}", additions[(age - 1) * Stages + stage]);
        fmt::print("   ");
        std::vector<double> waits;
        for (size_t player = 0; player < all.size(); ++player) {
            std::vector<double> ends;
            for (const Traveller& traveller : all[player]) {
                ends.push_back(VictoryDay(traveller.victories, age * Stages - 1) + 1);
                if (Players[player].second.shopper == Shopper::Never)
                    waits.push_back(LongestWait(traveller.victories, age));
            }
            fmt::print("{:16}",
                       fmt::format("{:.0f} ({:.0f}-{:.0f})", Share(ends, 0.5), Share(ends, 0.1), Share(ends, 0.9)));
        }
        fmt::print("{:.1f} {:.1f}\n", Share(waits, 0.5), Share(waits, 0.9));
    }
}

} // namespace

void PrintCollections(const Tables& tables)
{
    const Additions additions = ReadAdditions(tables);
    const std::vector<Travellers> all = TravelAll(tables, additions);
    PrintStory(additions, all);
    for (size_t player = 0; player < Players.size(); ++player) {
        fmt::print("\n\n{}\n", Players[player].first);
        PrintDays(all[player]);
        PrintSources(all[player]);
    }
}

} // namespace balance
