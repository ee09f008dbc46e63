// The dungeons: what a battle there costs and brings, and how the player comes back from it.

#include "battle/GameManager.h"
#include "battle/bases/LevelPlan.h"
#include "core/screens/UGuiForm.h"
#include "core/screens/UIExtension.h"
#include "driver/Given.h"
#include "driver/KilledGame.h"
#include "engine/ui/Image.h"
#include "events/rush/RushMode.h"
#include "films/AdsManager.h"
#include "heroes/equipment/HeroEquipmentShop.h"
#include "state/BattleState.h"
#include "state/SystemOpenId.h"

namespace Corvane
{
namespace
{

// Plays the three dungeons from the tab to the battle and back, and checks keys, levels and
// rewards at each stop. Open shows a dungeon's form, Enter starts its battle and Win ends it and
// waits for the same form, so they are called in that order. What a battle finds is first held in
// separate battle counters and is credited once the player is back. KilledRush goes through all
// three dungeons under KilledGame and skips those whose key is spent.
constexpr int Skills = 20, Rome = 28, Boss = 45; // gates
constexpr int ZombieRune = 14;                   // wins passed levels of the graveyard at once

void UntilBattle(Driver& game)
{
    // The battle can have begun while the loading form still covers it, so both are waited for
    // before a test taps or reads anything.
    game.Until([] { return GameManager::Instance()->CurBattleType == BattleType::BattleStart; }, 5, "no battle");
    game.Gone("LoadingForm", 5);
}

// The player is led back to the screen of the mode.
void Win(Driver& game, const std::string& form)
{
    // Reaching the needed number of defeats at once wins the battle without playing it. A battle
    // must be running, or the form with the result does not come.
    BattleState::AddDefeatCur(BattleState::defeatNeed);
    game.Until("LevelCompleteForm/ConfirmButton", 10);
    game.Tap("LevelCompleteForm/ConfirmButton");
    game.Until([&] { return game.Find(form); }, 15, "the player does not come back");
}

// Each test starts on the dungeons tab with five keys of each kind, at the first level unless it
// sets another.
struct Rush : testing::Test
{
    Rush()
    {
        const Given given(game);
        given.Rune(ZombieRune, 1);
        given.Camp(1, 2);                 // the tab is there from the second home on
        Store().RestoreZombieRushKeys(5); // more than a new day tops up
        Store().RestoreRomeRushKeys(5);
        Store().RestoreBossRushKeys(5);
        game.Until("_dungeonsButton", 30);
        game.Tap("_dungeonsButton");
        game.Wait(1.5);
    }

    void Open(const std::string& entry, const std::string& form)
    {
        // The tab and the form both have a button of this name, so the path in front decides which
        // one is meant.
        game.Tap(entry + "/m_EnterButton");
        game.Until(form + "/m_EnterButton", 3);
    }

    void Enter(const std::string& form)
    {
        game.Wait(0.6); // the button takes its time between two presses
        game.Tap(form + "/m_EnterButton");
        UntilBattle(game);
    }

    static CurrencyManager& Store() { return CurrencyManager::Instance(); }

