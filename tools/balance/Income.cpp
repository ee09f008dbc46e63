/*
 * Builds the list of what a player receives: each source has a name, the feature that opens it and
 * a function that tells its prizes for a given moment. Tables and templates are read once, while
 * the list is built; the functions made here keep copies of the amounts and open no file later.
 * They are asked daily or with each stage, so whatever comes more rarely returns nothing in
 * between. The kind of shopper is settled at reading: it changes amounts and decides whether the
 * offers are in the list.
 */
#include "Income.h"

#include "datatables/DailyTables.h"
#include "engine/base/EnumNames.h"
#include "rewards/PackRewardType.h"
#include "shop/Shop.h"
#include "shop/exchange/MonthCard.h"
#include "shop/fund/FundManager.h"
#include "state/SavedEntries.h"

#include <algorithm>
#include <set>
#include <span>
#include <yaml-cpp/yaml.h>

namespace balance
{

using namespace Corvane;

namespace
{

using enum Source::Comes;

constexpr int FilmsADay = 3; // of each entry that has some

// All objects of a template that are told this, in their order.
std::vector<YAML::Node> Find(const std::filesystem::path& file, const std::string& key, const std::string& value = {})
{
    std::vector<YAML::Node> found;
    // A lambda can't name itself, so it is handed over as self. It goes down through maps only: an
    // object inside a sequence is not found. An object that matches is searched further, so
    // matches within it follow it in the list.
    const auto look = [&](const auto& self, const YAML::Node& node) -> void {
        if (node.IsMap() && node[key] && (value.empty() || node[key].as<std::string>() == value))
            found.push_back(node);
        if (node.IsMap())
            for (const auto& child : node)
                self(self, child.second);
    };
    look(look, YAML::LoadFile(file));
    // An empty list would look like a source that pays nothing, so a renamed key throws instead.
    if (found.empty())
        throw std::runtime_error(file.string() + " has no '" + key + ": " + value + "'");
    return found;
}

void Add(Prizes& prizes, const Prizes& more)
{
    prizes.insert(prizes.end(), more.begin(), more.end());
}

// Pays at time 0 only. It is asked again with each stage and must return nothing then, or the
// prizes would come once for every stage.
Source Once(std::string name, SystemOpenId feature, Prizes prizes)
{
    return {std::move(name), feature, WithEachStage,
            [prizes = std::move(prizes)](const Moment& when) { return when.time == 0 ? prizes : Prizes(); }};
}

// --- every day ------------------------------------------------------------------------------------------------------

// One of five wants a film. Whoever watches none comes half as far, on average.
Source Tasks(const std::filesystem::path& tables, Shopper shopper)
{
    constexpr int count = 5, everyday = 8; // rows
    framework::DataTable<DRDailyTask> table;
    Read(table, tables);
    int sum = 0;
    for (int row = 0; row < everyday; ++row)
        sum += table.Rows()[row].RewardNum;
    // The average of the first eight rows, times five. Multiplying first loses less: a sum of 100
    // gives 500 / 8 = 62, where 100 / 8 * 5 would give 60. Without films 31 of these remain.
    const int diamonds = sum * count / everyday;
    return {"daily tasks", SystemOpenId::DailyTask, Daily, [diamonds, shopper](const Moment&) {
                return Prizes{{"Diamond", shopper == Shopper::Always ? diamonds : diamonds / 2}};
            }};
}

// Their medals open chests.
Prizes FinishQuests(const framework::DataTable<DRQuest>& table, const std::string& frequency, Shopper shopper,
                    std::span<const YAML::Node> chests)
{
    // Quests that need a film. Shopper::Never gets neither their diamonds nor their medals.
    static const std::set<std::string> films{"ads", "idleQuick", "shopAds"};
    Prizes prizes;
    // Must be complete before the first chest is looked at. With quests of 20, 30 and 50 medals,
    // the last one a film, a chest at 60 opens for 100 medals but not for the 50 of somebody
    // without films. Chests don't use medals up: each one within reach pays.
    int medals = 0;
    for (const DRQuest& quest : table.Rows())
        if (quest.Frequency == frequency && (shopper == Shopper::Always || !films.contains(quest.Type))) {
            medals += quest.Medal;
            prizes.push_back({"Diamond", quest.Diamond});
        }
    for (const YAML::Node& chest : chests)
        if (medals >= chest["medals"].as<int>())
            Add(prizes, {{"Diamond", chest["diamonds"].as<int>()},
                         {chest["prize"].as<std::string>(), chest["amount"].as<int>()}});
    return prizes;
}

Source Quests(const std::filesystem::path& content, Shopper shopper)
{
    framework::DataTable<DRQuest> table;
    Read(table, content / "tables");
    const auto chests = Find(content / "screens/QuestSystemForm.yaml", "use", "QuestChest");
    // The template must list the day's chests first and then as many for the week. Of five chests
    // the middle one would belong to neither half.
    const std::span all(chests);
    const Prizes daily = FinishQuests(table, "daily", shopper, all.first(all.size() / 2));
    const Prizes weekly = FinishQuests(table, "weekly", shopper, all.last(all.size() / 2));
    return {"quests", SystemOpenId::Quest, Daily, [daily, weekly](const Moment& when) {
                Prizes prizes = daily;
                // Time starts at 0, so the seventh day is 6, the next ones 13 and 20. The week's
                // prizes come on top of that day's own.
                if (when.time % Week == Week - 1)
                    Add(prizes, weekly);
                return prizes;
            }};
}

Source SignIn(const std::filesystem::path& tables)
{
    framework::DataTable<DRDailyBonus> table;
    Read(table, tables);
    // The table moves into the function because the local one ends with this call. A copy of the
    // source copies the table too.
    return {"sign-in", SystemOpenId::SignIn, Daily, [table = std::move(table)](const Moment& when) {
                Prizes prizes;
                for (const DRDailyBonus& row : table.Rows()) {
                    // Days in the table start at 1, time at 0. Rows of "7days" have LoopNum 0 for
                    // the first week and 1 for all later ones: time 8 asks for SignDay 2 with
                    // LoopNum 1. All other rows go round in 30 days, where time 8 is SignDay 9.
                    // Both kinds can pay on the same day.
                    const bool isDue = row.SignType == "7days" ? row.SignDay == when.time % Week + 1 &&
                                                                     row.LoopNum == std::min(1, when.time / Week)
                                                               : row.SignDay == when.time % Month + 1;
                    if (!isDue)
                        continue;
                    Add(prizes, {{"Diamond", row.Diamond}, {"BlueBottle", row.Skill}});
                    // With 0 the row has no card; 202 becomes the kind "Card202".
                    if (row.Card)
                        prizes.push_back({"Card" + std::to_string(row.Card), 1});
                }
                return prizes;
            }};
}

// What its spins bring on average. Paid ones cost more than they bring.
Source Wheel(const std::filesystem::path& tables, Shopper shopper)
{
    framework::DataTable<DRWheelSpinAward> segments;
    framework::DataTable<DRWheelSpinDailyCount> counts;
    Read(segments, tables);
    Read(counts, tables);
    // Probability is in percent, so hundredfold is a hundred times the diamonds of an average
    // spin. The division comes last: 3 spins at 650 give 1950 / 100 = 19, where dividing first
    // would give 6 * 3 = 18.
    int spins = 0, hundredfold = 0;
    for (const DRWheelSpinDailyCount& row : counts.Rows())
        if (row.Type == "free" || (row.Type == "ads" && shopper == Shopper::Always))
            spins += row.Count;
    for (const DRWheelSpinAward& row : segments.Rows())
        hundredfold += row.Probability * row.Diamond;
    return {"wheel of fortune", SystemOpenId::LuckSpin, Daily, [diamonds = spins * hundredfold / 100](const Moment&) {
                return Prizes{{"Diamond", diamonds}};
            }};
}

// One diamond an hour, and a fifth of a battle's experience in eight: he empties the chest of eight hours twice a day.
// A film fills it at once.
Source Idle(Shopper shopper)
{
    constexpr int chest = 8;
    const int chests = 2 + (shopper == Shopper::Always ? FilmsADay : 0);
    return {"idle income", SystemOpenId::Idle, Daily, [chests](const Moment& now) {
                // Chapter 2, stage 3 is running stage 6 + 3 = 9, and winning it gives 360
                // experience. Five chests then bring 5 * 360 / 5 = 360 and 40 diamonds, two chests
                // 144 and 16.
                const int stage = (now.chapter - 1) * Tables::StagesInChapter + now.stage;
                return Prizes{{"Diamond", chests * chest}, {"Kingexp", chests * Tables::ExpOfWin(stage) / 5}};
            }};
}

// --- with the stages ------------------------------------------------------------------------------------------------

// Two open while he still fights for the stage, the third when he has won it.
Source StageBoxes(const std::filesystem::path& tables)
{
    framework::DataTable<DRBuildingPack> table;
    Read(table, tables);
    return {"boxes of the stages", SystemOpenId::BuildingPack, WithEachStage,
            [table = std::move(table)](const Moment& when) {
                const int stage = (when.chapter - 1) * Tables::StagesInChapter + when.stage;
                Prizes prizes;
                const auto add = [&prizes](int type, int count) {
                    prizes.push_back({std::string(engine::EnumNames::Of(static_cast<PackRewardType>(type))), count});
                };
                const DRBuildingPack& row = Tables::Get(table, stage);
                add(row.Box11Type, row.Box11Num);
                add(row.Box12Type, row.Box12Num);
                add(row.Box21Type, row.Box21Num);
                add(row.Box22Type, row.Box22Num);
                // The third box belongs to the stage before, and the first stage has none: row 0
                // would be asked for here.
                if (stage == 1)
                    return prizes;
                const DRBuildingPack& won = Tables::Get(table, stage - 1);
                add(won.Box31Type, won.Box31Num);
                add(won.Box32Type, won.Box32Num);
                return prizes;
            }};
}

// Who activates it has its second track too.
Source Fund(const std::filesystem::path& screens, Shopper shopper)
{
    // Amounts and milestones are matched by position alone, so the template must list its homes in
    // the order of FundManager::fundIndex. Objects whose "free" is no scalar take no position.
    std::vector<int> diamonds;
    for (const YAML::Node& home : Find(screens / "FoudForm.yaml", "more"))
        if (home["free"].IsScalar())
            diamonds.push_back(home["free"].as<int>() + (shopper == Shopper::Always ? home["more"].as<int>() : 0));
    return {"growth fund", SystemOpenId::Foud, WithEachStage, [diamonds](const Moment& when) {
                Prizes prizes;
                const auto reached = [&](const FundManager::Milestone& home) {
                    return home.Chapter < when.chapter || (home.Chapter == when.chapter && home.Building <= when.stage);
                };
                for (size_t i = 0; i < diamonds.size(); ++i) {
                    const FundManager::Milestone& home = FundManager::fundIndex.at(i);
                    // The first call also pays for the milestones passed before the fund opened,
                    // later calls only for the stage where the player stands. If it opens at 2-1,
                    // milestones 1-3 and 1-6 pay at once and 2-2 on its own stage. A stage that is
                    // left out is not made up for later.
                    const bool isNew = home.Chapter == when.chapter && home.Building == when.stage;
                    if (when.time == 0 ? reached(home) : isNew)
                        prizes.push_back({"Diamond", diamonds[i]});
                }
                return prizes;
            }};
}

// --- offers ---------------------------------------------------------------------------------------------------------

class Offers
{
public:
    explicit Offers(const std::filesystem::path& content) : m_Screens(content / "screens")
    {
        Read(m_Table, content / "tables");
        const YAML::Node film = YAML::LoadFile(content / "parts/ShopPanel.yaml")["ShopFilm"];
        m_FilmPays = film["children"]["_diamondsText"]["figure"].as<int>();
    }

