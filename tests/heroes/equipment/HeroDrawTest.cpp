// Draws of heroes and equipment: the rules with fixed rolls, and what a player gets for his diamonds.

#include "driver/MainScreen.h"
#include "engine/base/Random.h"
#include "heroes/HeroManager.h"
#include "heroes/equipment/DrawCenterManager.h"
#include "heroes/equipment/HeroDrawManager.h"
#include "heroes/equipment/HeroEquipmentAttributeManager.h"
#include "heroes/equipment/HeroEquipmentShop.h"

#include <algorithm>
#include <filesystem>
#include <fmt/format.h>
#include <random>
#include <sys/wait.h>
#include <unistd.h>

namespace Corvane
{
namespace
{

// A small table with round rates that add up to 100. Laid end to end they finish at 60, 80, 95, 99
// and 100, and the rolls in the tests are chosen around these borders. Ids run from 1 in the same
// order.
std::vector<DRHeroDrawItems> Rows()
{
    std::vector<DRHeroDrawItems> rows(5);
    const char* rarities[] = {"common", "none", "rare", "epic", "legendary"};
    const float rates[] = {60, 20, 15, 4, 1};
    for (int i = 0; i < 5; ++i) {
        rows[i].Id = i + 1;
        rows[i].ItemType = i == 1 ? "YellowBottle" : "HeroEquipment,Hero";
        rows[i].ItemRarity = rarities[i];
        rows[i].ItemRate = rates[i];
    }
    return rows;
}

TEST(HeroDrawRules, LuckDecidesUntilAPrizeIsDue)
{
    // The values equal the ids of the rows, so a drawn id can be compared with them directly.
    enum Row
    {
        Common = 1,
        Bottles,
        Rare,
        Epic,
        Legendary
    };
    struct Case
    {
        const char* what;
        HeroDrawPity before;
        float roll;
        Row row;
        HeroDrawPity after;
    };
    const std::vector<DRHeroDrawItems> rows = Rows();
    // The three counts are draws since the last rare, epic and legendary prize. With 9 draws
    // behind him the tenth is due and the roll no longer matters, hence the rolls of 0. After 79
    // draws without a legendary its share is 3 %, taken from the common row, whose end moves from
    // 60 to 58. So 58.01 already gives bottles and 97.01 the legendary prize. At the limit of 10 %
    // it begins just above 90.
    for (const Case& c : {
             Case{"the upper end belongs to the row", {0, 0, 0}, 60, Common, {1, 1, 1}},
             {"bottles count as a draw", {3, 3, 3}, 60.01f, Bottles, {4, 4, 4}},
             {"rare clears its own count", {3, 3, 3}, 80.01f, Rare, {0, 4, 4}},
             {"epic clears two", {3, 3, 3}, 95.01f, Epic, {0, 0, 4}},
             {"legendary clears all", {3, 3, 3}, 99.01f, Legendary, {0, 0, 0}},
             {"the ninth draw is still luck", {8, 8, 8}, 0, Common, {9, 9, 9}},
             {"the tenth is rare", {9, 9, 9}, 0, Rare, {0, 10, 10}},
             {"the fiftieth is epic", {9, 49, 49}, 0, Epic, {0, 0, 50}},
             {"the hundredth is legendary", {9, 49, 99}, 0, Legendary, {0, 0, 0}},
             {"the chance of 1 % holds up to 79 draws", {0, 0, 78}, 98.99f, Epic, {0, 0, 79}},
             {"the eightieth has 3 %", {0, 0, 79}, 97.01f, Legendary, {0, 0, 0}},
             {"which common prizes lack", {0, 0, 79}, 58.01f, Bottles, {1, 1, 80}},
             {"it stops at 10 %", {0, 0, 98}, 90, Epic, {0, 0, 99}},
             {"and not before", {0, 0, 98}, 90.01f, Legendary, {0, 0, 0}},
         })
    {
        // The pick by number is fixed at 0, so that the row hangs on the roll alone.
        const Chance chance{[](int) { return 0; }, [&c] { return c.roll; }};
        // The draw updates the counts in place, so it works on a copy of the case.
        HeroDrawPity pity = c.before;
        EXPECT_EQ(DrawHeroRow(rows, pity, chance).Id, c.row) << c.what;
        EXPECT_EQ(std::tuple(pity.Rare, pity.Epic, pity.Legendary),
                  std::tuple(c.after.Rare, c.after.Epic, c.after.Legendary))
            << c.what;
    }
}

TEST(HeroDrawRules, NobodyWaitsLongerThanPromised)
{
    // The generator's sequence is laid down by the standard, and plain remainders keep it so where
    // a distribution could differ between libraries. Each run therefore sees the same draws.
    std::mt19937 dice(7);
    // The second function gives rolls from 0 to 99.99 in steps of a hundredth.
    const Chance chance{[&dice](int count) { return static_cast<int>(dice() % static_cast<unsigned>(count)); },
                        [&dice] { return static_cast<float>(dice() % 10000) / 100; }};
    const std::vector<DRHeroDrawItems> rows = Rows();
    HeroDrawPity pity;
    int sinceRare = 0, sinceEpic = 0, sinceLegendary = 0, legendary = 0;
    for (int draw = 0; draw < 100'000; ++draw) {
        const DrawItemRarity rarity = DrawItemRarityOf(DrawHeroRow(rows, pity, chance).ItemRarity);
        // The waits are counted here from the prizes alone, independent of the draw's own counts.
        // A better prize also ends the wait for a lesser one, which needs the rarities to be
        // ordered from low to high.
        sinceRare = rarity >= DrawItemRarity::Rare ? 0 : sinceRare + 1;
        sinceEpic = rarity >= DrawItemRarity::Epic ? 0 : sinceEpic + 1;
        sinceLegendary = rarity >= DrawItemRarity::Legendary ? 0 : sinceLegendary + 1;
        legendary += rarity == DrawItemRarity::Legendary;
        // The prize is due on the tenth draw, so at most 9 without one may lie between.
        ASSERT_TRUE(sinceRare < 10 && sinceEpic < 50 && sinceLegendary < 100) << "draw " << draw;
    }
    // The promise alone would give 1000 in 100,000 draws. The accepted range of 1400 to 2000 thus
    // fails if luck, or its rise after the 79th draw, is lost.
    EXPECT_NEAR(legendary, 1700, 300); // luck has a part in it too
}

class HeroDraw : public MainScreen
{
protected:
    HeroDraw() { game.Allow("AttributeChangingForm"); }