    Driver game{{.open = {Skills, Rome, Boss}}};
};

TEST_F(Rush, OnlyAWinCostsTheKeyAndBringsTheReward)
{
    const auto diamonds = Store().GetDiamonds();
    Open("ZombieRush/Offer", "ZombieRushForm");
    Enter("ZombieRushForm");
    game.Expect("m_NumText", "0/17");
    // A lost battle leads back to the form with all 5 keys and level 1. The key is taken for the
    // win and not at the entrance, which is why the second battle ends with 4.
    GameManager::Instance()->LevelFail(0, false);
    game.Until("ZombieRushForm/m_EnterButton", 15);
    EXPECT_FALSE(game.Find("ZombieRushNumForm"));
    EXPECT_EQ(Store().GetZombieRushKeys(), 5);
    EXPECT_EQ(Store().GetRush(RushKind::Zombie).level, 1);

    Enter("ZombieRushForm");
    // These are put in the battle's own counter. After the win they must be in the player's
    // trophies, and the counter must be empty, or they would be credited again.
    Store().AddBattleTrophy(2);
    Win(game, "ZombieRushForm");
    EXPECT_EQ(Store().GetZombieRushKeys(), 4);
    EXPECT_EQ(Store().GetRush(RushKind::Zombie).level, 2);
    EXPECT_EQ(Store().GetDiamonds(), diamonds + 30);
    EXPECT_EQ(Store().GetTrophy(), 2);
    EXPECT_EQ(Store().GetBattleDiamonds() + Store().GetBattleTrophy(), 0);
    EXPECT_EQ(Store().CurEnterPos, EnterPos::None);
}

TEST_F(Rush, TheTabShowsThePrizeOfTheChosenLevel)
{
    // Level 2 is open but level 1 is still chosen, so the tab shows 30. One step to the right in
    // the form chooses level 2, and the tab follows with 32.
    Store().RestoreRushLevel(RushKind::Zombie, 2);
    game.Expect("ZombieRush/Offer/Prizes", "×30");
    Open("ZombieRush/Offer", "ZombieRushForm");
    game.Tap("ZombieRushForm/m_RightBtn");
    game.Tap("ZombieRushForm/CloseButton");
    game.Gone("ZombieRushForm", 2);
    game.Expect("ZombieRush/Offer/Prizes", "×32");
}

TEST_F(Rush, TheLastLevelCanBeWonAgain)
{
    Store().RestoreRushLevel(RushKind::Rome, 203); // one of a longer ladder
    Store().RestoreRushLevelCur(RushKind::Rome, 203);
    Open("m_RomeRushObj", "RomeRushForm");
    game.Expect("RomeRushForm/Sign/m_LevelText", "21-2");
    // From five keys, two wins leave 4 and then 3. The level shown stays 21-2, as there is none to
    // move on to.
    for (int keys = 4; keys >= 3; --keys) {
        Enter("RomeRushForm");
        // At the end of the ladder there must still be a plan with enemies, or there would be
        // nobody to defeat.
        EXPECT_GT(LevelPlan::Read(LevelType::RomeLevel).EnemyCount(), 0);
        Win(game, "RomeRushForm");
        EXPECT_EQ(Store().GetRomeRushKeys(), keys);
        game.Expect("RomeRushForm/Sign/m_LevelText", "21-2");
    }
    EXPECT_EQ(Store().GetRedBottles(), 2);

    // What is passed can be looked at, but not won again.
    game.Tap("RomeRushForm/m_LeftBtn");
    game.Expect("RomeRushForm/Sign/m_LevelText", "21-1");
    EXPECT_TRUE(game.Find("m_CompleteObj"));
    EXPECT_FALSE(game.Find("RomeRushForm/m_EnterButton"));
    // The level chosen with the arrow is kept after the form closes.
    game.Tap("RomeRushForm/CloseButton");
    game.Wait(1);
    EXPECT_EQ(Store().GetRushLevelCur(RushKind::Rome), 202);
}

TEST_F(Rush, ABossLeavesEquipment)
{
    Store().AddBattleRedBottles(3); // of a legion, and then the game was killed
    // Opening the form is enough to credit what an earlier battle left behind: 3 bottles move over
    // and the counter drops to 0.
    Open("m_BossRushObj", "BossRushForm");
    EXPECT_EQ(Store().GetRedBottles(), 3);
    EXPECT_EQ(Store().GetBattleRedBottles(), 0);
    Enter("BossRushForm");
    Win(game, "BossRushForm");
    game.Until("HeroEquipmentAwardForm/closeButton", 5);
    EXPECT_EQ(HeroEquipmentShop::GetBuyAllEquipments().size(), 1u);
    // The box is used up by the award, so the same one cannot bring a second piece.
    EXPECT_EQ(Store().GetBattleEqBox(), 0);
}

TEST_F(Rush, ACardBringsTheMissingKeyAndLeadsIn)
{
    Store().RestoreRushVideo(RushKind::Zombie, 1);
    // Taking away the current number leaves 0 keys, however many there were. Only then does the
    // button offer the film.
    Store().AddZombieRushKeys(-Store().GetZombieRushKeys());
    Store().AddAdsCard(1);
    // The offer depends on a loaded film, even though the card is then spent in its place.
    game.Until([] { return AdsManager::Instance().AdLoadedStatus(); }, 10, "there is no film");
    Open("ZombieRush/Offer", "ZombieRushForm");
    const auto* start = game.Find("ZombieRushForm/m_EnterButton")->Get<engine::Image>();
    EXPECT_EQ(start->GetSprite()->name, "ui/button-purple") << "as all that costs a film";
    game.Tap("ZombieRushForm/m_EnterButton");
    game.Until("ConfirmCancel/ConfirmButton", 3);
    game.Tap("ConfirmCancel/ConfirmButton");
    UntilBattle(game);
    // The card brings one key, and it is still there during the battle because only a win takes
    // it. The day's one offer and the card are both used up.
    EXPECT_EQ(Store().GetZombieRushKeys(), 1);
    EXPECT_EQ(Store().GetRush(RushKind::Zombie).video, 0);
    EXPECT_EQ(Store().GetAdsCard(), 0);
}

TEST_F(Rush, APassedLevelCanBeWonAtOnce)
{
    Store().RestoreRushLevel(RushKind::Zombie, 10);
    // The chosen level 7 lies below the highest, 10, so with the rune it is won on the tap,
    // without a battle. It pays 42, in step with 30 for level 1 and 32 for level 2: 30 + 6 x 2.
    Store().RestoreRushLevelCur(RushKind::Zombie, 7);
    const auto diamonds = Store().GetDiamonds();
    Open("ZombieRush/Offer", "ZombieRushForm");
    game.Wait(0.5);
    EXPECT_TRUE(game.Find("m_AutoText"));
    game.Tap("ZombieRushForm/m_EnterButton");
    EXPECT_EQ(Store().GetZombieRushKeys(), 4);
    EXPECT_EQ(Store().GetDiamonds(), diamonds + 42);
    EXPECT_EQ(Store().GetRushLevelCur(RushKind::Zombie), 7);
    EXPECT_TRUE(game.Find("ZombieRushForm"));
}

// The battle tab lets them fly home, and a dungeon's screen credits them as well.
TEST_F(Rush, WhatABattleFoundIsCreditedOnce)
{
    game.Tap("_missionButton");
    game.Wait(1.5);
    game.Tap("StartBtn");
    UntilBattle(game);
    Store().AddBattleTrophy(3);
    Store().AddBattleDovelBottles(4);
    GameManager::Instance()->LevelFail(0, false);
    game.Until([] { return GameManager::Instance()->IsFlyWait; }, 15, "nothing flies");
    // The form opens while the rewards are still in flight, so both ways of crediting meet. The
    // wait lets the flight end, and a second credit would then show as 6 trophies or 8 bottles.
    UIExtension::OpenUIForm(UIFormId::ZombieRushForm);
    game.Wait(4);
    EXPECT_EQ(Store().GetTrophy(), 3);
    EXPECT_EQ(Store().GetDovelBottles(), 4);
    EXPECT_EQ(Store().GetBattleTrophy() + Store().GetBattleDovelBottles(), 0);
}

// One battle of each kind is won, which costs its key and brings its reward.
class KilledRush : public KilledGame
{
protected:
    KilledRush() { options.open = {Skills, Rome, Boss, static_cast<int>(SystemOpenId::Activity)}; }

