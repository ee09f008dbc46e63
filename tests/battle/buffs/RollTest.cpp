// Which cards a choice offers, from tables of its own.

#include "battle/buffs/BattleBuffForm.h"
#include "battle/buffs/BattleBuffQualityPower.h"
#include "battle/buffs/BattleBuffRuntimeManager.h"
#include "core/reports/SysLogEnumNames.h"

#include <fmt/format.h>
#include <gtest/gtest.h>
#include <map>
#include <set>

namespace Corvane
{
namespace
{

using Type = BattleBuffType;
using Quality = BattleBuffQuality;
using Options = BattleBuffRuntimeManager::Options;

// Asks the roll itself, without a form or a battle, so the result depends on the rows and weights
// that a test has set before.
Options Roll(int count = 3)
{
    return BattleBuffRuntimeManager::PickRandomBuffOptions(count, nullptr, false);
}

TEST(Roll, OffersEachTypeOnceAsLongAsThereAreEnough)
{
    // Freeze stands in two rows but is one type, so there are two types at first.
    Options rows = {{.BuffType = Type::Freeze}, {.BuffType = Type::Heal}, {.BuffType = Type::Freeze}};
    const auto types = [] {
        // A multiset keeps repeats, so a type offered twice is seen.
        std::multiset<Type> types;
        for (const BattleBuffOption& card : Roll())
            types.insert(card.BuffType);
        return types;
    };
    BattleBuffRuntimeManager::RebuildBuffTypeCaches(rows);
    // Too few types do not shorten the offer; one of them comes again.
    EXPECT_EQ(types().size(), 3u) << "two types for three cards";
    rows.push_back({.BuffType = Type::Merge});
    BattleBuffRuntimeManager::RebuildBuffTypeCaches(rows);
    // The draw is random, so a repeat might be missed in a single try.
    for (int i = 0; i < 50; ++i)
        EXPECT_EQ(types(), (std::multiset{Type::Freeze, Type::Heal, Type::Merge}));
    BattleBuffRuntimeManager::RebuildBuffTypeCaches({});
    // With no rows there is nothing to repeat, and the offer is empty.
    EXPECT_TRUE(Roll().empty());
}

TEST(Roll, WeighsATypeByAllItsRows)
{
    BattleBuffRuntimeManager::RebuildBuffTypeCaches({{.BuffType = Type::Freeze, .Weight = 1},
                                                     {.BuffType = Type::Heal, .Weight = 2},
                                                     {.BuffType = Type::Freeze, .Weight = 5}});
    int frozen = 0;
    for (int i = 0; i < 2000; ++i)
        frozen += Roll(1)[0].BuffType == Type::Freeze;
    // Freeze weighs 1 + 5 = 6 against 2 for Heal, so it should come in 6 of 8 rolls: 1500 of 2000.
    // The margin is about five standard deviations.
    EXPECT_NEAR(frozen, 1500, 100);
}

TEST(Roll, TakesWhatTheTableLacksFromTheLowestQuality)
{
    // Gold stands first, so the lowest row has to be found by its quality and not by its place.
    BattleBuffRuntimeManager::RebuildBuffTypeCaches(
        {{.Id = 4, .BuffType = Type::AddFood, .Quality = Quality::Gold, .Value = 90, .Icon = "gold", .QualityMult = 3},
         {.Id = 1, .BuffType = Type::AddFood, .Quality = Quality::Green, .Value = 10, .Icon = "green"}});
    // The weights go from green to gold; this one makes each roll blue, for which there is no row.
    BattleBuffQualityPower::ConfigureQualityWeights(0, 1, 0, 0);
    const BattleBuffOption blue = Roll(1)[0];
    EXPECT_EQ(blue.Icon, "green");
    EXPECT_EQ(blue.Quality, Quality::Blue);
    // The green row lends its picture and its value of 10, of which blue makes 8.
    EXPECT_FLOAT_EQ(blue.Value, 8);
    BattleBuffQualityPower::ConfigureQualityWeights(0, 0, 0, 1);
    const BattleBuffOption gold = Roll(1)[0];
    EXPECT_EQ(gold.Icon, "gold");
    // Gold has a row of its own and takes picture and factor from it, but not its value of 90: 10
    // times 3 is 30.
    EXPECT_FLOAT_EQ(gold.Value, 30) << "its factor, on the value of the lowest";
    EXPECT_NE(gold.UniqueSelectId, blue.UniqueSelectId);
}

TEST(Roll, HasTheUsualChancesWhenAStageNamesNone)
{
    // No weight is above zero, so the usual ones apply.
    BattleBuffQualityPower::ConfigureQualityWeights(0, 0, -5, 0);
    BuffDice dice(1);
    std::map<Quality, int> rolled;
    // The expected counts below add up to 10030, so each is also the weight of its quality. The
    // fixed seed of the dice gives the same rolls on each run.
    for (int i = 0; i < 10030; ++i)
        ++rolled[BattleBuffQualityPower::RollQuality(dice)];
    EXPECT_NEAR(rolled[Quality::Green], 1800, 150);
    EXPECT_NEAR(rolled[Quality::Blue], 7600, 200);
    EXPECT_NEAR(rolled[Quality::Purple], 600, 100);
    EXPECT_NEAR(rolled[Quality::Gold], 30, 25);
}

TEST(Card, IsReportedByItsTypeAndQuality)
{
    // Starts at 1, as 0 is left out of the reports checked here. The lowest and the highest
    // quality stand for the rest.
    for (size_t type = 1; type < engine::EnumNames::Count<BattleBuffType>(); ++type)
        for (const auto& [quality, name] : {std::pair(Quality::Green, "Green"), {Quality::Gold, "Gold"}})
            EXPECT_EQ(NameOf(BattleBuffForm::GetBattleBuffActionType(Type(type), quality)),
                      fmt::format("BattleBuff{}{}", engine::EnumNames::Of(Type(type)), name));
}

TEST(Card, ColoursEachFigureAsAWhole)
{
    const auto green = [](const std::string& figure) { return "<color=#33FF57>" + figure + "</color>"; };
    // A percent sign belongs to its figure, before or after it, in full width or behind a no-break
    // space. A leading plus and a unit such as s stay outside. A slash joins two figures only when
    // no spaces surround it.
    const std::pair<std::string, std::string> cases[] = {
        {"+25% / 3s", "+" + green("25%") + " / " + green("3") + "s"},
        {"10/20", green("10/20")},
        {"7.5\u00a0% more", green("7.5\u00a0%") + " more"},
        {"提高12％", "提高" + green("12％")},
        {"Her askere %80", "Her askere " + green("%80")},
        {"none", "none"},
    };
    for (const auto& [text, coloured] : cases)
        EXPECT_EQ(BattleBuffForm::HighlightDescriptionNumbers(text), coloured);
}

} // namespace
} // namespace Corvane
