#pragma once

#include "Tables.h"
#include "boosts/Chance.h"
#include "state/SystemOpenId.h"

#include <functional>
#include <string>
#include <vector>

namespace balance
{

constexpr int Week = 7, Month = 30; // days

// A kind of PackRewardType by its name ("Diamond", "Card202"), and how many.
struct Prize
{
    std::string kind;
    int count;
};
using Prizes = std::vector<Prize>;

// When something is paid, counted from the day on which its feature opens.
struct Moment
{
    int time;           // how often it came before
    int chapter, stage; // where the player stands
    double worth;       // Totals::Worth
    const Corvane::Chance& dice;
};

struct Source
{
    enum class Comes
    {
        Daily,
        WithEachStage,
    };

    std::string name;
    Corvane::SystemOpenId feature;
    Comes comes;
    std::function<Prizes(const Moment& when)> pays; // may remember what it paid: each player needs a copy
};

// Somebody who takes every offer and watches every film, or who does neither and never opens the shop.
enum class Shopper
{
    Never,
    Always,
};

// What comes to a player besides the king's levels and the bottles of evolutions. The amounts are read where the game
// has them: in the tables and in the screens' templates. `content` is the folder of both.
std::vector<Source> ReadSources(const std::filesystem::path& content, Shopper shopper);

// Of these, what is won in the season, the dungeons, the rankings and the winter feast.
std::vector<Source> ReadEvents(const std::filesystem::path& tables, Shopper shopper);

// What the medals of offers lead to.
struct MedalTier
{
    int medals;
    Prizes prizes;
};
std::vector<MedalTier> ReadMedalTrack(const std::filesystem::path& content);

} // namespace balance