    // A prize may be a hero or a piece of equipment, so both collections are added up.
    static int Copies()
    {
        int copies = 0;
        for (const auto& [id, item] : HeroEquipmentShop::GetBuyAllEquipments())
            copies += item.buyCount;
        for (const auto& [id, hero] : HeroShop::GetBuyHeros())
            copies += hero.buyCount;
        return copies;
    }
};

TEST_F(HeroDraw, TenPrizesArePaidOnceAndCredited)
{
    // The same dice tell beforehand what will come.
    engine::Random::Seed(5);
    // This call decides on prizes without crediting them, but it does move the counts towards the
    // due ones. They are set back to 0 below, or the same seed would lead to other prizes.
    const auto expected = DrawCenterManager::DrawItemAndGetReward(10);
    Store().SaveHeroEquipmentPityRare(0);
    Store().SaveHeroEquipmentPityEpic(0);
    Store().SaveHeroEquipmentPityLegendary(0);
    int copies = 0, bottles = 0;
    for (const auto& prize : expected)
        (prize.Type == DrawItemType::YellowBottle ? bottles : copies) += prize.Count;
    // Without both sorts among the ten, one of the sums below would prove nothing.
    ASSERT_TRUE(copies > 0 && bottles > 0);

    // Enough for two draws of 950, so the second tap is not turned away merely for want of
    // diamonds.
    Store().AddDiamonds(1000, false);
    const int diamonds = Store().GetDiamonds(), hadBottles = Store().GetYellowBottles();
    engine::Random::Seed(5);
    HeroDrawManager::DrawItemAndGetReward(10);
    HeroDrawManager::DrawItemAndGetReward(10); // a hasty second tap
    EXPECT_EQ(Store().GetDiamonds(), diamonds - 950);
    EXPECT_EQ(Store().GetYellowBottles(), hadBottles + bottles);
    EXPECT_EQ(Copies(), copies);
    // A legendary prize among the ten would set the count back, so it may be lower than 10.
    EXPECT_LE(DrawCenterManager::legendaryPityCounter(), 10);

    game.Until("DrawItemAwardForm/closeButton", 2);
    game.Wait(0.5);
    game.Tap("DrawItemAwardForm/closeButton"); // shows the rest
    game.Wait(0.5);
    for (size_t i = 0; i < expected.size(); ++i) // things say what they do for a hero
        EXPECT_EQ(game.TextOf(fmt::format("Prizes/Slot{}/Effect", i + 1)).starts_with("Hero: "),
                  expected[i].Type == DrawItemType::HeroEquipment);
    game.Tap("DrawItemAwardForm/closeButton");
    game.Gone("DrawItemAwardForm", 1);

    // Brings the balance to exactly 99, too little for a single draw, which must then cost
    // nothing.
    Store().AddDiamonds(99 - Store().GetDiamonds(), false);
    HeroDrawManager::DrawItemAndGetReward(1);
    EXPECT_EQ(Store().GetDiamonds(), 99);
}

TEST_F(HeroDraw, AHeroWithAllHisCopiesComesAsBottles)
{
    const auto isHero = [](const auto& prize) { return prize.Type == DrawItemType::Hero; };
    const auto drawHeroes = [&] {
        std::vector<DrawCenterManager::DrawRandomItemStruct> heroes;
        std::ranges::copy_if(DrawCenterManager::DrawItemAndGetReward(300), std::back_inserter(heroes), isHero);
        return heroes;
    };
    // He owns no hero yet, so no prize is exchanged. The draws credit nothing, so this still holds
    // for later prizes of the same batch.
    for (const auto& prize : drawHeroes())
        EXPECT_EQ(prize.ExchangeType, DrawItemType::N);
    // 30 copies are the 10 and 20 that a rare hero needs for his last two stars.
    for (const auto& [id, hero] : HeroShop::GetAllHeros())
        HeroManager::BuyHero4GM(id, 30);
    const auto heroes = drawHeroes();
    // With no hero drawn the loop below would pass without checking anything.
    ASSERT_FALSE(heroes.empty());
    for (const auto& prize : heroes)
        EXPECT_EQ(prize.ExchangeCount, prize.Rarity == "rare" ? 20 : prize.Rarity == "epic" ? 40 : 80);
}

// A game draws ten times and is killed at some moment; the next one reads what it has left.
class KilledHeroDraw : public testing::TestWithParam<const char*>
{
protected:
    // The process id keeps runs side by side apart. The path is made before the fork, so the child
    // and its parent use the same one.
    const std::string data = std::filesystem::temp_directory_path() / ("killed-draw-" + std::to_string(getpid()));

