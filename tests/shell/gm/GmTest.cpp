/*
 * Presses the buttons of the form with the test commands and checks what they do to the stored
 * game. One test counts the taps that open the form under two builds; the others share a fixture
 * that opens it directly, fills its fields and clicks. Results are mostly read from the store and
 * the managers rather than from the screen. Commands that begin the game anew close the form, so a
 * test has to open it again before the next one.
 */
#include "battle/GameManager.h"
#include "cards/CardShop.h"
#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "daily/mail/MailManager.h"
#include "daily/quests/QuestManager.h"
#include "daily/tasks/DailyTaskManager.h"
#include "driver/Given.h"
#include "driver/MainScreen.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "heroes/HeroShop.h"
#include "heroes/equipment/HeroEquipmentShop.h"
#include "shell/settings/OwnBuild.h"
#include "state/SystemOpenId.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

// Leaves the settings open, so that more taps on GmButton count on from here: the build below asks
// for three, two come from this call and the test adds the third.
void TapVersion(Driver& game, int times)
{
    game.Until("settingObj", 30);
    game.Tap("settingObj");
    game.Until("GmButton", 1);
    game.Wait(0.3);
    while (times-- > 0)
        game.Tap("GmButton");
    game.Wait(0.5);
}

TEST(GmOpener, CountsOnlyInATestBuild)
{
    const std::vector<int> topBar = {static_cast<int>(SystemOpenId::Coin)};
    {
        // This game has to be gone before OwnBuild changes what the next one reads, hence the
        // block.
        Driver game({.open = topBar});
        TapVersion(game, 20);
        EXPECT_FALSE(game.Find("GmForm"));
    }
    const OwnBuild build(R"({"GmPressCount": 3})");
    Driver game({.open = topBar});
    TapVersion(game, 2);
    EXPECT_FALSE(game.Find("GmForm"));
    game.Tap("GmButton");
    game.Until("GmForm/CloseButton", 1);
}

class Gm : public MainScreen
{
protected:
    void Open()
    {
        game.Until([] { return GameManager::Instance() != nullptr; }, 30, "there is no main scene");
        UIExtension::OpenUIForm(UIFormId::GmForm);
        game.Until("GmForm/CloseButton", 2);
    }
    // Whether or not it has been scrolled to.
    void Do(const std::string& button, const std::string& field = {}, const std::string& typed = {})
    {
        // With no field named the contents stay as they are, which lets a test fill two fields one
        // call at a time; a named field with empty text is cleared. The click goes to the
        // component and not through a touch.
        if (!field.empty())
            game.Find(field)->Get<engine::InputField>()->SetContent(typed);
        game.Find(button)->Get<engine::Button>()->Click();
        game.Frames(2);
    }
    static bool IsFighting() { return GameManager::Instance()->CurBattleType == BattleType::BattleStart; }
    void StartBattle()
    {
        game.Tap("StartBtn");
        game.Until([] { return IsFighting(); }, 5, "there is no battle");
    }
};

TEST_F(Gm, MovesBothSidesAsFarAsTheTablesReach)
{
    Open();
    Do("ForwardPlayerLevel");
    EXPECT_TRUE(game.Find("GmForm")); // there is nothing before the first house
    // Six levels make a chapter: from level 1 the next one begins at 7, and the house before that
    // is 6.
    Do("NextChapterLevel");
    EXPECT_EQ(Store().GetLevel(), 7);
    EXPECT_FALSE(game.Find("GmForm")); // the game begins anew
    Open();
    Do("ForwardPlayerLevel");
    EXPECT_EQ(Store().GetLevel(), 6);
    Open();
    Do("SetPlayerChapter", "m_PlayerChapterText", std::to_string(Given::LastChapter()));
    Open();
    Do("NextChapterLevel");
    EXPECT_EQ(Store().GetPlayerChapter(), Given::LastChapter()); // nor is there anything behind the last timeline
    Open();
    Do("NextEnemyLevel");
    EXPECT_EQ(Store().GetEnemyBuild(), 2);
}

