/*
 * Plays the story day by day through taps, and notes in the diary how it went. LiveADay makes two
 * visits; a visit builds a new Driver on the saved folder, clears what has opened by itself,
 * collects, spends and fights, and saves at its end, so the next one continues from the files.
 * Settle and Open bring the main screen to rest before a step that needs it. Trouble travels as
 * exceptions: it ends the visit and becomes a fault in LiveADay.
 */
#include "journey/Traveller.h"

#include "driver/Given.h"
#include "engine/base/Clock.h"
#include "engine/platform/Store.h"
#include "state/CurrencyManager.h"

#include <filesystem>
#include <fmt/format.h>

namespace fs = std::filesystem;

namespace Corvane
{
namespace
{

constexpr double FirstMorning = 1799049600; // 2027-01-04 08:00
constexpr double Minute = 60, Hour = 3600, Day = 24 * Hour;

} // namespace

bool Traveller::HasFinished()
{
    return Store().GetPlayerChapter() >= Given::LastChapter() && Store().IsLastPassed();
}

double Traveller::MinutesPlayed() const
{
    return (engine::Clock::RealTime() - m_Began) / Minute;
}

void Traveller::LiveADay()
{
    // m_Day begins as the day on which the saves were kept, so the first day lived is the one
    // after it; with 0 that is day 1.
    diary.BeginDay(++m_Day);
    double minutes = 0;
    for (const double hour : {0, 11}) {
        try {
            Visit(hour);
        } catch (const std::exception& error) {
            const std::string what = error.what();
            diary.Fault(what);
            Picture(fmt::format("fault-{}", diary.faults.size()));
            // A complaint is kept without its prefix, and Start allows it in the next Driver;
            // otherwise one known line of the log would end later visits too.
            if (constexpr std::string_view complaint = "the log complains: "; what.starts_with(complaint))
                m_Complaints.push_back(what.substr(complaint.size()));
        }
        minutes += MinutesPlayed();
        m_MinutesBefore += MinutesPlayed();
    }
    diary.EndDay(minutes);
}

void Traveller::Visit(double hour)
{
    Start(hour);
    Settle();
    TakeGifts();
    SpendCollections();
    SpendCoins();
    PlayDungeons();
    constexpr int patience = 2;
    for (int lost = 0; lost < patience && MinutesPlayed() < m_Habits.minutes && !HasFinished();) {
        // A defeat adds hasAll, which is 1 or 0: as long as it is false, the count does not grow,
        // and the loop ends by time or with the story.
        const bool hasAll = Store().GetPlayerEnabled(3);
        const bool hasWon = FightStage(false);
        lost = hasWon ? 0 : lost + hasAll;
        MoveOn();
        TakeWhatShines();
        SpendCollections();
        SpendCoins();
        if (lost < patience)
            continue;
        Open("_missionButton");
        if (CanSee("LeftBtn/GuideArrow")) // the hand shows him where he wins
            FightStage(true);
    }
    TakeGifts();
    SpendCollections();
    SpendCoins();
    Open("_missionButton");
    engine::Store::Save();
}

// Each visit is a new start of the game.
void Traveller::Start(double hour)
{
    const bool isNew = !fs::exists(m_Habits.data);
    // Day 3 at hour 11 is two days and eleven hours after FirstMorning: 2027-01-06 19:00.
    const double now = FirstMorning + (m_Day - 1) * Day + hour * Hour;
    // The old Driver has to go first: the assignment alone would build the new one while the old
    // one is still alive.
    m_Game.reset();
    m_Game = std::make_unique<Driver>(Driver::Options{
        .data = m_Habits.data, .seed = m_Habits.seed * 1000 + m_Day, .utc = now, .server = now, .newcomer = true});
    m_Began = engine::Clock::RealTime();
    m_Game->Allow("刷新排行失败"); // he has no server
    for (const std::string& complaint : m_Complaints)
        m_Game->Allow(complaint);
    // Looks at the real time on one frame in sixty. With habits of 20 minutes a visit is broken
    // off after 60, and LiveADay records the fault.
    m_Game->OnFrame = [this] {
        constexpr int often = 60;
        if (++m_Frame % often != 0)
            return;
        diary.LookForNews();
        if (MinutesPlayed() > 3 * m_Habits.minutes)
            throw std::runtime_error("something takes his taps and never ends");
    };
    if (isNew) {
        m_Game->Until("m_SkipButton", 10);
        Tap("m_SkipButton");
        m_Game->Until("ConfirmCancel/ConfirmButton", 2);
        Tap("ConfirmCancel/ConfirmButton");
    }
    m_Game->Until([this] { return CanSee("StartBtn") && !CanSee("LoadingForm"); }, 30, "the main screen does not open");
    m_Game->Wait(2);
}

// --- what opens by itself -------------------------------------------------------------------------------------------

// Until nothing has opened for a while, and no guide waits.
void Traveller::Settle()
{
    constexpr int calm = 3, patience = 200, often = 15;
    // Setting quiet to -1 lets the loop's increment begin again at 0, so three calm looks in a row
    // are needed, about a second. The steps go on counting and end an endless chain.
    for (int quiet = 0, steps = 0; quiet < calm; ++quiet) {
        if (++steps > patience)
            throw std::runtime_error("the main screen never comes to rest");
        m_Game->Wait(0.35);
        const std::string lit = m_Game->Lit();
        if (!lit.empty() && !lit.ends_with("StartBtn")) {
            // The equality makes the fault appear once, at the fifteenth time; m_Guided outlives
            // the visit.
            if (++m_Guided[lit] == often)
                diary.Fault("a guide leads nowhere: " + lit);
            Tap(lit, 0.6);
            quiet = -1;
        } else if (Close(false) || CanSee("StoryDialogForm")) // somebody still speaks
            quiet = -1;
    }
}

// Taps the first button it finds and returns, so callers repeat it until it gives false. The order
// matters: offers and prizes are tried by their form's name before general names such as
// closeButton, which could fit several forms.
bool Traveller::Close(bool onlyPrizes)
{
    if (m_Habits.offers)
        for (const char* offer :
             {"StarterPackForm/getRewardButton", "DoubleCoinsForm/claimButton", "BuyCoinForm/m_BuyBtn",
              "FoudActivate/activateButton", "SeasonActivate/activateButton", "SeasonUpActivate/activateButton"})
            if (Tap(offer, 1))
                return true;
    for (const char* prize : {"CommonAwardForm/OK", "CardAwardForm/closeButton", "SkillAwardForm/closeButton",
                              "DrawItemAwardForm/closeButton", "HeroEquipmentAwardForm/closeButton",
                              "IdleAwardForm/closeButton", "SeasonUpActivate/closeButton", "BuyCardForm/closeButton"})
        if (Tap(prize))
            return true;
    if (onlyPrizes)
        return false;
    if (HasFinished() && CanSee("StoryDialogForm")) {
        m_Game->Wait(2);
        Picture(fmt::format("end-{:02}", ++m_LastLines));
    }
    for (const char* way :
         {"Kaya/Take", "m_FinishButton", "m_ContinueButton", "SeasonEndedForm/getRewardButton", "CivilizationForm/_btn",
          "OK", "Go", "m_CancelButton", "SkipTimelineForm/CancelButton", "closeButton", "CloseButton", "CancelButton"})
        if (Tap(way))
            return true;
    return false;
}

void Traveller::TurnPrizes()
{
    m_Game->Wait(0.8);
    while (Close(true)) {
    }
}

// A tab, by its button. The bar ignores whoever taps it while its panels slide.
void Traveller::Open(std::string_view tab)
{
    // "_cardButton" becomes "_cardPanel", whose sight proves that the tab is open.
    const std::string panel = std::string(tab.substr(0, tab.find("Button"))) + "Panel";
    Settle();
    for (int attempts = 3; attempts > 0 && !CanSee(panel); --attempts) {
        Tap(tab, 1.1);
        if (!m_Game->Lit().empty())
            Settle();
    }
}

bool Traveller::OpenPage(std::string_view toggle)
{
    Open("_cardButton");
    Settle(); // a guide to a new page takes its time
    return Tap(toggle);
}

// A ticket stands for a film, as long as there is one.
bool Traveller::TakeForFilm(std::string_view button)
{
    const auto hasAnswer = [this] { return CanSee("DialogForm") || CanSee("Film/Close"); };
    if (!Tap(button, 0.7))
        return false;
    if (!hasAnswer()) { // it loads
        m_Game->Wait(3);
        Tap(button, 0.7);
    }
    if (CanSee("DialogForm"))
        return Tap("ConfirmButton", 1);
    if (!CanSee("Film/Close"))
        return false;
    m_Game->Wait(11);
    return Tap("Film/Close", 1);
}

// --- what stays -----------------------------------------------------------------------------------------------------

void Traveller::Picture(const std::string& name) const
{
    if (m_Habits.pictures.empty())
        return;
    fs::create_directories(m_Habits.pictures);
    m_Game->Picture(fmt::format("{}/{}.png", m_Habits.pictures, name));
}

void Traveller::KeepState() const
{
    if (m_Habits.states.empty())
        return;
    // The copy is made from the files, so the present state must be in them first. An older folder
    // of the same name is removed, since fs::copy fails on files that exist.
    engine::Store::Save();
    const std::string folder = fmt::format("{}/age-{}-day-{}", m_Habits.states, Store().GetPlayerChapter(), m_Day);
    fs::remove_all(folder);
    fs::create_directories(m_Habits.states);
    fs::copy(m_Habits.data, folder, fs::copy_options::recursive);
    diary.Note(fmt::format("kept in {}, --utc {:.0f}", folder, engine::Clock::UtcNow()));
}

} // namespace Corvane
