// A season as its player sees it, from the first day until the next one begins.

#include "badges/RedPointManager.h"
#include "core/GameEntry.h"
#include "datatables/EventTables.h"
#include "driver/KilledGame.h"
#include "engine/base/EnumNames.h"
#include "engine/platform/Reachability.h"
#include "engine/ui/Touch.h"
#include "events/seasons/SeasonQuestManager.h"
#include "events/seasons/SeasonRewardManager.h"
#include "rewards/SeasonPayRewardItem.h"
#include "state/SavedEntries.h"
#include "state/SeasonManager.h"
#include "state/ValidateManager.h"

#include <algorithm>

namespace Corvane
{
namespace
{

// Walks one player through the life of a season by taps, with the clocks moved by hand. SeasonPlay
// leaves a running game on the main screen; from there OpenSeason leads to SeasonForm, and
// ReachLevel1, which needs that form open, leads to the first level. Dates come from two clocks,
// the player's and the server's, which can disagree. KilledSeason tells its base class how to
// prepare a game, what to claim and how to describe the result, so that gifts can be checked for
// being paid once.
constexpr int Season = 30; // in the table SystemOpen

// ProcessQuest goes by type and not by slot, so the text in the quest is first turned into its
// enum value, and it must name one because the result is used as it is. Handing over the full
// totalNum fulfils the quest in one call.
void Finish(int slot)
{
    const SeasonQuestBO& quest = SeasonQuestManager::GetQuest(slot);
    SeasonQuestManager::ProcessQuest(*engine::EnumNames::FindAnyCase<SeasonQuestType>(quest.type), quest.totalNum);
}

class SeasonPlay : public testing::Test
{
protected:
    SeasonPlay() : game(Driver::Options{.open = {Season}})
    {
        engine::Store::Settings().Remove("seasonFirstOpenKey");
        game.Until("SeasonDescForm/Go", 30);
        game.SetServerClock("2027-01-04 08:00:00"); // it has begun with the right clock, and the server is silent again
        // The first test builds on this silence: its next season stays at "Loading..." until
        // SetServerClock is called again.
        ValidateManager::ForgetServerTime();
        game.Tap("SeasonDescForm/Go");
        game.Until("StartBtn", 5);
    }

    static CurrencyManager& Store() { return CurrencyManager::Instance(); }

    void OpenSeason()
    {
        game.Tap("season");
        game.Until("SeasonForm/closeButton", 5);
        game.Wait(1);
    }

    // The first of the quests that wants to be counted at once and needs no second track.
    static int PlainQuest()
    {
        // The loop has no upper bound and counts on the draw holding an unlocked quest of another
        // type. battleOnDays is passed over because it counts once a day, so Finish could not
        // complete it in one call.
        for (int slot = 0;; ++slot)
            if (const SeasonQuestBO& quest = SeasonQuestManager::GetQuest(slot);
                !quest.payLock && quest.type != "battleOnDays")
                return slot;
    }

    void ReachLevel1()
    {
        game.Tap("SeasonForm/Pages/Quests");
        const int slot = PlainQuest();
        Finish(slot);
        game.Tap("rewardToggle");
        game.Tap("SeasonForm/Pages/Quests"); // looks again
        game.Tap("Quest" + std::to_string(slot) + "/rewardButton");
        game.Until("SeasonUpActivate/closeButton", 5);
        game.Expect("seasonRewardLevel", "1");
    }