TEST_F(Gm, RefusesNumbersThatLeadNowhere)
{
    game.Allow("can not be used here");
    game.Allow("无效的经验值输入: 3000000000");
    game.Allow("Invalid story ID format: abc");
    Open();
    // 3000000000 is more than a signed 32-bit number holds, which is 2147483647; the entry is
    // dropped whole and not cut to that limit.
    Do("AddBattleExp", "m_ExpText", "3000000000");
    EXPECT_EQ(Store().GetBattleExp(), 0);
    Do("SetPlayerChapter", "m_PlayerChapterText", "");
    Do("SetPlayerChapter", "m_PlayerChapterText", "11");
    Do("SetEnemyChapter", "m_EnemyChapterText", "2x");
    Do("OpenStoryButton", "m_OpenStoryText", "abc");
    // None of these presses may begin the game anew, which would have closed the form.
    EXPECT_TRUE(game.Find("GmForm"));
    EXPECT_EQ(Store().GetLevel(), 1);

    Do("AddBattleExp", "m_ExpText", "300");
    EXPECT_EQ(Store().GetBattleExp(), 300);
    Do("SetZRLev", "m_ZRLevText", "7");
    EXPECT_EQ(Store().GetRush(RushKind::Zombie).level, 7);
    EXPECT_EQ(Store().GetRushLevelCur(RushKind::Zombie), 7);
    Do("SetPlayerChapter", "m_PlayerChapterText", "2");
    EXPECT_EQ(Store().GetPlayerChapter(), 2);
}

TEST_F(Gm, FillsCollections)
{
    game.Allow("can not be used here");
    Open();
    // The id stays in its field after this press, so the next call has only the number to add.
    Do("addCardButton", "cardId", "402");
    EXPECT_TRUE(CardShop::GetBuyAllCards().empty()); // how many?
    Do("addCardButton", "cardNum", "3");
    EXPECT_EQ(CardShop::GetBuyAllCards().Find(402)->BuyCount, 3);

    Do("addSkillButton", "skillId", "5");
    Do("addSkillButton", "skillNum", "2");
    EXPECT_EQ(Store().GetSkillBuyCount(5), 2);
    Do("addHeroButton", "heroId", "6");
    Do("addHeroButton", "heroNum", "1");
    EXPECT_TRUE(HeroShop::GetBuyHeroById(6));
    Do("addEquipmentButton", "heroEquipmentId", "501");
    Do("addEquipmentButton", "heroEquipmentNum", "1");
    EXPECT_TRUE(HeroEquipmentShop::GetHeroEquipmentBO(501));
}

TEST_F(Gm, LetsADayPass)
{
    Store().AddBattleIn(14); // all that waits each day is open, and the mailbox
    GameManager::Instance()->SetCurLevelType(LevelType::MainLevel);
    Open();
    Do("AddDailyTaskNum");
    EXPECT_EQ(DailyTaskManager::GetDailyTask()->currentTargetNum, 3);
    Do("questDaily18p");
    EXPECT_TRUE(QuestManager::GetFirstClaimableQuestInfo()->IsFinished());
    Do("firstLoginMailButton");
    Do("firstLoginMailButton");
    Do("rankMailButton");
    Do("m_ActivityRankMailButton");
    EXPECT_EQ(MailManager::Instance().GetActiveMailCount(), 5);
}

TEST_F(Gm, DecidesABattle)
{
    Open();
    Do("winBattleButton");
    EXPECT_EQ(Store().GetBattleWin(), 1); // one that was never fought
    game.Gone("GmForm", 1);

    // With a battle running the same button leads to the result form, which has to be confirmed
    // before the main screen is back.
    StartBattle();
    Open();
    Do("winBattleButton");
    game.Until("LevelCompleteForm/ConfirmButton", 2);
    EXPECT_TRUE(game.Find("winObj"));
    game.Tap("LevelCompleteForm/ConfirmButton");
    game.Until("StartBtn", 10);

    // Compared as a difference, so that earlier defeats do not matter.
    const int lost = Store().GetBattleFail();
    StartBattle();
    Open();
    Do("failBattleButton"); // without a coin there is nothing to settle
    EXPECT_FALSE(game.Find("LevelCompleteForm"));
    game.Until("StartBtn", 10);
    EXPECT_EQ(Store().GetBattleFail(), lost + 1);
}

TEST_F(Gm, MakesANewPlayer)
{
    Open();
    Do("AddMoney");
    EXPECT_GE(Store().GetCoins(), 1e18);
    // Clearing the data brings the comic back and takes the coins from at least 1e18 down to the
    // 10 of a new player.
    Do("CleanData");
    game.Until("m_SkipButton", 30); // of the comic
    EXPECT_EQ(Store().GetCoins(), 10);
}

} // namespace
} // namespace Corvane
