// Battles beside the campaign bring soldiers of their own, so collections alone decide for whom they are. Nobody may
// find the first ones too hard, and the last ones are there to be won.

#include "cards/CardBuyManager.h"
#include "cards/CardUpgradeManager.h"
#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "datatables/EventTables.h"
#include "datatables/ProgressionTables.h"
#include "driver/MainScreen.h"
#include "events/rush/RushMode.h"

namespace Corvane
{
namespace
{

class BesideCampaign : public MainScreen
{
protected:
    void WinDungeon(const RushMode& mode, int level)
    {
        SCOPED_TRACE(std::string(mode.name) + " " + std::to_string(level));
        RushLadder& ladder = Store().GetRush(mode.kind);
        ladder.keys = 1;
        ladder.level = ladder.levelCur = level;
        UIExtension::OpenUIForm(mode.form);
        EXPECT_TRUE(Fights(std::string(mode.name) + "Form/m_EnterButton"));
    }

    // As somebody who sends his soldiers in turn. True when he wins.
    bool Fights(const std::string& button)
    {
        game.Until(button, 5);
        game.Wait(0.6); // the button takes its time
        game.Tap(button);
        game.Until("spawnButton", 10);
        game.Fight(400);
        const bool hasWon = game.Find("winObj");
        game.TapIfPossible("LevelCompleteForm/ConfirmButton");
        game.Until("StartBtn", 20);
        return hasWon;
    }
};

TEST_F(BesideCampaign, BeginsWithBattlesForWhoOwnsNothing)
{
    for (int level = 1; level <= 3; ++level)
        WinDungeon(RushMode::Zombie, level);
    UIExtension::OpenUIForm(UIFormId::ChristmasForm);
    EXPECT_TRUE(Fights("startBattleButton"));
}

TEST_F(BesideCampaign, CanBeWonToItsEnd)
{
    for (const DRCardHero& card : GameEntry::DataTable->GetDataTable<DRCardHero>()->Rows()) {
        constexpr int copies = 40; // after three months
        CardBuyManager::GetFreeCardById(card.Id, copies);
        while (CardUpgradeManager::UpgradeCardById(card.Id)) {
        }
    }
    const int last = GameEntry::DataTable->GetDataTable<DRRomeRush>()->Count();
    for (const RushMode* mode : {&RushMode::Zombie, &RushMode::Rome, &RushMode::Boss})
        WinDungeon(*mode, last);
    UIExtension::OpenUIForm(UIFormId::ChristmasForm);
    game.Until("leftDifficultyButton", 5);
    game.Tap("leftDifficultyButton"); // from the easy one round to the hard one
    EXPECT_TRUE(Fights("startBattleButton"));
}

} // namespace
} // namespace Corvane