    Driver game;
};

TEST_F(SeasonPlay, FromTheFirstDayToTheNextSeason)
{
    // One battle need not bring a bottle, so up to 20 are fought and the first bottle ends the
    // loop. Without the bound, a drop that never comes would hang here instead of failing below.
    for (int battle = 0; battle < 20 && Store().GetDovelBottles() == 0; ++battle) {
        game.Tap("StartBtn");
        game.Fight(200);
        game.Tap("ConfirmButton");
        game.Until("StartBtn", 20);
        game.Wait(3);
        game.TapAt({540, 700}); // a hand may point at the upgrades; it goes when he taps beside it
        game.Wait(1);
    }
    EXPECT_GT(Store().GetDovelBottles(), 0) << "battles drop bottles";

    OpenSeason();
    ReachLevel1();
    game.Tap("SeasonUpActivate/closeButton");
    game.Until("rewardToggle", 5);
    game.Tap("rewardToggle");
    game.Wait(1);

    const int64_t diamonds = Store().GetDiamonds();
    game.Tap("Level0/freeButton");
    EXPECT_EQ(Store().GetDiamonds(), diamonds + 50);
    game.Tap("Level1/lockButton");
    game.Until("SeasonActivate/activateButton", 5);
    game.Tap("SeasonActivate/activateButton");
    game.Until("Level1/payButton", 5);
    game.Tap("Level1/payButton");
    EXPECT_GT(Store().GetDiamonds(), diamonds + 50);
    game.Tap("SeasonForm/closeButton");
    game.Until("season", 5);

    // Whatever the player left behind is his when it is over, once.
    game.SetLocalClock("2027-01-19 09:00:00");
    // A season lasts 15 days and the next begins 15 days later: from 4 January it runs to the
    // 19th, and the next one is due on 3 February. The list is read before the claim because
    // claiming empties it.
    const auto left = SeasonRewardManager::GetRemainRewardList();
    EXPECT_TRUE(left.contains("Coin") && left.contains("BlueBottle")) << "of levels 1 and 0";
    const double coins = Store().GetCoins();
    game.Tap("season");
    game.Until("getRewardButton", 5);
    game.Tap("getRewardButton");
    EXPECT_EQ(Store().GetCoins(), coins + left.at("Coin"));
    EXPECT_EQ(Store().GetBottles(), left.at("BlueBottle"));
    game.Until("StartBtn", 5);
    EXPECT_TRUE(SeasonRewardManager::GetRemainRewardList().empty());

    const auto drawn = [] {
        std::vector<int> ids;
        for (int i = 0; i < SeasonQuestManager::QuestCount; ++i)
            ids.push_back(SeasonQuestManager::GetQuest(i).id);
        return ids;
    };
    const std::vector<int> before = drawn();
    // The next one waits until our server has confirmed that it is February.
    game.SetLocalClock("2027-02-03 09:00:00");
    // The local date alone must change nothing, even after a minute: no new quests are drawn.
    game.Wait(61);
    game.Expect("season/seasonNextTime", "Loading...");
    EXPECT_EQ(drawn(), before);
    engine::Reachability::Set(false);
    game.Tap("season");
    game.Expect("season/seasonNextTime", "No network");
    game.Until("NetworkNoticeForm/closeButton", 3);
    game.Tap("NetworkNoticeForm/closeButton");
    game.Gone("NetworkNoticeForm", 3);
    engine::Reachability::Set(true);
    game.SetServerClock("2027-02-03 09:00:00");
    game.Expect("season/seasonDovelBottle", "0/25");
    EXPECT_NE(drawn(), before);
    OpenSeason();
    game.Expect("SeasonForm/Frame/Ribbon/Title", "Season 2");
    // The second track was activated last season and must not carry over.
    EXPECT_FALSE(SeasonManager::GetSeasonActivate());
    ReachLevel1();
    game.Tap("SeasonUpActivate/activateButton");
    EXPECT_TRUE(SeasonManager::GetSeasonActivate());
}

TEST_F(SeasonPlay, WaitsForWhoeverStillTakesWhatTheLastOneLeft)
{
    Store().AddDovelBottles(30);
    game.SetLocalClock("2027-01-19 09:00:00");
    const auto left = SeasonRewardManager::GetRemainRewardList();
    game.Tap("season");
    game.Until("getRewardButton", 5);
    // Both clocks now say that the next season is due while the gifts of the last one are still on
    // show. They must be paid as listed in left, which was read before the jump.
    game.SetLocalClock("2027-02-03 09:00:00");
    game.SetServerClock("2027-02-03 09:00:00");
    const int64_t diamonds = Store().GetDiamonds();
    const double coins = Store().GetCoins();
    game.Tap("getRewardButton");
    EXPECT_EQ(Store().GetDiamonds(), diamonds + left.at("Diamond"));
    EXPECT_EQ(Store().GetCoins(), coins + left.at("Coin"));
    game.Until("season", 5);
    game.Expect("season/seasonDovelBottle", "0/25");

    // Gifts of a season that is long over lead nowhere, and the entry does not pretend.
    game.SetLocalClock("2027-03-20 09:00:00");
    // Thirty days after 3 February is 5 March, and 15 more lead to 20 March, so this is just after
    // the end of a third season.
    game.SetServerClock("2027-03-20 09:00:00");
    EXPECT_FALSE(engine::Touch::CanTap(*game.Find("season")));
    EXPECT_FALSE(RedPointManager::GetRedPointVisible(RedPointId::Season));
}

TEST_F(SeasonPlay, ExplainsItselfToWhoeverOpensItFirst)
{
    // The fixture has already gone through the description, so the key is removed again to make
    // the next tap a first one.
    engine::Store::Settings().Remove("seasonFirstOpenKey");
    game.Tap("season");
    game.Until("SeasonDescForm/Go", 5);
    game.Tap("SeasonDescForm/Go");
    game.Until("SeasonForm/closeButton", 5);
    game.Tap("SeasonForm/closeButton");
    game.Until("season", 5);
    OpenSeason();
}

TEST_F(SeasonPlay, LeadsToTheFirstGiftThatWaits)
{
    // Bottles raise the track, but level 0 has not been taken yet, so the list must still show its
    // button within reach.
    Store().AddDovelBottles(1000);
    OpenSeason();
    game.Wait(1);
    EXPECT_TRUE(game.TapIfPossible("Level0/freeButton"));
}

TEST_F(SeasonPlay, ShowsTheGiftsOfItsTable)
{
    OpenSeason();
    const auto expectGift = [](const engine::SceneObject& row, const char* side, const std::string& type, int amount) {
        const engine::SceneObject& gift = *row.Find(side);
        EXPECT_EQ(gift.Get<SeasonPayRewardItem>()->RewardType(), type) << row.Name() << "/" << side;
        EXPECT_GT(amount, 0);
    };
    for (const DRSeasonReward& level : GameEntry::DataTable->GetDataTable<DRSeasonReward>()->Rows()) {
        const engine::SceneObject& row =
            *game.Find("rewardScrollView/Content")->Find("Level" + std::to_string(level.Id));
        expectGift(row, "freeButton", level.FreeRewardType, level.FreeRewardNum);
        expectGift(row, "payButton", level.PayRewardType, level.PayRewardNum);
    }
}

class KilledSeason : public KilledGame
{
protected:
    KilledSeason() { options.open = {Season}; }