    // The functions hold copies and never point back to this object, so the sources may outlive
    // it. ReadSources needs that, as it calls this on a temporary.
    std::vector<Source> All() const
    {
        return {
            Once("coins twice", SystemOpenId::Shop, Row(Shop::Coinbundle)),
            Once("coins threefold", SystemOpenId::BuyCoin, Row(Shop::Merchantbundle)),
            StarterPack(),
            Once("activated fund", SystemOpenId::Foud, Row(Shop::Fund)),
            Once("second season track", SystemOpenId::Season, Row(Shop::Season)),
            FeastPack(),
            {"films of the shop", SystemOpenId::Shop, Daily,
             [pays = m_FilmPays](const Moment&) {
                 return Prizes{{"Diamond", FilmsADay * pays}};
             }},
            Every(1, "pack of the day", Shop::Diamond2000),
            Every(Week, "pack of the week", Shop::Diamond6050),
            Every(Month, "pack of the month", Shop::Diamond12200),
            Every(Month, "month card", Shop::Month),
            {"month card, each day", SystemOpenId::Shop, Daily,
             [](const Moment&) {
                 return Prizes{{"Diamond", MonthCard::Diamonds}, {"BlueBottle", MonthCard::BlueBottles}};
             }},
        };
    }

private:
    // The offer's value is the id of its row. Amounts of 0 stay in the list as prizes with a count
    // of 0.
    Prizes Row(Shop offer) const
    {
        const DRShop& row = Tables::Get(m_Table, static_cast<int>(offer));
        return {{"Diamond", row.Diamond}, {"BlueBottle", row.SkillPoints}, {"PayMoreMedal", row.PayMoreMedal}};
    }

