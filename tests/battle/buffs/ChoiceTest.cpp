// The choice in a battle: when it comes, what it allows, and how the field goes on.

#include "battle/GameManager.h"
#include "battle/buffs/BattleBuffQualityPower.h"
#include "battle/buffs/BattleBuffRuntimeManager.h"
#include "core/GameEntry.h"
#include "driver/MainScreen.h"
#include "engine/ui/Button.h"
#include "films/AdsManager.h"
#include "state/BattleState.h"

#include <algorithm>
#include <set>

namespace Corvane
{
namespace
{

using Runtime = BattleBuffRuntimeManager;

// Starts a battle from the main screen and then sets the kill count by hand, so that a choice
// opens exactly when a test wants it. Tests that need certain cards replace the offered ones by
// their row numbers.
class Choice : public MainScreen
{
protected:
    Choice()
    {
        game.Tap("StartBtn");
        game.Until("spawnButton", 2);
    }

    // So many percent of the stage's enemies have fallen.
    static void Kill(int percent)
    {
        // With a hundred enemies, the number of kills is the percentage. The notice is what makes
        // the game look at the new count.
        BattleState::enemyNum = 100;
        BattleState::enemyCurKillNum = percent;
        Runtime::NotifyKillProgressChanged();
    }

    void Choose(int place = 1)
    {
        // Cards cannot be taken as soon as they appear, so this tries again until one can. It
        // returns only after the form has gone, so the next choice can open.
        game.Until([&] { return game.ChooseCard(place); }, 2, "no card can be taken");
        game.Gone("BattleBuffForm", 1);
    }

