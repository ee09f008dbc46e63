// Somebody who fights, buys what he can, and evolves when he is stuck: half an hour of him, and his way to the end.

#include "battle/GameManager.h"
#include "battle/buffs/BattleBuffRuntimeManager.h"
#include "cards/CardShop.h"
#include "cards/CardUpgradeManager.h"
#include "core/GameEntry.h"
#include "datatables/ProgressionTables.h"
#include "driver/Driver.h"
#include "driver/Given.h"
#include "engine/base/Clock.h"
#include "engine/ui/Touch.h"
#include "heroes/HeroChoiceForm.h"
#include "skills/SkillShop.h"
#include "skills/SkillUpgradeManager.h"
#include "state/CurrencyManager.h"

#include <fmt/format.h>
#include <gtest/gtest.h>
#include <iostream>
#include <set>

namespace Corvane
{
namespace
{

// What a player makes use of besides soldiers, food and cards.
struct Habits
{
    bool heroesAndSkills = true;
    bool offers = false; // he takes each as soon as it opens; else he never opens the shop
    int age = 1;         // in which he begins, with so many copies of each card
    int copies = 0;
};

class SimplePlayer
{
public:
    explicit SimplePlayer(Habits habits = {}) : m_Habits(habits)
    {
        if (habits.age > 1)
            BeginLate();
        m_Game.Until("StartBtn", 30);
    }

    bool Fight()
    {
        Open("_missionButton");
        const int won = Store().GetBattleWin();
        diary += fmt::format("{:.0f} s: building {} against {}-{} ", engine::Clock::RealTime(),
                             Store().GetPlayerBuild(), Store().enemyChapter, Store().enemyBuildingCur);
        if (!HeroChoiceForm::IsDue() || !TakeFirstHero())
            m_Game.Tap("StartBtn");
        const double start = engine::Clock::RealTime();
        if (m_Habits.heroesAndSkills)
            SendHeroAndCast();
        m_Game.Fight(300);
        secondsOfBattle = engine::Clock::RealTime() - start - Settlement;
        m_Game.TapIfPossible("LevelCompleteForm/ConfirmButton");
        // A guide may lie above it by then.
        m_Game.Until([this] { return m_Game.Find("StartBtn") && !m_Game.Find("LoadingForm"); }, 10,
                     "the main screen is not back");
        m_Game.Wait(3); // the coins fly home
        DeclineOffers();
        const bool hasWon = Store().GetBattleWin() > won;
        diary += fmt::format("{}, {} coins\n", hasWon ? "won" : "lost", Store().GetCoins());
        FollowGuides();
        return hasWon;
    }

    void Spend()
    {
        for (const char* offer :
             {"_buy2Button", "_buy3Button", "FoodUpgrade/upgradeButton", "HealthUpgrade/upgradeButton"})
            while (Buy(offer)) {
            }
    }

    bool Buy(const char* offer)
    {
        Open("_upgradesButton");
        m_Game.TapIfPossible("_upgradeTog"); // whoever has lost is shown the other page first
        const double before = Store().GetCoins();
        m_Game.TapIfPossible(offer);
        if (Store().GetCoins() < before)
            return true;
        m_Game.Wait(0.5);
        if (m_Game.TapIfPossible("CoinTipsForm/closeButton")) // other ways to get coins
            m_Game.Gone("CoinTipsForm", 1);
        return false;
    }

    // The king pays for cards, and their copies for levels. Every other time the hero gets the diamonds.
    void Collect()
    {
        if (m_Habits.offers && Store().IsShopOpen())
            TakeOffers();
        TakeGifts();
        if (!Store().IsCardOpen())
            return;
        if (m_Habits.heroesAndSkills && Store().IsHeroOpen() && ++m_Collected % 2 == 0)
            DressHero();
        if (m_Habits.heroesAndSkills && Store().IsSkillOpen())
            TrainSkills();
        const int drawn = Store().GetCardTotalBuyCount();
        TakeKingsGifts();
        OpenPage("cardPanelToggle");
        while (m_Game.TapIfPossible("_buyTenButton") || m_Game.TapIfPossible("_buyOneButton"))
            TurnPrizes();
        for (const auto& [id, card] : CardShop::GetBuyAllCards())
            if (card.RemainBuyCount >= CardUpgradeManager::GetUpgradeCost(card.Level()))
                RaiseCard("scrollRectObject/Content/Card" + std::to_string(id));
        if (const int cards = Store().GetCardTotalBuyCount() - drawn)
            diary += fmt::format("{} cards, damage {}, health {}\n", cards, m_Game.TextOf("damageBoosts"),
                                 m_Game.TextOf("healthBoosts"));
    }