    // Bought on the first day already: with 7 days it pays at time 0, 7 and 14. With 1 the
    // remainder is always 0, so it pays daily.
    Source Every(int days, std::string name, Shop offer) const
    {
        return {std::move(name), SystemOpenId::Shop, Daily,
                [days, prizes = Row(offer)](const Moment& when) { return when.time % days == 0 ? prizes : Prizes(); }};
    }

    Source StarterPack() const
    {
        // The row and the slots of the screen add up to the pack.
        Prizes prizes = Row(Shop::StarterPack);
        for (const YAML::Node& slot : Find(m_Screens / "StarterPackForm.yaml", "use", "StarterSlot")) {
            const YAML::Node kind = slot["prize"] ? slot["prize"] : slot["gives"]; // a card tells its number too
            prizes.push_back({kind.as<std::string>(), slot["count"].as<int>()});
        }
        return Once("starter pack", SystemOpenId::StarterPack, std::move(prizes));
    }

    Source FeastPack() const
    {
        Prizes prizes = Row(Shop::ChristmasEven);
        for (const YAML::Node& slot : Find(m_Screens / "ChristmasOfferForm.yaml", "use", "CampaignRow"))
            prizes.push_back({slot["prize"].as<std::string>(), slot["amount"].as<int>()});
        return Once("pack of the feast", SystemOpenId::ChristmasAct, std::move(prizes));
    }

