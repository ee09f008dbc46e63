// What is suggested after battles.

#include "core/screens/MapTabs.h"
#include "driver/MainScreen.h"
#include "guides/DailyGuideManager.h"
#include "heroes/HeroManager.h"

#include <set>

namespace Corvane
{
namespace
{

class Guide : public MainScreen
{
protected:
    // Gives the player plenty of everything, so that a suggestion is not held back for want of
    // means and only the count of battles decides.
    Guide()
    {
        Store().RestorePlayerChapter(2);
        Store().RestorePlayerBuild(6);
        Store().RestoreBottles(1000);
        Store().AddYellowBottles(1000, true);
        HeroManager::BuyHero4GM(1, 1);                    // else he would have to choose one first
        MapTabs::OnFeaturesChanged.Raise();               // the tabs open
    }

    // Comes back from a battle; answers whether something is suggested.
    bool Fight()
    {
        // Raising the event counts a battle without playing one; the next call is what follows on
        // the return.
        CurrencyManager::OnBattleEntered.Raise();
        DailyGuideManager::OpenDailyGuideForm();
        game.Wait(0.5);
        return game.Find("DailyGuideForm");
    }
    void Answer(const char* button)
    {
        game.Tap(button);
        game.Gone("DailyGuideForm", 2);
    }
};

TEST_F(Guide, SuggestsSomethingAfterSomeBattles)
{
    std::vector<int> counts;
    for (int battle = 0; battle < 12; ++battle)
        if (Fight()) {
            // The stored count runs one ahead: 4, 7 and 13 stand for the suggestions after battles
            // 3, 6 and 12.
            counts.push_back(DailyGuideManager::Today.Get().battleCount - 1);
            Answer("m_CancelButton");
            // A refusal must leave no page waiting to be shown.
            EXPECT_EQ(DailyGuideManager::GetDailyGuideShowInCard(), DailyGuideEnum::None);
        }
    EXPECT_EQ(counts, (std::vector{3, 6, 12}));
    const std::vector<std::string> shown = DailyGuideManager::Today.Get().guideName;
    EXPECT_EQ(std::set(shown.begin(), shown.end()).size(), 3u) << "each once a day";
}

TEST_F(Guide, KnowsThatFilmsOpenDungeonsToo)
{
    const std::pair<RushKind, DailyGuideEnum> dungeons[] = {{RushKind::Zombie, DailyGuideEnum::ZombieRush},
                                                            {RushKind::Boss, DailyGuideEnum::Bosses},
                                                            {RushKind::Rome, DailyGuideEnum::Legends}};
    for (const auto& [kind, suggestion] : dungeons)
        for (const auto& [keys, films] : {std::pair(0, 0), {1, 0}, {0, 1}}) {
            Store().RestoreRushKeys(kind, keys);
            Store().RestoreRushVideo(kind, films);
            // One key or one film is enough. Of the three pairs only the one with neither makes
            // the dungeon unfit to suggest.
            EXPECT_EQ(DailyGuideManager::CheckDailyGuideCondition(suggestion), keys + films > 0) << keys << films;
        }
}

TEST_F(Guide, LeadsToThePage)
{
    Fight();
    // Changed as a copy and stored back whole, so the battle already counted stays. With seven
    // names marked as shown, only the skills are left to suggest.
    DailyGuideDO shown = DailyGuideManager::Today; // all but one
    shown.guideName = {"ZombieRush", "Bosses", "Legends", "Cards", "Equipment", "Hero", "Leaderboard"};
    DailyGuideManager::Today = shown;
    Fight();
    // This is the third battle, the first after which something is suggested.
    ASSERT_TRUE(Fight());
    Answer("m_ConfirmButton");
    // Confirming notes the page to lead to. The note has to be gone once the page is open, or it
    // would lead there again.
    EXPECT_EQ(DailyGuideManager::GetDailyGuideShowInCard(), DailyGuideEnum::Skills);
    game.Until([this] { return game.Find("SkillsPage"); }, 3, "no skills");
    EXPECT_EQ(DailyGuideManager::GetDailyGuideShowInCard(), DailyGuideEnum::None);
}

} // namespace
} // namespace Corvane