    ~KilledHeroDraw() override { std::filesystem::remove_all(data); }

    // Does not return: the process ends at the chosen moment or after the draw.
    void DrawAndDie(const std::string& moment) const
    {
        Driver game({.data = data});
        game.Until("StartBtn", 30);
        // Ends the process at once, with no destructors or exit handlers that could still save
        // something, as a kill would.
        const auto die = [] { _exit(0); };
        engine::Subscriptions killer;
        if (moment == "Pity")
            killer += DrawCenterManager::OnLegendaryPityCounterUpdate.Subscribe([die](int) { die(); });
        if (moment == "Price")
            killer += CurrencyManager::OnDiamondUpgrade.Subscribe([die](int) { die(); });
        if (moment == "Prize")
            killer += HeroEquipmentAttributeManager::OnEquipmentUpgradeSuccess.Subscribe(die);
        HeroDrawManager::DrawItemAndGetReward(10);
        // Arriving here is right for "Reveal" alone. For another moment it means that its event
        // never came, and the code 1 makes the parent fail.
        _exit(moment == "Reveal" ? 0 : 1);
    }
};

TEST_P(KilledHeroDraw, IsThereAsAWholeOrNotAtAll)
{
    std::filesystem::create_directories(data);
    // The parent starts its own game after the child has ended, so the two never use the data at
    // the same time.
    const pid_t player = fork();
    if (player == 0)
        DrawAndDie(GetParam());
    int status = 0;
    ASSERT_EQ(waitpid(player, &status, 0), player);
    ASSERT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) == 0);

    Driver game({.data = data});
    game.Until("StartBtn", 30);
    const bool isDone = std::string(GetParam()) == "Reveal";
    // Either the whole price of 950 is gone, leaving 50 of 1000, or nothing is. The counts and the
    // prizes must agree with that.
    EXPECT_EQ(CurrencyManager::Instance().GetDiamonds(), isDone ? 50 : 1000);
    EXPECT_EQ(DrawCenterManager::legendaryPityCounter() > 0, isDone);
    EXPECT_EQ(!HeroEquipmentShop::GetBuyAllEquipments().empty(), isDone);
}

INSTANTIATE_TEST_SUITE_P(At, KilledHeroDraw, testing::Values("Pity", "Price", "Prize", "Reveal"),
                         [](const auto& moment) { return std::string(moment.param); });

} // namespace
} // namespace Corvane