    // The second track is activated because TakeAll claims the pay gifts as well. The frame at the
    // end gives the state a chance to be saved.
    void Prepare(Driver& game) override
    {
        SeasonManager::SaveSeasonActivate();
        Store().AddDovelBottles(250);
        game.Frames(1);
    }

    // The quest comes before the loop because its bottles can raise GetLevel, which is the last
    // level claimed. Counting starts at 0, whose gifts need no bottles.
    void TakeAll(Driver& game) override
    {
        SeasonQuestManager::GenerateQuestGroups();
        Finish(20);
        SeasonQuestManager::GetDovelBottleReward(20);
        for (int level = 0; level <= SeasonRewardManager::GetLevel(); ++level) {
            SeasonRewardManager::GetFreeReward(level, *game.Find("StartBtn"));
            SeasonRewardManager::GetPayReward(level, *game.Find("StartBtn"));
        }
    }

    // Compared word for word with EverythingOfSeason, so a change of the format belongs in both
    // places.
    std::string Belongings() override
    {
        return fmt::format("{} diamonds, {} coins, {} and {} bottles, {} keys", Store().GetDiamonds(),
                           Store().GetCoins(), Store().GetBottles(), Store().GetRedBottles(),
                           Store().GetZombieRushKeys());
    }
};

// Totals and not gains: whatever the player owned before the claims is included.
constexpr const char* EverythingOfSeason = "1350 diamonds, 1010 coins, 48 and 5 bottles, 4 keys";

TEST_F(KilledSeason, GivesEverythingOnce)
{
    ExpectEverythingOnce(EverythingOfSeason, 11);
}

TEST_F(KilledSeason, GivesEverythingOnceWheneverItWasKilled)
{
    ExpectEverythingOnceWheneverKilled(EverythingOfSeason);
}

} // namespace
} // namespace Corvane