    bool Evolve()
    {
        Open("_upgradesButton");
        m_Game.TapIfPossible("_evolutionTog");
        m_Game.TapIfPossible("_upgradeButton");
        m_Game.TapIfPossible("_upgradeChapterButton");
        if (HasEvolved())
            return true;
        Open("_missionButton"); // that takes more coins
        return false;
    }

    static CurrencyManager& Store() { return CurrencyManager::Instance(); }

    std::string diary;
    double secondsOfBattle = 0; // the last one

private:
    static constexpr double Settlement = 4;

    void BeginLate()
    {
        const Given given(m_Game);
        given.Camp(m_Habits.age, 1);
        given.Stage(m_Habits.age, 1);
        given.Hero(1, 3, 0);
        for (const DRCardHero& card : GameEntry::DataTable->GetDataTable<DRCardHero>()->Rows())
            given.Card(card.Id, m_Habits.copies);
    }

    // He is offered on the way into a battle, and the choice starts it.
    bool TakeFirstHero()
    {
        m_Game.TapIfPossible("StartBtn");
        m_Game.Wait(1);
        return m_Game.TapIfPossible("Kaya/Take");
    }

    // A choice reminds him of his skill. By then there is somebody to cast it on.
    void SendHeroAndCast()
    {
        m_Game.Fight(300, "Hero1");
        m_Game.TapIfPossible("Hero1");
        if (!Store().IsSkillOpen())
            return;
        const char* choice = "ButtonRefresh";
        for (m_Game.Fight(300, choice); m_Game.Find(choice); m_Game.Fight(300, choice)) {
            m_Game.ChooseCard();
            m_Game.Wait(1);
            m_Game.TapIfPossible("Skill1");
        }
    }

    void OpenPage(const char* toggle)
    {
        Open("_cardButton");
        m_Game.Wait(1.5); // a guide to a new page takes its time
        FollowGuides();
        m_Game.TapIfPossible(toggle);
        m_Game.Wait(0.6);
    }

    void DressHero()
    {
        OpenPage("heroToggle");
        while (m_Game.TapIfPossible("buyTen") || m_Game.TapIfPossible("buyOne"))
            TurnPrizes();
        for (const char* place : {"theGuideSlot", "Armour", "Helmet", "Necklace", "Ring", "Weapon"}) {
            if (!m_Game.TapIfPossible("Stage/" + std::string(place)))
                continue;
            m_Game.Wait(0.5);
            if (m_Game.TapIfPossible("Thing1")) {
                m_Game.Wait(0.5);
                m_Game.TapIfPossible("HeroEquipmentUpgradeForm/equipButton");
                RaiseIn("HeroEquipmentUpgradeForm");
            }
            m_Game.TapIfPossible("HeroEquipmentListForm/Frame/closeButton");
            m_Game.Wait(0.5);
        }
    }

    // The first one goes along.
    void TrainSkills()
    {
        OpenPage("skillToggle");
        while (m_Game.TapIfPossible("buyTenButton") || m_Game.TapIfPossible("buyOneButton"))
            TurnPrizes();
        for (const auto& [id, skill] : SkillShop::GetBuyAllSkills()) {
            const bool isFirst = SkillShop::GetBuyAllSkills().begin()->first == id;
            if ((!isFirst && skill.RemainBuyCount < SkillUpgradeManager::GetUpgradeCost(skill.Level)) ||
                !m_Game.TapIfPossible("Content/Skill" + std::to_string(id)))
                continue;
            m_Game.Wait(0.5);
            RaiseIn("SkillUpgradeForm", isFirst ? "SkillUpgradeForm/equipButton" : "");
        }
    }

    // Ends with another button of that screen, or closes it.
    void RaiseIn(const std::string& screen, const std::string& end = {})
    {
        while (m_Game.TapIfPossible(screen + "/upgradeButton"))
            m_Game.Wait(0.2);
        if (end.empty() || !m_Game.TapIfPossible(end))
            m_Game.Tap(screen + "/closeButton");
        m_Game.Wait(0.5);
    }