    void Prepare(Driver& game) override
    {
        game.Wait(16); // the keys of the day come
        // The keys are set after the day's have come, or those would be added on top. One key each
        // allows exactly one win in each dungeon.
        Store().RestoreZombieRushKeys(1);
        Store().RestoreRomeRushKeys(1);
        Store().RestoreBossRushKeys(1);
        // Stands for a find that was not yet credited. The first form that opens brings it in.
        Store().AddBattleTrophy(3);
        game.Frames(1);
    }

    void TakeAll(Driver& game) override
    {
        game.Tap("_dungeonsButton");
        game.Wait(1.5);
        // The form is opened even when the key is gone, so that anything left in the battle
        // counters is still credited. The battle itself is fought only with a key, which keeps a
        // repeated run from winning twice.
        for (const RushMode* mode : {&RushMode::Zombie, &RushMode::Rome, &RushMode::Boss}) {
            const std::string form = std::string(mode->name) + "Form";
            UIExtension::OpenUIForm(mode->form);
            game.Until([&] { return game.Find(form); }, 3, form + " does not open");
            if (mode->Keys() > 0) {
                game.Tap(form + "/m_EnterButton");
                UntilBattle(game);
                Win(game, form);
            }
            UIExtension::GetUIForm(mode->form)->Close();
            game.Gone(form, 2);
        }
    }

    std::string Belongings() override
    {
        int equipment = 0;
        // The pieces are added up by their count, because the same piece given twice would still
        // be a single entry.
        for (const auto& [id, item] : HeroEquipmentShop::GetBuyAllEquipments())
            equipment += item.buyCount;
        return fmt::format("{} diamonds, {} bottles, {} trophies, equipment {}, keys {} {} {}, levels {} {} {}",
                           Store().GetDiamonds(), Store().GetRedBottles(), Store().GetTrophy(), equipment,
                           Store().GetZombieRushKeys(), Store().GetRomeRushKeys(), Store().GetBossRushKeys(),
                           RushMode::Zombie.Highest(), RushMode::Rome.Highest(), RushMode::Boss.Highest());
    }
};

// The first graveyard level adds 30 to the 1000 diamonds at the start, Rome brings the bottle and
// the boss the equipment. The 3 trophies are those from Prepare. Each key is spent, and each
// dungeon has moved from level 1 to 2.
constexpr const char* Everything = "1030 diamonds, 1 bottles, 3 trophies, equipment 1, keys 0 0 0, levels 2 2 2";

TEST_F(KilledRush, PaysEachBattleOnce)
{
    ExpectEverythingOnce(Everything, 3);
}

TEST_F(KilledRush, PaysEachBattleOnceWheneverItWasKilled)
{
    ExpectEverythingOnceWheneverKilled(Everything);
}

} // namespace
} // namespace Corvane