    std::filesystem::path m_Screens;
    framework::DataTable<DRShop> m_Table;
    int m_FilmPays = 0;
};

} // namespace

std::vector<MedalTier> ReadMedalTrack(const std::filesystem::path& content)
{
    std::vector<MedalTier> track;
    for (const YAML::Node& tier : Find(content / "screens/PayMoreForm.yaml", "medalNum")) {
        Prizes prizes;
        // Each tier needs all three slots, packRewardType1 with count1 and so on; a missing one
        // throws. Tiers keep the template's order and are not sorted.
        for (const char* slot : {"1", "2", "3"})
            prizes.push_back({tier[std::string("packRewardType") + slot].as<std::string>(),
                              tier[std::string("count") + slot].as<int>()});
        track.push_back({tier["medalNum"].as<int>(), std::move(prizes)});
    }
    return track;
}

std::vector<Source> ReadSources(const std::filesystem::path& content, Shopper shopper)
{
    const std::filesystem::path tables = content / "tables";
    framework::DataTable<DRMailTemplate> mails;
    Read(mails, tables);
    const DRMailTemplate& welcome = Tables::Get(mails, 1);
    std::vector<Source> sources{
        Once("purse of a new player", SystemOpenId::None, {{"Diamond", static_cast<int>(Saved::Diamonds.otherwise)}}),
        Once("welcome mail", SystemOpenId::MailFirstLogin,
             {{"Diamond", welcome.Diamond}, {"BlueBottle", welcome.BlueBottle}}),
        Tasks(tables, shopper),
        Quests(content, shopper),
        SignIn(tables),
        Wheel(tables, shopper),
        Idle(shopper),
        StageBoxes(tables),
        Fund(content / "screens", shopper),
    };
    // Events are added for both shoppers. For Never no Offers is built at all.
    std::ranges::move(ReadEvents(tables, shopper), std::back_inserter(sources));
    if (shopper == Shopper::Always)
        std::ranges::move(Offers(content).All(), std::back_inserter(sources));
    return sources;
}

} // namespace balance