    // What shines on the main screen: the boxes of the stages, quests and tasks.
    void TakeGifts()
    {
        Open("_missionButton");
        TakeBoxes();
        if (m_Game.TapIfPossible("LeftBoxIconObj")) {
            m_Game.Wait(1.2);
            TakeBoxes();
            m_Game.TapIfPossible("RightBtn");
            m_Game.Wait(1.2);
        }
        while (m_Game.Find("questQuickBackground") && m_Game.TapIfPossible("questQuickButton"))
            m_Game.Wait(0.5);
        while (m_Game.Find("rewardBG") && m_Game.TapIfPossible("rewardButton"))
            m_Game.Wait(0.5);
    }
    void TakeBoxes()
    {
        for (const std::string box : {"Box1", "Box2", "Box3"})
            if (m_Game.Find(box + "/activeObject") && m_Game.TapIfPossible(box))
                m_Game.Wait(0.5);
    }

    void TakeOffers()
    {
        Open("_shopButton");
        for (const char* offer :
             {"MonthCard/_buyButton", "MonthCard/monthDailyButton", "CoinsTwice/_buyButton",
              "tripleCoinsObject/_buyButton", "Day/_buyButton", "Week/_buyButton", "Month/_buyButton"})
        {
            if (std::string_view(offer).starts_with("Day"))
                m_Game.Drag({540, 1300}, {540, 500}, 0.5);
            m_Game.TapIfPossible(offer);
            m_Game.Wait(0.3);
        }
    }

    void TakeKingsGifts()
    {
        if (!m_Game.TapIfPossible("m_KingHeadObj"))
            return;
        m_Game.Wait(1);
        if (m_Game.TapIfPossible("m_LevelGiftBox1"))
            m_Game.Wait(3);
        m_Game.Tap("KingAttributeForm/CloseButton");
        m_Game.Wait(0.5);
    }

    // A tap turns them all, another one leaves them.
    void TurnPrizes()
    {
        m_Game.Wait(1);
        while (m_Game.TapIfPossible("CardAwardForm/closeButton") ||
               m_Game.TapIfPossible("SkillAwardForm/closeButton") ||
               m_Game.TapIfPossible("DrawItemAwardForm/closeButton"))
            m_Game.Wait(0.5);
    }

    void RaiseCard(const std::string& card)
    {
        if (!m_Game.TapIfPossible(card)) { // beyond an end of the list
            const bool isBelow = engine::Touch::MiddleOf(*m_Game.Find(card)).y < 960;
            m_Game.Drag({540, isBelow ? 1000.0f : 700.0f}, {540, isBelow ? 700.0f : 1000.0f}, 1);
            m_Game.Wait(1);
            m_Game.Tap(card);
        }
        m_Game.Wait(0.5);
        RaiseIn("CardUpgradeForm");
    }

    // Suggestions and offers open by themselves, one after the other, but he knows what he wants.
    void DeclineOffers()
    {
        while (DeclineOffer()) {
        }
    }
    bool DeclineOffer()
    {
        if (m_Habits.offers)
            for (const char* offer : {"StarterPackForm/getRewardButton", "DoubleCoinsForm/claimButton",
                                      "BuyCoinForm/m_BuyBtn", "FoudForm/activateButton", "FoudActivate/activateButton"})
                if (m_Game.TapIfPossible(offer))
                    m_Game.Wait(0.5);
        for (const char* refusal :
             {"DailyGuideForm/m_CancelButton", "DoubleCoinsForm/CloseButton", "BuyCoinForm/CloseButton",
              "BuyCardForm/closeButton", "StarterPackForm/closeButton", "FoudForm/closeButton",
              "PayMoreForm/closeButton", "ScoreForm/closeButton", "SeasonDescForm/Go", "CoinTipsForm/closeButton"})
            if (m_Game.TapIfPossible(refusal)) {
                m_Game.Wait(0.5);
                return true;
            }
        return false;
    }

    bool HasEvolved()
    {
        m_Game.Wait(0.2);
        if (!m_Game.Find("CivilizationForm"))
            return false;
        const auto goOn = [this] {
            DeclineOffers();
            return m_Game.TapIfPossible("CivilizationForm/_btn");
        };
        m_Game.Until(goOn, 10, "the evolution does not end");
        m_Game.Gone("CivilizationForm", 1);
        diary += "evolved\n";
        return true;
    }

