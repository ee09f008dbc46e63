// Seasons by the clock, their quests and their reward track.

#include "driver/MainScreen.h"
#include "engine/base/EnumNames.h"
#include "events/seasons/SeasonQuestManager.h"
#include "events/seasons/SeasonRewardManager.h"
#include "state/SeasonManager.h"

#include <algorithm>
#include <set>

namespace Corvane
{
namespace
{

// Asks the season's managers directly, without screens, what holds on a given date. The fixture
// saves 1 March 2027, 10:30 as the start, and the dates in the tests are counted from there; At
// moves both clocks together, while SetLocalClock moves the player's alone. Quests have to be
// drawn first, by CheckNeedInitData or InitSeasonQuest, and GenerateQuestGroups then starts those
// whose day has come. Initialising a new season also empties the bottles of the last one.
class Seasons : public MainScreen
{
protected:
    Seasons()
    {
        game.SetLocalClock("2027-03-01 10:30:00");
        // Saves the clock's present time, so the clock has to be set first.
        Store().SaveSeasonStartTime();
    }

    void At(const char* now)
    {
        game.SetLocalClock(now);
        game.SetServerClock(now);
    }
};

TEST_F(Seasons, FollowTheClock)
{
    EXPECT_TRUE(SeasonManager::SeasonOpen());
    SeasonManager::CheckNeedInitData();
    At("2027-03-16 10:29:00");
    EXPECT_TRUE(SeasonManager::SeasonOpen());
    EXPECT_TRUE(SeasonManager::CalculateTimeDifference(SeasonManager::seasonTime)->starts_with("< 10"));
    // The end is exclusive: 1 March 10:30 plus 15 days is 16 March 10:30, and that very minute is
    // closed while the one before is open.
    At("2027-03-16 10:30:00");
    EXPECT_FALSE(SeasonManager::SeasonOpen());
    EXPECT_FALSE(SeasonManager::CalculateTimeDifference(SeasonManager::seasonTime));
    EXPECT_TRUE(SeasonManager::CalculateTimeNextSeason()->starts_with("15"));
    Store().AddDovelBottles(500);
    At("2027-03-31 10:30:00");
    EXPECT_TRUE(SeasonManager::SeasonOpen());
    // Fifteen days of season and 15 of pause make 30, so 31 March opens the second cycle; counting
    // starts at 1.
    EXPECT_EQ(SeasonManager::CaculateCycleNum(), 2);

    // Who sets his clock back finds no season that is over.
    SeasonManager::CheckNeedInitData();
    EXPECT_EQ(Store().GetDovelBottles(), 0);
    game.SetLocalClock("2027-03-02 10:30:00");
    // This day lay within the first season, but the second has been initialised since.
    EXPECT_FALSE(SeasonManager::SeasonOpen());
    game.SetLocalClock("2027-02-02 10:30:00");
    EXPECT_FALSE(SeasonManager::SeasonOpen());
    EXPECT_EQ(SeasonManager::CaculateCycleNum(), -1);
}

TEST_F(Seasons, HaveQuestsThatStayTheSame)
{
    SeasonManager::CheckNeedInitData();
    const auto ids = [] {
        std::vector<int> all;
        for (int slot = 0; slot < SeasonQuestManager::QuestCount; ++slot)
            all.push_back(SeasonQuestManager::GetQuest(slot).id);
        return all;
    };
    const std::vector<int> drawn = ids();
    EXPECT_EQ(std::set(drawn.begin(), drawn.end()).size(), drawn.size());
    int locked = 0;
    for (int slot = 0; slot < 20; ++slot)
        locked += SeasonQuestManager::GetQuest(slot).payLock;
    EXPECT_EQ(locked, 5);

    EXPECT_FALSE(SeasonQuestManager::GetQuest(8).processStart);
    At("2027-03-03 11:00:00");
    // The call applies the new date to the quests already drawn: two days in, slot 8 has started
    // and slot 12 has not. It must not draw again, as the comparison with drawn shows below.
    SeasonQuestManager::GenerateQuestGroups();
    EXPECT_TRUE(SeasonQuestManager::GetQuest(8).processStart);
    EXPECT_FALSE(SeasonQuestManager::GetQuest(12).processStart);
    At("2027-03-15 11:00:00");
    SeasonQuestManager::GenerateQuestGroups();
    EXPECT_TRUE(SeasonQuestManager::GetQuest(19).processStart);
    EXPECT_EQ(ids(), drawn);
    game.Frames(1);
    EXPECT_EQ(Store().GetSeasonQuestBO(19).id, drawn[19]) << "saved";
}

TEST_F(Seasons, AskNothingOfTheStoryInItsLastAge)
{
    const auto drawsOfStory = [] {
        int count = 0;
        // A single draw may hold no story quest by chance, so eight are added up.
        for (int season = 0; season < 8; ++season) {
            SeasonQuestManager::InitSeasonQuest();
            for (int slot = 0; slot < SeasonQuestManager::QuestCount; ++slot)
                count += IsOfStory(*engine::EnumNames::Find<SeasonQuestType>(SeasonQuestManager::GetQuest(slot).type));
        }
        return count;
    };
    EXPECT_GT(drawsOfStory(), 0);
    while (Store().HasNextChapter())
        Store().AddPlayerBuild(6);
    EXPECT_EQ(drawsOfStory(), 0);
}

TEST_F(Seasons, PayQuestsOnceAndRaiseTheTrack)
{
    SeasonManager::CheckNeedInitData();
    SeasonQuestManager::GenerateQuestGroups();
    const auto& quest = SeasonQuestManager::GetQuest(0);
    const auto type = *engine::EnumNames::FindAnyCase<SeasonQuestType>(quest.type);
    if (type != SeasonQuestType::battleOnDays)
        SeasonQuestManager::ProcessQuest(type, quest.totalNum + 5);
    else
        for (int day = 1; quest.processNum < quest.totalNum; ++day) {
            // The day is pasted in as one digit, so this works for up to nine days. Noon on 1
            // March is already after the start at 10:30.
            game.SetLocalClock("2027-03-0" + std::to_string(day) + " 12:00:00");
            SeasonQuestManager::ProcessQuest(type, 1);
            SeasonQuestManager::ProcessQuest(type, 1); // counts once a day
            EXPECT_EQ(quest.processNum, day);
        }
    EXPECT_EQ(quest.processNum, quest.totalNum);
    SeasonManager::SaveSeasonActivate(); // it may need the second track
    EXPECT_TRUE(SeasonQuestManager::GetDovelBottleReward(0));
    EXPECT_FALSE(SeasonQuestManager::GetDovelBottleReward(0));
    EXPECT_EQ(Store().GetDovelBottles(), quest.rewardNum);

    engine::SceneObject& button = *game.Find("StartBtn");
    EXPECT_TRUE(SeasonRewardManager::GetFreeReward(0, button)) << "the first ones need no bottle";
    EXPECT_FALSE(SeasonRewardManager::GetFreeReward(0, button));
    EXPECT_FALSE(SeasonRewardManager::GetFreeReward(30, button));
    // The free gift of level 0 is taken, but the second track is active and its gifts are still
    // waiting.
    EXPECT_FALSE(SeasonRewardManager::GetRemainRewardList().empty());
    SeasonRewardManager::GetRemainRewardAll(button);
    EXPECT_TRUE(SeasonRewardManager::GetRemainRewardList().empty());
}

} // namespace
} // namespace Corvane
