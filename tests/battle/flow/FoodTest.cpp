/*
 * Tests how food reaches the player during a battle: by steady growth, as a free gift, from the
 * house at the start and from tapped suns. The fixture starts a battle with a known growth, and
 * the tests read the count from the screen, as a player would. Time is measured on the game clock,
 * which follows the game's speed. The last test stands apart and checks only how the drops of suns
 * are spread over time.
 */
#include "battle/entities/EntityExtension.h"
#include "battle/entities/SunDrops.h"
#include "battle/food/SunDropsManager.h"
#include "core/GameEntry.h"
#include "driver/MainScreen.h"
#include "engine/FrameLoop.h"
#include "guides/GuideArrow.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"

#include <fmt/format.h>
#include <gtest/gtest.h>
#include <numeric>

namespace Corvane
{
namespace
{

class Food : public MainScreen
{
protected:
    Food()
    {
        Store().SaveFoodAmount(10); // 0.8 a second
        game.Tap("StartBtn");
        game.Until("foodObj", 2);
    }

    int Count() const { return std::stoi(game.TextOf("meatCountText")); }

    // Until the count changes.
    double SecondsToNext()
    {
        // The time is counted from the call, not from the last change. For a whole interval the
        // call has to come right after a change, which an earlier call of this method provides.
        const int before = Count();
        const double start = engine::Clock::GameTime();
        game.Until([&] { return Count() != before; }, 5, "no food comes");
        return engine::Clock::GameTime() - start;
    }
};

TEST_F(Food, GrowsSteadilyAndKeepsItsFractions)
{
    // Thrown away, as it starts somewhere within an interval. The next one is whole: 1 / 0.8 =
    // 1.25 seconds.
    SecondsToNext();
    EXPECT_NEAR(SecondsToNext(), 1.25, 0.03);
    const int before = Count();
    // At 172.5 times the speed, a sixtieth of a second brings 2.3 food: 2 are counted and 0.3 must
    // be kept. At normal speed the missing 0.7 then take 0.875 seconds instead of 1.25.
    GameEntry::Base->SetGameSpeed(2.3f / 0.8f * 60); // one frame is worth 2.3
    game.Frames(1);
    GameEntry::Base->SetGameSpeed(1);
    EXPECT_EQ(Count(), before + 2);
    EXPECT_NEAR(SecondsToNext(), 0.7 / 0.8, 0.05);
}

TEST_F(Food, IsGivenFreelyOnce)
{
    const int before = Count();
    const std::string gift = game.TextOf("foodext");
    game.Tap("foodObj");
    EXPECT_FALSE(game.Find("foodObj"));
    game.Wait(0.5);
    // Growth alone brings less than one in this half second, so a rise of 3 would mean that the
    // gift was counted too early.
    EXPECT_LT(Count(), before + 3) << "it counts before it has arrived";
    game.Wait(3);
    EXPECT_GE(Count(), before + std::stoi(gift));
}

TEST_F(Food, ComesOutOfTheHouseAtFirst)
{
    EXPECT_GE(Count(), 5);
    game.Expect("Amount", "+5");
}

TEST_F(Food, IsWhatATappedSunBrings)
{
    // The house's own "+5" uses the same name and has to be gone before the sun's "+1" is looked
    // for.
    game.Gone("Amount", 5);
    const auto sun = std::make_shared<SunDropsData>(Entity::GenerateSerialId(), 91001);
    sun->Position = {10, 5, -10};
    EntityExtension::ShowSun(sun);
    game.Wait(0.5);
    int gifts = 0;
    const engine::Subscription listener = BattleState::OnFoodUpgrade.Subscribe([&](int amount) { gifts += amount; });
    game.Tap("[Entity " + std::to_string(sun->Id) + "]");
    // The tap itself gives nothing. The amount is shown first, and the food is counted later,
    // exactly once, within a second.
    EXPECT_EQ(gifts, 0);
    game.Wait(0.2);
    game.Expect("Amount", "+1");
    game.Wait(0.8);
    EXPECT_EQ(gifts, 1);
    EXPECT_FALSE(GameEntry::Entity->HasEntity(sun->Id));
}

TEST_F(Food, IsPointedAtInEachBattleUntilASunIsTaken)
{
    GameEntry::Setting->SetInt("Setting.Sun", 0);
    Store().sunClick = 0;
    std::vector<int> suns;
    // Drops another sun with each call, so the answer is about the newest one. Its id is kept so
    // that endBattle can remove it.
    const auto hasArrow = [&] {
        const auto sun = std::make_shared<SunDropsData>(Entity::GenerateSerialId(), 91001);
        sun->Position = {10, -6.5f, -10};
        EntityExtension::ShowSun(sun);
        suns.push_back(sun->Id);
        game.Wait(0.5);
        const auto* arrow = game.Find(fmt::format("[Entity {}]", sun->Id))->GetBelow<GuideArrow>();
        return arrow && arrow->Object().IsActive();
    };
    // No real battle ends here; hiding all suns stands in for it. The list is emptied in the same
    // step, so no sun is hidden twice.
    const auto endBattle = [&] {
        for (const int id : std::exchange(suns, {}))
            GameEntry::Entity->HideEntity(id);
    };
    EXPECT_TRUE(hasArrow());
    EXPECT_FALSE(hasArrow()) << "one is enough";
    endBattle();
    EXPECT_TRUE(hasArrow());
    game.Tap(fmt::format("[Entity {}]", suns.back()));
    game.Wait(2);
    EXPECT_FALSE(hasArrow());
    endBattle();
    EXPECT_FALSE(hasArrow());
}

TEST(SunSchedule, SpreadsTheDropsOverTheWholeTime)
{
    using Waits = std::vector<float>;
    // Braces make this a list with one wait of 60 seconds, not 60 waits.
    EXPECT_EQ(SunDropsManager::CalculateDropIntervals(60, 1), Waits{60});
    EXPECT_EQ(SunDropsManager::CalculateDropIntervals(60, 0), Waits{});
    for (int drops = 2; drops <= 40; ++drops) {
        const Waits waits = SunDropsManager::CalculateDropIntervals(60, drops);
        EXPECT_LE(waits.size(), static_cast<size_t>(drops));
        // Adding up floats may fall slightly short of 60, hence the small allowance.
        EXPECT_GE(std::accumulate(waits.begin(), waits.end(), 0.0f), 60 - 1e-3f);
        EXPECT_GT(std::ranges::min(waits), 0);
    }
}

} // namespace
} // namespace Corvane