    // Whoever has lost against a better house is led to his own next one, and nothing else takes a tap.
    void FollowGuides()
    {
        for (std::string lit; !(lit = m_Game.Lit()).empty(); m_Game.Wait(3)) {
            m_Game.Tap(lit);
            HasEvolved();
            TurnPrizes();
        }
        if (m_Game.TapIfPossible("SkillUpgradeForm/closeButton")) // where the last one has led
            m_Game.Wait(0.5);
    }

    // A tab. The bar ignores whoever taps it while its panels slide.
    void Open(const char* tab)
    {
        DeclineOffers();
        if (m_Game.TapIfPossible(tab))
            m_Game.Wait(1.1);
        DeclineOffers();
    }

    const Habits m_Habits;
    int m_Collected = 0;
    Driver m_Game;
};

// The first three stages fall, and the third building stands.
TEST(SimplePlayer, GetsFarInHalfAnHour)
{
    SimplePlayer player;
    CurrencyManager& store = SimplePlayer::Store();
    int furthest = 0, lostInARow = 0;
    while (engine::Clock::RealTime() < 30 * 60 && (store.GetPlayerBuild() < 3 || furthest < 3)) {
        const int stage = store.GetEnemyBuildCur();
        const bool won = player.Fight();
        furthest = std::max(furthest, won ? stage : 0);
        lostInARow = won ? 0 : lostInARow + 1;
        player.Collect();
        if (lostInARow < 2 || !player.Evolve())
            player.Spend();
    }
    EXPECT_EQ(store.GetPlayerBuild(), 3) << player.diary;
    EXPECT_GE(furthest, 3) << player.diary;
}

bool HasFinished(int age)
{
    const CurrencyManager& store = CurrencyManager::Instance();
    return store.GetPlayerChapter() + store.IsLastPassed() > age;
}

// He loses here and there, but never for long: coins or the next building lead on.
int CountBattles(Habits habits, int lastAge)
{
    constexpr int MostDefeats = 5;
    SimplePlayer player(habits);
    const CurrencyManager& store = CurrencyManager::Instance();
    int battles = 0;
    for (int lostInARow = 0; lostInARow <= MostDefeats;) {
        ++battles;
        lostInARow = player.Fight() ? 0 : lostInARow + 1;
        if (HasFinished(lastAge))
            break;
        player.Collect();
        if ((lostInARow || store.IsLastPassed()) && player.Evolve())
            lostInARow = 0;
        else if (!store.IsLastPassed())
            player.Spend();
        // Or he saves for the journey into the next age.
    }
    std::cout << player.diary << battles << " battles\n";
    EXPECT_TRUE(HasFinished(lastAge)) << "stuck:\n" << player.diary;
    return battles;
}

// Heroes and skills make his battles easier. Most of them he has to fight anyway, so their number hardly changes.
TEST(SimplePlayer, IsNowhereStuckAndHeroesDoNotSkipHisWay)
{
    constexpr int Chance = 4;
    const int withCardsAlone = CountBattles({.heroesAndSkills = false}, 2);
    const int withAll = CountBattles({}, 2);
    EXPECT_LE(withAll, withCardsAlone + Chance);
    EXPECT_GE(withAll * 3, withCardsAlone * 2);
}

// However much he takes, most houses want some coins saved before their stage falls.
TEST(SimplePlayer, HasSomethingToSaveForThoughHeTakesEveryOffer)
{
    constexpr int Houses = 12;
    EXPECT_GE(CountBattles({.offers = true}, 2), Houses * 2);
}

// The later ages ask for weeks of cards. Whoever has them gets through by the same rules.
TEST(SimplePlayer, IsNotStuckInALateAgeEither)
{
    constexpr int Age = 7;
    CountBattles({.heroesAndSkills = false, .age = Age, .copies = 36}, Age);
}

// Takes every free evolution, saves for soldiers before all else, and improves the camp when he has all three.
class ThriftyPlayer
{
public:
    void PlayOn()
    {
        const int chapter = Store().GetPlayerChapter(), building = Store().GetPlayerBuild();
        const int stage = Store().enemyBuildingCur, soldiers = CountSoldiers();
        const bool won = m_Player.Fight();
        const double seconds = m_Player.secondsOfBattle;
        lostInARow = won ? 0 : lostInARow + 1;
        mostLostInARow = std::max(mostLostInARow, lostInARow);
        if (++battles <= 2)
            secondsOfFirstTwo[battles - 1] = seconds;
        if (m_Beaten.contains({chapter, stage})) {
            ++onBeatenStages;
            secondsOnBeatenStages += seconds;
        }
        if (won)
            m_Beaten.insert({chapter, stage});
        wonAlone += won && soldiers == 1 && chapter == 2 && stage > 1;
        m_Player.Collect();
        const std::string purchase = Spend();
        diary += fmt::format("{:3}  {}-{} against {}-{} with {}: {:4.0f} s, {}; {}\n", battles, chapter, building,
                             chapter, stage, soldiers, seconds, won ? "won" : "lost", purchase);
        if (Store().GetPlayerChapter() != chapter) {
            secondsOfFirstChapter = engine::Clock::RealTime();
            diary += fmt::format("chapter {} took {:.0f} minutes, {:.0f} of them for {} battles on beaten stages\n",
                                 chapter, secondsOfFirstChapter / 60, secondsOnBeatenStages / 60, onBeatenStages);
        }
    }

