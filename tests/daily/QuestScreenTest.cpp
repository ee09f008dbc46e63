// The quest screen and the next quest on the main screen: what they pay, and when they don't.

#include "core/GameEntry.h"
#include "daily/quests/QuestManager.h"
#include "datatables/DailyTables.h"
#include "driver/MainScreen.h"
#include "engine/platform/Reachability.h"

namespace Corvane
{
namespace
{

class QuestScreen : public MainScreen
{
protected:
    QuestScreen()
    {
        Store().AddBattleIn(14); // quests are open
        CurrencyManager::OnUpgradeCivilization.Raise();
        // Starts from zero diamonds, so the tests can compare with the bare amounts.
        Store().AddDiamonds(-Store().GetDiamonds(), false);
    }

    void Open()
    {
        game.Tap("questButton");
        game.Until("QuestSystemForm/closeButton", 3);
    }
    // Claims what pays 20 medals each.
    void Earn(std::initializer_list<int> quests)
    {
        // Claim doesn't ask for progress, so the tests can earn medals with quests nobody has
        // played. The event afterwards makes an open screen show the new score.
        for (const int quest : quests)
            QuestManager::Claim(quest, false);
        QuestManager::OnTargetNumUpgradeSuccess.Raise();
    }
};

TEST_F(QuestScreen, ShowsTheNextQuestOfEachKind)
{
    QuestManager::ProcessQuest(QuestType::battleHero, 1, false);
    Open();
    // The quest asks for one battle, so it is finished and has to move above the unfinished ones.
    game.Expect("Quest13/title", "Send heroes to battle 1/1");
    EXPECT_GT(game.Find("Quest13")->Rect()->WorldCenter().y, game.Find("Quest2")->Rect()->WorldCenter().y)
        << "finished ones are on top";
    EXPECT_FALSE(game.Find("Quest3")) << "the harder one waits until the easier one is claimed";

    // Quest 2 asks for 50 and is finished by this. Quest 3 has counted the same 60 while it was
    // hidden, so it appears with 60/150 and not with zero.
    QuestManager::ProcessQuest(QuestType::defeat, 60, true);
    game.Tap("Quest2/cliamButton");
    game.Expect("Quest3/title", "Defeat enemies next door 60/150");
    EXPECT_EQ(Store().GetDiamonds(), 10);
    game.Expect("DailyPage/Score", "20");

    // Claimed one by one, with the screen told after each, until none of the day's quests is left.
    for (const DRQuest& quest : GameEntry::DataTable->GetDataTable<DRQuest>()->Rows())
        Earn({quest.Id});
    EXPECT_TRUE(game.Find("DailyPage/AllDone"));
}

TEST_F(QuestScreen, ChestsOpenOnceForEnoughMedals)
{
    Open();
    const auto tap = [this](const char* chest) {
        game.Tap(std::string("DailyPage/Chests/") + chest);
        game.Frames(2);
    };
    // The first chest asks for 40 medals, so one quest isn't enough and two are.
    Earn({1});
    tap("Chest1/awardButton");
    EXPECT_EQ(Store().GetDiamonds(), 0);
    EXPECT_TRUE(game.Find("Chest1/bubble")) << "20 medals only tell what is in it";

    Earn({2});
    engine::Reachability::Set(false);
    // The medals suffice now, and the chest still stays shut. The same tap pays as soon as the
    // network is back, so the failed one has used up nothing.
    tap("Chest1/awardButton");
    EXPECT_EQ(Store().GetDiamonds(), 0) << "not without a network";
    engine::Reachability::Set(true);
    const int bottles = Store().GetBottles();
    constexpr int diamonds = 30;
    tap("Chest1/awardButton");
    EXPECT_EQ(Store().GetDiamonds(), diamonds);
    EXPECT_EQ(Store().GetBottles(), bottles + 2);
    // An opened chest has this mark, and tapping it must not pay again.
    tap("Chest1/completed");
    EXPECT_EQ(Store().GetDiamonds(), diamonds);
}

// What was filled before midnight pays nothing after it.
TEST_F(QuestScreen, PaysNothingOfYesterday)
{
    game.Expect("questText", "Play today 1/1");
    game.SetLocalClock("2027-01-05 00:00:01");
    // The button still shows a finished quest, and only the tap finds out that the day is over: it
    // empties the list instead of paying.
    game.Tap("questQuickButton");
    EXPECT_EQ(Store().GetDiamonds(), 0);
    game.Expect("questText", "Play today 0/1");

    // The same for the big screen: filled on the 5th and opened on the 6th, it has to begin with
    // an empty list.
    QuestManager::ProcessQuest(QuestType::battleHero, 1, true);
    game.SetLocalClock("2027-01-06 00:00:01");
    Open();
    game.Expect("Quest13/title", "Send heroes to battle 0/1");
}

} // namespace
} // namespace Corvane
