/*
 * Collects gifts and spends what they bring, by tapping through the game's own screens. Each kind
 * of income runs inside Count, which enters the gain in diamonds in the diary under its source.
 * SpendCollections turns diamonds and bottles into cards, skills, runes and heroes, while
 * SpendCoins chooses between a new home, soldiers, food and health. State is read from the stores
 * to decide whether a visit is worth it, and success is mostly told by what has changed after a
 * tap. m_Purchases, m_LostInARow, m_IsNewHome and m_Rule link these choices to each other and to
 * the battles.
 */
#include "journey/Traveller.h"

#include "badges/RedPointManager.h"
#include "cards/CardShop.h"
#include "cards/CardUpgradeManager.h"
#include "engine/ui/Control.h"
#include "heroes/HeroManager.h"
#include "runes/RuneShop.h"
#include "skills/SkillShop.h"
#include "skills/SkillUpgradeManager.h"
#include "state/CivilizationManager.h"
#include "state/CurrencyManager.h"

#include <algorithm>
#include <fmt/format.h>

namespace Corvane
{
namespace
{

constexpr int OneCard = 100, OneSkill = 8, RareHero = 40, EpicHero = 80; // what they cost

bool CanRaise(const CardBO& card)
{
    return card.RemainBuyCount >= CardUpgradeManager::GetUpgradeCost(card.Level());
}

bool CanRaiseCards()
{
    return std::ranges::any_of(CardShop::GetBuyAllCards(), [](const auto& owned) { return CanRaise(owned.second); });
}

} // namespace

// --- gifts ----------------------------------------------------------------------------------------------------------

void Traveller::Count(const std::string& what, const std::function<void()>& take)
{
    // Only the net gain is written: 120 before and 170 after give 50, and whatever is spent inside
    // take lowers it. No gain leaves no entry.
    const int64_t before = Store().GetDiamonds();
    take();
    if (const int64_t more = Store().GetDiamonds() - before; more > 0)
        diary.CountDiamonds(what, static_cast<double>(more));
}

// On the main screen itself.
void Traveller::TakeWhatShines()
{
    Open("_missionButton");
    const auto takeBoxes = [this] {
        // Each call taps one box at most, so it is repeated until no mark leads to anything he can
        // tap.
        while (ReachNextTo("activeObject"))
            TurnPrizes();
    };
    // He opens the boxes where he stands, walks left to the end and then right to the other end,
    // so that he finishes at the furthest stage.
    Count("boxes", [&] {
        takeBoxes();
        while (Tap("LeftBoxIconObj", 1.2))
            takeBoxes();
        while (Tap("RightBtn", 1))
            takeBoxes();
    });
    Count("tasks", [this] {
        while (CanSee("rewardBG") && Tap("rewardButton", 1))
            Settle();
    });
    Count("quests", [this] {
        while (CanSee("questQuickBackground") && Tap("questQuickButton", 1))
            Settle();
    });
}

void Traveller::TakeGifts()
{
    TakeWhatShines();
    const auto takeAll = [this](std::string_view mark, std::string_view button = {}) {
        while (ReachNextTo(mark, button))
            TurnPrizes();
    };
    // An entry that cannot be tapped is passed over, as it may not be open yet. Settle comes after
    // take, before the gain is counted.
    const auto visit = [this](const std::string& entry, const std::function<void()>& take) {
        Count(entry, [&] {
            if (!Tap(entry, 1))
                return;
            take();
            Settle();
        });
    };
    visit("siginIn", [&] {
        // Without a button the mark's parent is tapped, here the day itself; for the boxes below,
        // the search climbs from the mark to an awardButton.
        for (const char* day : {"Day1", "Day2", "Day3", "Day4", "Day5", "Day6", "Day7"})
            takeAll(fmt::format("{}/unCompleted", day));
        for (const char* box : {"Box10", "Box15", "Box20", "Box30"})
            takeAll(fmt::format("{}/unCompleted", box), "awardButton");
    });
    visit("wheelSpin", [&] {
        // Free spins go first, since the film is tried only when the free button cannot be tapped.
        while (Tap("freeButton", 8) || (m_Habits.offers && TakeForFilm("Desk/adsButton")))
            TurnPrizes();
    });
    visit("mailButton", [&] {
        if (Tap("claimAllButton", 1))
            Tap("ConfirmButton", 1.5);
    });
    visit("idleButton", [&] {
        Tap("IdleForm/claimButton", 1.5);
        TurnPrizes();
        while (m_Habits.offers && TakeForFilm("Quick/adsButton"))
            TurnPrizes();
    });
    visit("questButton", [&] {
        for (const char* page : {"Pages/Daily", "Pages/Weekly"}) {
            Tap(page);
            takeAll("completed", "cliamButton");
            takeAll("claimable", "awardButton");
        }
    });
    visit("foud", [&] {
        if (m_Habits.offers && Tap("FoudForm/activateButton", 1))
            TurnPrizes();
        for (const char* column : {"freeButton", "payButton"})
            for (Thing* button : See(column))
                if (const auto* control = button->Get<engine::Control>(); control && control->IsInteractable())
                    Reach(*button);
    });
    visit("season", [&] {
        if (Tap("Pages/Quests"))
            takeAll("taskDone", "rewardButton");
        Tap("rewardToggle");
        takeAll("freeButtonCan", "freeButton");
        if (m_Habits.offers && Tap("SeasonForm/activateButton", 1))
            TurnPrizes();
        if (m_Habits.offers)
            takeAll("payButtonCan", "payButton");
    });
    visit("m_KingHeadObj", [&] {
        while (CanSee("m_AwardRed") && Tap("m_LevelGiftBox1", 2))
            TurnPrizes();
    });
    if (m_Habits.offers)
        Count("offers", [this] { TakeOffers(); });
}

void Traveller::TakeOffers()
{
    if (!Store().IsShopOpen())
        return;
    Open("_shopButton");
    for (const char* offer : {"MonthCard/_buyButton", "MonthCard/monthDailyButton", "CoinsTwice/_buyButton",
                              "tripleCoinsObject/_buyButton", "Day/_buyButton", "Week/_buyButton", "Month/_buyButton"})
        if (Reach(offer))
            TurnPrizes();
    // Goes on until no film can be had, so the number of films is left to the game.
    while (TakeForFilm("Content/Film/_buyButton"))
        TurnPrizes();
    Open("_missionButton");
}

// --- collections ----------------------------------------------------------------------------------------------------

void Traveller::SpendCollections()
{
    // BuyCards must come before DressHero: it moves m_Purchases on, and DressHero reads from it
    // whose turn it is to get the diamonds.
    BuyCards();
    TrainSkills();
    CarveRunes();
    BuyHeroes();
    DressHero();
}

void Traveller::RaiseIn(const std::string& screen)
{
    // Taps until the button no longer answers or a confirmation appears. That form is accepted
    // once; without it the last tap finds nothing and does no harm.
    while (Tap(screen + "/upgradeButton", 0.2) && !CanSee("SkillAscendConfirmForm")) {
    }
    Tap("SkillAscendConfirmForm/upgradeButton", 1);
}

void Traveller::BuyCards()
{
    // The screen is opened only if a card can be bought or one he owns can be raised.
    if (!Store().IsCardOpen() || (Store().GetDiamonds() < OneCard && !CanRaiseCards()))
        return;
    OpenPage("cardPanelToggle");
    // The count rises only if he buys things and heroes are open. On odd counts the diamonds go to
    // cards, on even ones they are left for DressHero; without things, cards get them each time.
    const bool areForThings = m_Habits.things && Store().IsHeroOpen() && ++m_Purchases % 2 == 0;
    while (!areForThings && Store().GetDiamonds() >= OneCard && (Tap("_buyTenButton") || Tap("_buyOneButton")))
        TurnPrizes();
    for (const auto& [id, card] : CardShop::GetBuyAllCards())
        if (CanRaise(card) && Reach(fmt::format("Content/Card{}", id))) {
            RaiseIn("CardUpgradeForm");
            Tap("CardUpgradeForm/closeButton");
        }
}

void Traveller::TrainSkills()
{
    if (!Store().IsSkillOpen() ||
        (Store().GetBottles() < OneSkill && !RedPointManager::IsDue(RedPointId::Cards_Skills)))
        return;
    OpenPage("skillToggle");
    while (Tap("SkillsPage/buyTenButton") || Tap("SkillsPage/buyOneButton"))
        TurnPrizes();
    const int group = Store().GetSelectedSkillGroup();
    // Open slots less equipped skills are the free places: 3 open and 2 in use leave 1, which goes
    // to the first skill in the list that is not equipped.
    int places = 0;
    for (int slot = 0; slot < SkillUpgradeManager::SlotsInGroup; ++slot)
        places += SkillUpgradeManager::IsSlotOpen(slot);
    for (const auto& [id, skill] : SkillShop::GetBuyAllSkills())
        places -= SkillUpgradeManager::IsEquipped(id, group);
    for (const auto& [id, skill] : SkillShop::GetBuyAllSkills()) {
        const bool isWanted = places > 0 && !SkillUpgradeManager::IsEquipped(id, group);
        const bool isRaised = skill.RemainBuyCount >= SkillUpgradeManager::GetUpgradeCost(skill.Level);
        // A skill is opened only to be equipped or raised. One that cannot be reached is passed
        // over and takes no place.
        if ((!isWanted && !isRaised) || !Reach(fmt::format("Content/Skill{}", id)))
            continue;
        if (isRaised)
            RaiseIn("SkillUpgradeForm");
        // The equip button is tapped only for a wanted skill, and a place is used up only if that
        // tap succeeds.
        places -= isWanted && Tap("SkillUpgradeForm/equipButton");
        Tap("SkillUpgradeForm/closeButton");
    }
}

void Traveller::CarveRunes()
{
    if (!Store().IsRuneOpen() || Store().GetRedBottles() == 0)
        return;
    OpenPage("runeToggle");
    // The rune is looked for again in each round, since the last one may have become full. The
    // loop ends when the bottles are gone or no open rune is left to reach, which is a fault
    // because bottles remain.
    while (Store().GetRedBottles() > 0) {
        const auto& runes = RuneShop::GetAllRuneBOs();
        const auto next =
            std::ranges::find_if(runes, [](const auto& one) { return one.second.IsOpen && !one.second.IsFull(); });
        if (next == runes.end() || !Reach(fmt::format("Content/Rune{}", next->first)))
            return diary.Fault("nothing to spend red bottles on");
        RaiseIn("RuneUpgradeForm");
        Tap("RuneUpgradeForm/closeButton");
        Settle();
    }
}

// Yellow bottles buy a second hero when there is a place for him, and then stars for the first one.
void Traveller::BuyHeroes()
{
    constexpr int second = 2;
    // Without a first hero there is nobody to give stars to, and the level below could not be
    // read.
    const HeroBO* first = HeroManager::GetEquippedHeroBySlot(1);
    if (!Store().IsShopOpen() || !first)
        return;
    const bool hasPlace = HeroManager::IsSlotOpen(second) && !HeroManager::GetEquippedHeroBySlot(second);
    const bool canRise = first->Level < HeroManager::LastLevel;
    // A free place asks for 40 bottles and a star for 80, so 50 are enough for the second hero but
    // not for raising the first.
    if ((!hasPlace && !canRise) || Store().GetYellowBottles() < (hasPlace ? RareHero : EpicHero))
        return;
    const int hero = hasPlace ? second : first->id;
    Open("_shopButton");
    if (!Reach(fmt::format("Heroes/Hero{}/_buyButton", hero)))
        return diary.Fault("the shop has no hero to buy");
    TurnPrizes();
    // One purchase may not be enough for the next star. Then he leaves the shop's gain as it is,
    // and a later visit can go on from there.
    if (!hasPlace && !HeroManager::CanUpgrade(*first))
        return;
    OpenPage("heroToggle");
    if (!Tap("heroButton") || !Reach(fmt::format("HeroListForm/scrollRectObject/Content/Hero{}", hero)))
        return diary.Fault("a hero who was bought is not in the list");
    Tap(hasPlace ? "HeroEquipmentForm/equipButton" : "HeroEquipmentForm/upgradeButton", 1);
    Settle();
}

void Traveller::DressHero()
{
    if (!Store().IsHeroOpen() || !RedPointManager::IsDue(RedPointId::Cards_Hero))
        return;
    OpenPage("heroToggle");
    // The other half of the turn taken in BuyCards: things are bought on even counts, before the
    // slots are looked through, so that new ones can be put on at once.
    while (m_Habits.things && m_Purchases % 2 == 0 && Store().GetDiamonds() >= OneCard &&
           (Tap("buyTen") || Tap("buyOne")))
        TurnPrizes();
    for (const auto& [place, badge] : {std::pair("theGuideSlot", RedPointId::Cards_Hero_ArmRight),
                                       {"Armour", RedPointId::Cards_Hero_Cloth},
                                       {"Helmet", RedPointId::Cards_Hero_Helmet},
                                       {"Necklace", RedPointId::Cards_Hero_Necklace},
                                       {"Ring", RedPointId::Cards_Hero_Ring},
                                       {"Weapon", RedPointId::Cards_Hero_ArmLeft}})
    {
        // Only slots with a badge are opened, and the list must be closed again before the next
        // slot can be tapped.
        if (!RedPointManager::IsDue(badge) || !Tap(fmt::format("Stage/{}", place)))
            continue;
        // An empty slot gets the first thing in the list; one that is filled keeps what it has.
        if (CanSee("HeroEquipmentListForm/Frame/Nothing") && Tap("Thing1")) {
            Tap("HeroEquipmentUpgradeForm/equipButton");
            Tap("HeroEquipmentUpgradeForm/closeButton");
        }
        // The mark's parent, the level bar, is what gets tapped. Each round raises one thing and
        // closes its form, so that the search starts again from the list.
        while (ReachNextTo("levelBarObject/levelUpImg")) {
            RaiseIn("HeroEquipmentUpgradeForm");
            Tap("HeroEquipmentUpgradeForm/closeButton");
        }
        Tap("HeroEquipmentListForm/Frame/closeButton");
    }
}

// --- coins ----------------------------------------------------------------------------------------------------------

// A move takes all coins, so what lies in the chests is taken after it.
void Traveller::MoveOn()
{
    // Evolve stands last because it acts: it is tried only while his home is behind the enemy's or
    // the last stage is passed, and it returns false when coins run out. From building 2 against 4
    // he moves twice if he can pay.
    while ((Store().GetPlayerBuild() < Store().GetEnemyBuild() || Store().IsLastPassed()) && Evolve()) {
    }
}

void Traveller::SpendCoins()
{
    constexpr int patience = 2;
    constexpr double little = 0.05;
    MoveOn();
    // If this still holds after MoveOn, the move has failed, and anything bought now would put it
    // off further.
    if (Store().IsLastPassed() && !HasFinished())
        return; // he saves for the journey
    for (const char* soldier : {"_buy2Button", "_buy3Button"})
        Buy(soldier);
    // Whoever is stuck saves for a better home, and buys only food that costs little beside it.
    const bool isStuck = m_LostInARow >= patience && Store().GetPlayerBuild() < PlayerState::BuildingsInChapter;
    // A move clears the defeats, so that the new home gets its own trial before he counts as stuck
    // again.
    if (isStuck && RedPointManager::IsDue(RedPointId::Evolution_Evolution) && Evolve()) {
        m_LostInARow = 0;
        return;
    }
    // Nothing better can be had for coins behind an age's last home.
    const double most = Store().GetPlayerBuild() == PlayerState::BuildingsInChapter
                            ? Store().GetCoins()
                            : Store().GetPlayerBuildingDR()->OpenCost * (isStuck ? little : 1.0);
    // The limit holds for each single purchase, not for their sum. If the next home costs 1000, he
    // pays up to 1000 for food, but only up to 50 when he is stuck.
    while (CivilizationManager::GetFoodProduce(Store().GetFoodAmount()).FoodPrice <= most &&
           Buy("FoodUpgrade/upgradeButton"))
    {
    }
    // Health is bought without a limit until Buy fails; whoever is stuck keeps those coins for the
    // home.
    while (!isStuck && Buy("HealthUpgrade/upgradeButton")) {
    }
}

bool Traveller::Buy(std::string_view offer)
{
    Open("_upgradesButton");
    Tap("_upgradeTog", 0.1);
    // A purchase is told by the fall in coins, as a tap also succeeds on an offer that he cannot
    // pay. The tip that may then appear is closed, or it would cover the screen.
    const double before = Store().GetCoins();
    Tap(offer, 0.2);
    if (Store().GetCoins() < before)
        return true;
    Tap("CoinTipsForm/closeButton");
    return false;
}

bool Traveller::Evolve()
{
    const int age = Store().GetPlayerChapter();
    Open("_upgradesButton");
    Tap("_evolutionTog");
    // The second button leads to the next age and is tried only when the one for the next home
    // cannot be tapped.
    if (!Tap("_upgradeButton"))
        Tap("_upgradeChapterButton");
    // The form is the proof that the move took place; callers loop on this result, so it must be
    // false when nothing has changed.
    if (!CanSee("CivilizationForm")) {
        Tap("CoinTipsForm/closeButton"); // it takes more coins
        return false;
    }
    m_Game->Wait(3);
    Open("_missionButton");
    // FightStage picks this up at the next stage and decides there whether the home gets a
    // picture.
    m_IsNewHome = true;
    diary.Note(fmt::format("moves to {}-{}", Store().GetPlayerChapter(), Store().GetPlayerBuild()));
    // The chapter was read before the tap, so a rise means a new age. What he learnt is kept for
    // each age, and he begins this one with the first rule.
    if (Store().GetPlayerChapter() > age) {
        m_Rule = 0; // he looks who comes there
        KeepState();
    }
    return true;
}

} // namespace Corvane