    static CurrencyManager& Store() { return CurrencyManager::Instance(); }

    std::string diary;
    int battles = 0, bought = 0, lostInARow = 0, mostLostInARow = 0, wonAlone = 0;
    int onBeatenStages = 0;
    double secondsOfFirstTwo[2] = {}, secondsOnBeatenStages = 0, secondsOfFirstChapter = 0;

private:
    static int CountSoldiers() { return 1 + Store().GetPlayerEnabled(2) + Store().GetPlayerEnabled(3); }

    std::string Spend()
    {
        if ((Store().GetPlayerBuild() < Store().GetEnemyBuild() || Store().IsLastPassed()) && m_Player.Evolve())
            return "evolved";
        std::string purchase;
        for (const char* soldier : {"_buy2Button", "_buy3Button"})
            if (m_Player.Buy(soldier)) {
                ++bought;
                purchase += soldier == std::string_view("_buy2Button") ? "soldier 2 " : "soldier 3 ";
            }
        if (CountSoldiers() < 3)
            return purchase;
        int food = 0;
        while (m_Player.Buy("FoodUpgrade/upgradeButton"))
            ++food;
        return purchase + (food ? fmt::format("{} x food", food) : "");
    }

    SimplePlayer m_Player{{.heroesAndSkills = false}}; // it is the soldiers who are judged
    std::set<std::pair<int, int>> m_Beaten;            // chapter and stage
};

TEST(SimplePlayer, FindsEverySoldierWorthHisPrice)
{
    constexpr int MostBattles = 90;
    ThriftyPlayer player;
    while (!HasFinished(2) && player.battles < MostBattles)
        player.PlayOn();
    player.diary += fmt::format("all took {:.0f} minutes; {} of 24 soldiers bought\n", engine::Clock::RealTime() / 60,
                                player.bought);
    std::cout << player.diary;
    EXPECT_TRUE(HasFinished(2));
    EXPECT_GE(player.bought, 18);
    EXPECT_EQ(player.wonAlone, 0) << "stages from 2-2 on won by one soldier alone";
    EXPECT_LE(player.mostLostInARow, 3);
    EXPECT_LE(player.secondsOfFirstTwo[0], 100);
    EXPECT_LE(player.secondsOfFirstTwo[1], 120);
    EXPECT_LE(player.secondsOnBeatenStages / player.onBeatenStages, 35);
    constexpr double quarter = 0.25; // of the chapter's time
    EXPECT_LE(player.secondsOnBeatenStages, player.secondsOfFirstChapter * quarter);
}

// With a lucky card he may win it without one.
TEST(SimplePlayer, WinsTheSecondStageOnlyAfterAPurchase)
{
    BattleBuffRuntimeManager::IsBattleBuffFeatureEnabled = false;
    SimplePlayer player;
    EXPECT_TRUE(player.Fight());
    EXPECT_FALSE(player.Fight());
    EXPECT_TRUE(player.Buy("_buy2Button"));
    player.Spend();
    EXPECT_TRUE(player.Fight());
}

} // namespace
} // namespace Corvane
