// Quests: what counts, what can be claimed, and when a list begins anew.

#include "badges/RedPointManager.h"
#include "daily/quests/QuestManager.h"
#include "driver/MainScreen.h"
#include "engine/platform/Reachability.h"

namespace Corvane
{
namespace
{

class Quests : public MainScreen
{
protected:
    Quests()
    {
        Store().AddBattleIn(14); // quests are open
        // Dates both lists before a test adds progress to them.
        QuestManager::RefreshQuestByDate();
    }

    // A quest nobody has worked on has no entry in the list, which counts as zero here.
    static int Progress(int id, bool isWeekly)
    {
        for (const QuestDO& quest : QuestManager::GetQuests(isWeekly))
            if (quest.id == id)
                return quest.processNum;
        return 0;
    }
    // The lists' progress after the device's clock has moved there and back: "d" and "w" for those that were kept.
    std::string KeptAt(const std::string& now)
    {
        game.SetLocalClock(now);
        QuestManager::RefreshQuestByDate();
        // A list that begins anew is empty, so this works only if both had an entry before. "w"
        // alone means that a new day has begun within the same week.
        return std::string(QuestManager::GetQuests(false).empty() ? "" : "d") +
               (QuestManager::GetQuests(true).empty() ? "" : "w");
    }
};

TEST_F(Quests, CountInBothListsUpToTheirTargets)
{
    int told = 0;
    const auto listening = QuestManager::OnTargetNumUpgradeSuccess.Subscribe([&told] { ++told; });
    QuestManager::ProcessQuest(QuestType::defeat, 49.9, false);
    // Fractions are cut off in the list: 49.9 is 49, and with the next 60 it is 109. Quest 2 stops
    // at its 50, while quests 3 and 15 ask for more and keep counting.
    EXPECT_EQ(Progress(2, false), 49);
    EXPECT_EQ(told, 0);
    QuestManager::ProcessQuest(QuestType::defeat, 60, true);
    EXPECT_EQ(told, 1);
    EXPECT_EQ(Progress(2, false), 50) << "no more than it asks for";
    EXPECT_EQ(Progress(3, false), 109);
    EXPECT_EQ(Progress(15, true), 109);

    // No int can hold this number, so it has to be cut to the quest's target before it is
    // converted.
    QuestManager::ProcessQuest(QuestType::collectCoin, 1e300, false); // a late game's drop
    EXPECT_EQ(Progress(19, true), 100000);
    game.Frames(1);
    EXPECT_EQ(Store().GetQuestDailys(false).size(), 3u) << "saved with the frame";
}

TEST_F(Quests, AreClaimedInTheirOrderAndOpenChests)
{
    EXPECT_FALSE(QuestManager::GetRedPointStatus4Daily(true));
    QuestManager::ProcessQuest(QuestType::kingexp, 500, false); // a weekly one
    EXPECT_EQ(QuestManager::GetFirstClaimableQuestInfo()->Id, 27) << "finished ones come first, whatever the list";
    // This finishes quests 2 and 3. Now that both lists have finished ones, the day's come before
    // the weekly 27, and the easier before the harder.
    QuestManager::ProcessQuest(QuestType::defeat, 150, false);
    EXPECT_EQ(QuestManager::GetFirstClaimableQuestInfo()->Id, 2);
    EXPECT_TRUE(QuestManager::GetRedPointStatus4Daily(false));

    QuestManager::Claim(2, false);
    EXPECT_EQ(QuestManager::GetFirstClaimableQuestInfo()->Id, 3);
    QuestManager::Claim(3, false);
    EXPECT_TRUE(QuestManager::GetRedPointStatus4Daily(false)) << "40 medals open the first chest";
    // Marks the first chest as opened. With quest 1 claimed too, neither a quest nor a chest is
    // left to light the badge.
    Store().addOrUpdateQuestDailyBox(1, false);
    QuestManager::Claim(1, false);
    EXPECT_FALSE(QuestManager::GetRedPointStatus4Daily(false)) << "60 medals open no second one";
}

TEST_F(Quests, BeginAnewWithTheDayAndTheWeek)
{
    game.SetLocalClock("2027-01-04 10:00:00"); // a Monday
    QuestManager::RefreshQuestByDate();
    // One spin counts in both lists, which KeptAt needs to tell them apart.
    QuestManager::ProcessQuest(QuestType::wheel, 1, false);
    EXPECT_EQ(KeptAt("2027-01-04 23:59:59"), "dw");
    // This is a Sunday of the week before, but an earlier date empties neither list.
    EXPECT_EQ(KeptAt("2027-01-03 12:00:00"), "dw") << "a clock that was set back";

    engine::Reachability::Set(false);
    EXPECT_EQ(KeptAt("2027-01-05 00:00:01"), "dw") << "nobody knows whether it is true";
    engine::Reachability::Set(true);
    // The date refused without a network wasn't stored, so the same moment counts now.
    EXPECT_EQ(KeptAt("2027-01-05 00:00:01"), "w");
    EXPECT_EQ(KeptAt("2027-01-09 23:59:59"), "w") << "Saturday";
    // Weeks begin on Sunday, so the weekly list goes as well.
    EXPECT_EQ(KeptAt("2027-01-10 00:00:01"), "");

    // Once years ahead, the clock is right again.
    QuestManager::ProcessQuest(QuestType::wheel, 1, false);
    // Called only to give both lists a date in 2031.
    KeptAt("2031-01-01 12:00:00");
    QuestManager::ProcessQuest(QuestType::wheel, 1, false);
    // Going back keeps what was done but takes over the earlier date. If 2031 stayed, no day
    // before it would ever empty a list.
    EXPECT_EQ(KeptAt("2027-01-11 12:00:00"), "dw");
    EXPECT_EQ(KeptAt("2027-01-12 12:00:00"), "w") << "days count again";
}

} // namespace
} // namespace Corvane
