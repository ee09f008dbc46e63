/*
 * Turns the tables of the events into sources of prizes that pay once a day. Each function reads
 * its tables, works out what depends on the shopper, and moves both into a lambda that answers one
 * day at a time. Season, dungeons and feast keep their progress inside that lambda, so a source
 * belongs to one player and must be asked day after day in order. From outside they see only the
 * Moment: the day since opening, the chapter, his worth and the dice.
 */
#include "Income.h"
#include "datatables/EventTables.h"

#include <algorithm>
#include <array>

namespace balance
{

using namespace Corvane;

namespace
{

using enum Source::Comes;

// Somebody who plays for twenty minutes twice a day fights ten battles of the campaign and six in the dungeons.
constexpr double SeasonBottlesFound = 44; // four in a battle of the campaign, one in most others

// The season fills the first 15 days of each Month, and the remaining days pay nothing.
constexpr int SeasonDays = 15;
constexpr int KeysADay = 2, KeyFilmsADay = 2; // of each ladder

// --- the season -----------------------------------------------------------------------------------------------------

// Fifteen of the 25 quests pay without the second track. Nobody finishes all of them.
double SeasonBottlesOfQuests(Shopper shopper)
{
    constexpr double finished = 0.9, paysAnyhow = 15.0 / 25;
    // 330 + 350 + 490 = 1170 bottles. Nine tenths make 1053 for somebody with the second track,
    // and three fifths of that, 631.8, for the others.
    constexpr int drawn = 11 * 30 + 7 * 50 + 7 * 70;
    return drawn * finished * (shopper == Shopper::Always ? 1 : paysAnyhow);
}

Source SeasonTrack(const std::filesystem::path& tables, Shopper shopper)
{
    framework::DataTable<DRSeasonReward> track;
    Read(track, tables);
    // Spread evenly over the season: 44 + 1053 / 15 = 114.2 bottles a day with the second track,
    // 44 + 631.8 / 15 = 86.12 without.
    const double daily = SeasonBottlesFound + SeasonBottlesOfQuests(shopper) / SeasonDays;
    return {"season track", SystemOpenId::Season, Daily,
            [track = std::move(track), daily, shopper, bottles = 0.0, next = 0](const Moment& now) mutable {
                Prizes prizes;
                // A new season starts from the first level, and bottles left from the last one
                // lapse.
                if (now.time % Month == 0)
                    bottles = next = 0;
                if (now.time % Month >= SeasonDays)
                    return prizes;
                // The day's bottles are added once, before the first check. Each level has its own
                // price, and the rest is kept: at 50 a level, 114.2 bottles give two levels and
                // leave 14.2 for tomorrow.
                for (bottles += daily; next < track.Count() && bottles >= track.Rows()[next].LevelUpNum; ++next) {
                    const DRSeasonReward& level = track.Rows()[next];
                    bottles -= level.LevelUpNum;
                    prizes.push_back({level.FreeRewardType, level.FreeRewardNum});
                    if (shopper == Shopper::Always)
                        prizes.push_back({level.PayRewardType, level.PayRewardNum});
                }
                return prizes;
            }};
}

// --- the dungeons ---------------------------------------------------------------------------------------------------

// He tries the next level as soon as he is strong enough. `reach` is what somebody without collections can win, as real
// battles show.
template <class Row>
Source Ladder(std::string name, SystemOpenId feature, const std::filesystem::path& tables, int battles, double reach,
              bool canRepeat, Prize (*rewardOf)(const Row&))
{
    framework::DataTable<Row> ladder;
    Read(ladder, tables);
    return {std::move(name), feature, Daily,
            [ladder = std::move(ladder), battles, reach, canRepeat, rewardOf, level = 0](const Moment& now) mutable {
                Prizes prizes;
                for (int battle = 0; battle < battles; ++battle) {
                    // The level is the number of rungs beaten, so it is also the index of the next
                    // one. At the top there is no such row, and climbs must not look for it.
                    const bool isLast = level == ladder.Count();
                    // With a reach of 1.4 and collections worth 2 he beats difficulties up to 2.8.
                    // His worth is fixed for the day, and each battle climbs one rung at most.
                    const bool climbs = !isLast && ladder.Rows()[level].Difficulty <= reach * now.worth;
                    level += climbs;
                    // After a climb, level - 1 is the rung just beaten, otherwise the highest one
                    // so far. Without canRepeat a failed try pays nothing until the top is
                    // reached, where the last rung pays every time. The ladder needs at least one
                    // row.
                    if (climbs || isLast || (canRepeat && level > 0))
                        prizes.push_back(rewardOf(ladder.Rows()[level - 1]));
                }
                return prizes;
            }};
}

// --- rankings -------------------------------------------------------------------------------------------------------

// Many are better.
Source WeeklyRank(const std::filesystem::path& tables, Shopper shopper)
{
    framework::DataTable<DRRankings> brackets;
    Read(brackets, tables);
    const int rank = shopper == Shopper::Always ? 100 : 1000;
    // Takes the first row that reaches his rank, so the brackets must be listed from the best rank
    // down, and one for goldCup must reach as far as 1000.
    const auto mine = std::ranges::find_if(brackets.Rows(), [rank](const DRRankings& row) {
        return row.RewardType == "goldCup" && row.RewardRange >= rank;
    });
    // Only the number of diamonds is kept, as the table that mine points into ends with this
    // function.
    return {"rank of the week", SystemOpenId::Ranking, Daily, [diamonds = mine->Diamond](const Moment& now) {
                // Pays on the last day of each week, counted from the day the ranking opened.
                return now.time % Week == Week - 1 ? Prizes{{"Diamond", diamonds}} : Prizes();
            }};
}

// --- the winter feast -----------------------------------------------------------------------------------------------

Prize GiftOf(const DRActivityRewardPoolConfig& gift)
{
    // The place in this list is the RewardId, so the order must not change: 7 is "BlueBottle" and
    // 12 "Trophy". Ids from 13 on are items, and 13 becomes "HeroEquipment13", from which the
    // collector reads the number again.
    constexpr std::array kinds{"",        "Coin",         "Diamond",    "Food",      "Key",
                               "RomeKey", "BossKey",      "BlueBottle", "RedBottle", "YellowBottle",
                               "Kingexp", "DovelBottles", "Trophy"};
    const bool isItem = gift.RewardId >= static_cast<int>(kinds.size());
    return {isItem ? "HeroEquipment" + std::to_string(gift.RewardId) : kinds[gift.RewardId], gift.Amount};
}

// The battles leave nearly all the bells that they may. He opens the cheapest box that is left.
Source Feast(const std::filesystem::path& tables, Shopper shopper)
{
    struct Feasts
    {
        framework::DataTable<DRActivityDifficultyConfig> difficulties;
        framework::DataTable<DRActivityRush> battles;
        framework::DataTable<DRActivityGiftBoxConfig> boxes;
        framework::DataTable<DRActivityRewardPoolConfig> gifts;
    } feast;
    framework::DataTable<DRActivityConfig> calendar;
    Read(calendar, tables);
    Read(feast.difficulties, tables);
    Read(feast.battles, tables);
    Read(feast.boxes, tables);
    Read(feast.gifts, tables);
    // Only the first row of the calendar is used, so there must be one.
    const DRActivityConfig& days = calendar.Rows().front();
    const int battles = days.DailyFree + (shopper == Shopper::Always ? days.DailyAd : 0);
    return {"winter feast", SystemOpenId::ChristmasAct, Daily,
            [feast = std::move(feast), battles, bells = 0.0, box = 0, taken = 0](const Moment& now) mutable {
                // Its enemies are as strong as those of the stage, which grow with him from the third age on.
                constexpr double reach = 1.1, ofAllBells = 0.85;
                // Up to the second chapter his collections put him ahead of the enemies. Later
                // only difficulties up to 1.1 are within reach, however much he owns.
                const double ahead = now.chapter < 3 ? now.worth : 1;
                int most = 0;
                // The last row he can beat decides, so the harder ones must come later. Battles
                // and difficulties are matched by position and need the same order. If he can beat
                // none, there are no bells that day.
                for (int i = 0; i < feast.battles.Count(); ++i)
                    if (feast.battles.Rows()[i].Difficulty <= reach * ahead)
                        most = feast.difficulties.Rows()[i].MaxBells;
                // Three battles at 20 bells give 3 × 20 × 0.85 = 51. What he doesn't spend stays
                // for the following days.
                bells += battles * most * ofAllBells;

                Prizes prizes;
                while (box < feast.boxes.Count() && bells >= feast.boxes.Rows()[box].Price) {
                    bells -= feast.boxes.Rows()[box].Price;
                    std::vector<int> lots;
                    // Each gift goes in as often as its weight says, so an even draw respects the
                    // weights: 1 and 3 make four lots and chances of 1/4 and 3/4. Every box needs
                    // at least one gift with a weight.
                    for (int i = 0; i < feast.gifts.Count(); ++i)
                        if (feast.gifts.Rows()[i].GiftBoxId == feast.boxes.Rows()[box].Id)
                            lots.insert(lots.end(), feast.gifts.Rows()[i].Weight, i);
                    prizes.push_back(GiftOf(feast.gifts.Rows()[now.dice.OneOf(lots)]));
                    // The limit holds for the whole journey, since neither the box nor the count
                    // is ever set back. After the last box the bells only pile up.
                    if (++taken == feast.boxes.Rows()[box].MaxPurchase) {
                        ++box;
                        taken = 0;
                    }
                }
                return prizes;
            }};
}

} // namespace

std::vector<Source> ReadEvents(const std::filesystem::path& tables, Shopper shopper)
{
    // A film opens a dungeon without a key. Whoever watches none has tickets for some, and spends them where diamonds are.
    constexpr int withFilms = KeysADay + KeyFilmsADay;
    // Four battles a day with films and two without, except in the zombie dungeon, where everybody
    // gets four.
    const int battles = shopper == Shopper::Always ? withFilms : KeysADay;
    return {
        SeasonTrack(tables, shopper),
        Ladder<DRZombieRush>("zombie dungeon", SystemOpenId::Activity, tables, withFilms, 1.4, true,
                             [](const DRZombieRush& row) {
                                 return Prize{"Diamond", row.Award};
                             }),
        Ladder<DRRomeRush>("Rome dungeon", SystemOpenId::RomeRush, tables, battles, 1.4, false,
                           [](const DRRomeRush& row) {
                               return Prize{"RedBottle", row.Award};
                           }),
        Ladder<DRBossRush>("boss dungeon", SystemOpenId::BossRush, tables, battles, 1.05, true,
                           [](const DRBossRush& row) {
                               return Prize{"CommonEquipment", row.AwardEquip};
                           }),
        WeeklyRank(tables, shopper),
        Feast(tables, shopper),
    };
}

} // namespace balance