    static bool HasPurple(const Runtime::Options& cards)
    {
        return std::ranges::count(cards, BattleBuffQuality::Purple, &BattleBuffOption::Quality) > 0;
    }
};

TEST_F(Choice, ComesOnceForEachStageOfTheKills)
{
    Kill(1);
    EXPECT_FALSE(Runtime::IsWaitingForSelection());
    // At 30 two stages are due, but one choice opens; the second waits for the next notice, at 31.
    // Nothing is left for 32. At 50 the third comes, and 100 brings no more, which makes the three
    // counted below.
    const struct
    {
        int percent;
        bool comes;
    } deaths[] = {{30, true}, {31, true}, {32, false}, {50, true}, {100, false}}; // the first passes two stages
    for (const auto& [percent, comes] : deaths) {
        Kill(percent);
        EXPECT_EQ(Runtime::IsWaitingForSelection(), comes) << percent;
        if (comes)
            Choose();
    }
    EXPECT_EQ(Runtime::GetBuffPopupCount(), 3);
}

TEST_F(Choice, GivesTheFieldBackAtItsSpeed)
{
    // An unusual speed, so that going back to it cannot be mistaken for going back to 1.
    GameEntry::Base->SetGameSpeed(1.15f);
    Kill(25);
    game.Until("view/Buttion", 1);
    EXPECT_EQ(GameEntry::Base->GameSpeed(), 0);
    // The resume must not set the field going while the choice is open: a frame later the speed is
    // 0 again.
    GameEntry::Base->ResumeGame(); // as a dialog does that closes
    game.Frames(1);
    EXPECT_EQ(GameEntry::Base->GameSpeed(), 0);
    Choose();
    EXPECT_EQ(GameEntry::Base->GameSpeed(), 1.15f);
}

TEST_F(Choice, GivesOneCardForTwoTaps)
{
    std::multiset<int> food; // the fallen leave some too, but never as much
    const auto counting = BattleState::OnFoodUpgrade.Subscribe([&](int amount) { food.insert(amount); });
    Kill(25);
    game.Until("view/Buttion", 1);
    ASSERT_TRUE(Runtime::TryApplyDebugOverrides(101, 102, 103));
    game.Wait(0.5);
    // Both buttons are clicked with no frame between them. The blue card comes first and gives 16;
    // the green one's 12 must not follow.
    for (const char* card : {"Buffblue_Runtime_1", "Buffgreen_Runtime_0"})
        game.Find(card)->Get<engine::Button>()->Click();
    // The food arrives some time after the click, so a second portion has time to show up too.
    game.Wait(4);
    EXPECT_EQ(food.count(16), 1u) << "the blue one's";
    EXPECT_EQ(food.count(12), 0u);
}

TEST_F(Choice, SaysInTheFieldWhatBegins)
{
    Kill(25);
    game.Until("view/Buttion", 1);
    ASSERT_TRUE(Runtime::TryApplyDebugOverrides(21, 22, 23));
    game.Wait(0.5);
    game.Expect("Buffgreen_Runtime_0/Text (Instructions)",
                "<color=#33FF57>2</color> straw archers: <color=#33FF57>78%</color> attack, "
                "<color=#33FF57>42%</color> health of a soldier");
    Choose();
    game.Wait(0.6);
    // The name rises over the field once the form has gone, and leaves by itself.
    game.Expect("Rise/Canvas/Name", "Straw Archers");
    game.Gone("Rise/Canvas/Name", 2);
}

// The same blow may open the choice and decide the battle.
TEST_F(Choice, DoesNotOutliveTheBattle)
{
    Kill(25);
    // Decided right after the kills, before the form is on screen: it must neither open later nor
    // leave the field paused.
    GameManager::Instance()->SetBattleType(BattleType::BattleWin);
    game.Wait(0.5);
    EXPECT_FALSE(game.Find("BattleBuffForm"));
    EXPECT_EQ(GameEntry::Base->GameSpeed(), 1);
}

TEST_F(Choice, PlaysNoCardOnceTheBattleIsDecided)
{
    Kill(25);
    game.Until("view/Buttion", 1);
    ASSERT_TRUE(Runtime::TryApplyDebugOverrides(21, 22, 23));
    Choose();
    // The card is already taken, but its effect has not begun. The wait is the one after which the
    // name can be read in the test above.
    GameManager::Instance()->SetBattleType(BattleType::BattleWin);
    game.Wait(0.6);
    EXPECT_FALSE(game.Find("Rise/Canvas/Name"));
}

TEST_F(Choice, ShowsNewPlayersTheFirstSkillsOnce)
{
    Kill(25);
    for (const BattleBuffOption& card : Runtime::CurrentOptions())
        EXPECT_TRUE(GetLinkedSkillId(card.BuffType) >= 1 && GetLinkedSkillId(card.BuffType) <= 8);
    Choose();
    // Thirty rolls of three cards, made in the same way as the first choice. More than the eight
    // skills turn up, so the limit held for that choice alone.
    std::set<int> skills;
    for (int i = 0; i < 30; ++i)
        for (const BattleBuffOption& card : Runtime::BuildBattleBuffOptions(3, Runtime::BuffRollContext::InitialOpen))
            skills.insert(GetLinkedSkillId(card.BuffType));
    EXPECT_GT(skills.size(), 10u);
}

TEST_F(Choice, HasOnePurpleCardADayInTheFreeRefresh)
{
    const auto refreshed = [] {
        // These weights roll nothing but green, so a purple card can come only from the daily
        // gift.
        BattleBuffQualityPower::ConfigureQualityWeights(1, 0, 0, 0);
        return HasPurple(Runtime::BuildBattleBuffOptions(3, Runtime::BuffRollContext::FreeRefresh));
    };
    EXPECT_TRUE(refreshed());
    EXPECT_FALSE(refreshed());
    // One second into a new day by the local clock, which is enough to renew the gift.
    game.SetLocalClock("2027-01-05 00:00:01");
    EXPECT_TRUE(refreshed());
    EXPECT_FALSE(refreshed());
}

TEST_F(Choice, IsRefreshedFreelyThenByFilmAndTakenAsAWhole)
{
    // One choice counts as seen already, so the next is the second and has no refresh. The third
    // has it, with the guide still to be shown.
    GameEntry::Setting->SetInt("Setting.BattleBuffPopupCount", 1);
    GameEntry::Setting->SetInt("Setting.BattleBuffFreeRefreshGuideDone", 0);
    Kill(25);
    game.Until("view/Buttion", 1);
    EXPECT_FALSE(game.Find("ButtonRefresh")) << "the second choice of a life";
    Choose();

    Kill(50);
    game.Until("ButtonRefresh", 1);
    game.Expect("m_RefreshFreeObj/Label", "Better cards");
    game.Tap("ButtonRefresh");
    std::vector<int> rows;
    for (const BattleBuffOption& card : Runtime::CurrentOptions())
        rows.push_back(card.Id);
    EXPECT_EQ(rows, (std::vector{53, 213, 34})) << "what the guide promises";
    // The free refresh is used up, so without a film nothing changes.
    EXPECT_FALSE(Runtime::TryRefreshOptions(false));

    // Cards get new ids when they are drawn, so a changed id means a new draw even if the same
    // cards come again.
    const auto first = [] { return Runtime::CurrentOptions().front().UniqueSelectId; };
    for (int left = 2; left >= 0; --left) {
        const int before = first();
        game.Tap("ButtonRefresh");
        // A film watched for another reward must not refresh the cards. Only the one for this form
        // does, and it brings a purple card each time.
        AdsManager::ActRewardedAdsSuc.Raise("BattleFoodRewarded");
        EXPECT_EQ(first(), before);
        AdsManager::ActRewardedAdsSuc.Raise("BattleBuffRewarded");
        EXPECT_NE(first(), before);
        EXPECT_TRUE(HasPurple(Runtime::CurrentOptions()));
        EXPECT_EQ(Runtime::AdRefreshRemainCount(), left);
        game.Wait(0.5);
    }
    EXPECT_FALSE(game.TapIfPossible("ButtonRefresh"));

    // Three food cards with different amounts, so that each can be recognised when all are taken
    // for one film.
    ASSERT_TRUE(Runtime::TryApplyDebugOverrides(101, 102, 103));
    std::multiset<int> food; // the fallen leave some too, but never as much
    const auto counting = BattleState::OnFoodUpgrade.Subscribe([&](int amount) { food.insert(amount); });
    game.Tap("ButtonAll");
    AdsManager::ActRewardedAdsSuc.Raise("BattleBuffRewarded");
    game.Gone("BattleBuffForm", 1);
    game.Wait(8);
    for (const int amount : {12, 16, 20})
        EXPECT_EQ(food.count(amount), 1u) << amount;
}

} // namespace
} // namespace Corvane
