// The red badges: who tells whom, and what makes them due.

#include "badges/RedPointManager.h"
#include "battle/GameManager.h"
#include "core/screens/MapTabs.h"
#include "driver/MainScreen.h"
#include "engine/base/EnumNames.h"

namespace Corvane
{
namespace
{

class Badges : public MainScreen
{
protected:
    using enum RedPointId;

    // Begins without coins and diamonds, by adding the negative of what is there, so that each
    // test itself brings about what makes a badge due. The refresh then works the badges out from
    // this state.
    Badges()
    {
        Store().RestoreBattleIn(3); // the camp can evolve
        Store().AddDiamonds(-Store().GetDiamonds(), false);
        Store().AddCoins(-Store().GetCoins(), false);
        RedPointManager::Refresh();
    }

    // Which badges were told, one after the other.
    std::string Told(RedPointId id, bool visible)
    {
        std::string told;
        // The subscription has to stay in a variable to last through the call below. It is
        // declared after the string it writes to, and so ends before it.
        const auto listening = RedPointManager::OnRedPointChanged.Subscribe([&told](RedPointId changed, bool) {
            told += std::string(engine::EnumNames::Of(changed)) + " ";
        });
        RedPointManager::SetRedPointVisible(id, visible);
        return told;
    }
    static bool IsVisible(RedPointId id) { return RedPointManager::GetRedPointVisible(id); }
};

TEST_F(Badges, ParentsHearOfTheirChildren)
{
    // The child is told first and then its parent, although the parent's own visible state does
    // not change by it.
    EXPECT_EQ(Told(Evolution_Upgrades, true), "Evolution_Upgrades Evolution ");
    EXPECT_FALSE(IsVisible(Evolution)) << "its own state is another matter";
    EXPECT_EQ(Told(Quest_Daily, true), "Quest_Daily Quest ");

    // A weapon fits either arm.
    EXPECT_EQ(Told(Cards_Hero_ArmLeft, true), "Cards_Hero_ArmLeft Cards_Hero_ArmRight Cards_Hero Cards ");
    // The two arms share one state: setting the left one has lit the right one too.
    EXPECT_TRUE(IsVisible(Cards_Hero_ArmRight));
    EXPECT_TRUE(IsVisible(Cards_Hero));
    EXPECT_EQ(Told(Cards_Hero, false), "") << "it only follows its children";
    EXPECT_TRUE(IsVisible(Cards_Hero));
    // Clearing one arm clears both. No child of Cards_Hero is lit then, and the parent goes dark,
    // which it refused to do when asked directly.
    RedPointManager::SetRedPointVisible(Cards_Hero_ArmRight, false);
    EXPECT_FALSE(IsVisible(Cards_Hero));
}

TEST_F(Badges, ShineWhenTheCampCanGrow)
{
    Store().RestoreEnemyBuild(3);
    Store().RestorePlayerBuild(3);
    // The restored builds are followed by a refresh by hand, whereas the coins added below light
    // the badges without one.
    RedPointManager::Refresh(Evolution);
    EXPECT_FALSE(IsVisible(Evolution_Evolution)) << "without coins and without a win";
    EXPECT_FALSE(IsVisible(Evolution_Upgrades));

    Store().AddCoins(1e6, false);
    EXPECT_TRUE(IsVisible(Evolution_Evolution));
    EXPECT_TRUE(IsVisible(Evolution_Upgrades));

    // Once looked at, the badge stays dark until something happens that concerns it. Diamonds
    // light the cards badge, but must not bring this one back, though the coins for it are still
    // there.
    RedPointManager::SetRedPointVisible(Evolution_Evolution, false); // the player has looked
    EXPECT_FALSE(IsVisible(Evolution_Evolution));
    Store().AddDiamonds(1000, false);
    EXPECT_FALSE(IsVisible(Evolution_Evolution)) << "diamonds are no news for it";
    EXPECT_TRUE(IsVisible(Cards_Cards));
}

TEST_F(Badges, ShineAsSoonAsTheirTabIsOpen)
{
    // The diamonds are there before the tab is, so the cards badge is due but has to wait for its
    // tab.
    Store().AddDiamonds(1000, false);
    // Clears each badge it finds, so a call returns only what has been lit since the one before.
    // The names come in the order of the list in the loop.
    const auto newAt = [](int home) {
        Store().RestorePlayerBuild(home);
        MapTabs::OnFeaturesChanged.Raise();
        std::string names;
        for (const RedPointId id : {Cards_Cards, Shop, Dungeons})
            if (IsVisible(id)) {
                names += std::string(engine::EnumNames::Of(id)) + " ";
                RedPointManager::SetRedPointVisible(id, false); // he looks
            }
        return names;
    };
    EXPECT_EQ(newAt(2), "");
    EXPECT_EQ(newAt(3), "Cards_Cards Shop ");
    EXPECT_EQ(newAt(4), "Dungeons ");
    // The tabs of the earlier steps are still open, and raising the event again must not light
    // their badges anew.
    EXPECT_EQ(newAt(5), "") << "what he has seen is no news";
}

TEST_F(Badges, LightAgainWithTheNextBattleOrDay)
{
    Store().RestorePlayerChapter(2);
    Store().RestorePlayerBuild(6);
    Store().AddBattleIn(30);
    game.SetServerClock("2027-01-04 08:00:00");
    // Also clears what it finds, so each call shows only what was lit again since the last.
    const auto lit = [] {
        std::string names;
        for (const RedPointId id : {DailySign, WheelSpin, Season_Reward, Fund})
            if (IsVisible(id)) {
                names += std::string(engine::EnumNames::Of(id)) + " ";
                RedPointManager::SetRedPointVisible(id, false); // he looks, and leaves it there
            }
        return names;
    };
    const std::string all = "DailySign WheelSpin Season_Reward Fund ";
    GameManager::OnLoadingEnd.Raise();
    EXPECT_EQ(lit(), all);
    // Passes a full minute, to show that time alone lights nothing while the day is the same.
    game.Wait(61);
    EXPECT_EQ(lit(), "") << "a minute later";
    // The end of a loading brings back two of the four; the other two wait for the next day.
    GameManager::OnLoadingEnd.Raise();
    EXPECT_EQ(lit(), "Season_Reward Fund ") << "after a battle";
    // One second past midnight is enough, and no event is raised by hand here.
    game.SleepUntil("2027-01-05 00:00:01");
    EXPECT_EQ(lit(), all) << "in the morning";
}

TEST_F(Badges, ParentsFollowWhatWasSeenButNotTheCardTab)
{
    Store().RestorePlayerBuild(3); // opens the cards
    Store().AddDiamonds(1000, false);
    // Being seen and being due are kept apart: hiding these badges leaves IsDue true for both
    // parents.
    for (const RedPointId seen : {Cards_Cards, Cards, Season_Reward, Season})
        RedPointManager::SetRedPointVisible(seen, false);
    EXPECT_TRUE(RedPointManager::IsDue(Cards));
    EXPECT_TRUE(RedPointManager::IsDue(Season));

    // Refreshing one child makes its parent work out its state anew. Season stays dark because its
    // reward was seen. Cards lights up again although Cards_Cards was seen too, since for that
    // child it counts what is due.
    RedPointManager::Refresh(Cards_Skills);
    RedPointManager::Refresh(Season_Quest);
    EXPECT_TRUE(IsVisible(Cards)) << "cards can still be drawn";
    EXPECT_FALSE(IsVisible(Season));
}

} // namespace
} // namespace Corvane
