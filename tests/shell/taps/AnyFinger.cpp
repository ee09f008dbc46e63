/*
 * Plays the game by chance: a seeded player taps, drags, types, waits, changes clock and network
 * and restarts, and after each step of Play his purses must not be below zero. The constructor
 * rolls the options, starts a Driver and fills the store of a player who is not new. Now and then,
 * and at the end of Play, GoIntoBattle has to find a way into a new battle. The true time is
 * m_Options.utc plus the real time since, whatever the player's clock says, and StartAnew carries
 * it over.
 */
#include "shell/taps/AnyFinger.h"

#include "battle/GameManager.h"
#include "core/GameEntry.h"
#include "datatables/DailyTables.h"
#include "datatables/ProgressionTables.h"
#include "driver/Given.h"
#include "engine/FrameLoop.h"
#include "engine/base/Clock.h"
#include "engine/platform/HttpRequest.h"
#include "engine/platform/Reachability.h"
#include "engine/platform/Store.h"
#include "engine/platform/Window.h"
#include "engine/scene/World.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Touch.h"
#include "guides/IntroComicComponent.h"
#include "state/CurrencyManager.h"

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <fmt/format.h>
#include <thread>
#include <unistd.h>

using namespace engine;

namespace Corvane
{
namespace
{

constexpr double Hour = 3600, Day = 24 * Hour;
constexpr int First = 1, Second = 2; // fingers

// Whatever would answer a tap now.
std::vector<const SceneObject*> Tappable()
{
    // Leaves out everything below an inactive object. What it finds answers touches but may still
    // not be within reach, which is why the callers ask Touch::CanTap too. The pointers do not own
    // their objects, so they have to be used before another frame runs.
    std::vector<const SceneObject*> found;
    const auto look = [&found](const auto& self, const SceneObject& object) -> void {
        for (const auto& child : object.Children())
            if (child->IsActiveSelf()) {
                const auto* listener = child->Get<TouchListener>();
                if (listener && listener->AnswersTouches())
                    found.push_back(child.get());
                self(self, *child);
            }
    };
    look(look, World::Root());
    return found;
}

// Setting is null while the game is about to start, and GameManager is not asked then.
bool IsFighting()
{
    return GameEntry::Setting && !GameManager::IsBattleEnd();
}

std::string NameAt(Vec2 pixels)
{
    const SceneObject* met = Touch::ObjectAt(pixels);
    return met ? met->Path() : "nothing";
}

} // namespace

AnyFinger::AnyFinger(uint32_t seed) : m_Dice(seed)
{
    m_Folder = std::filesystem::temp_directory_path() / fmt::format("any-finger-{}-{}", getpid(), seed);
    std::filesystem::remove_all(m_Folder);
    const bool isNew = Happens(0.4);
    // The lower of two rolls: 41 and 17 give place 17, which is 3-6, since 1 + 17 / 6 is 3 and 1 +
    // 17 % 6 is 6. Places run from 1-1 to 10-6.
    const int place = std::min(UpTo(59), UpTo(59)); // most is new in the first ages
    m_Options.seed = seed;
    m_Options.data = m_Folder;
    m_Options.newcomer = isNew || Happens(0.3);
    m_Options.network = Happens(0.8);
    // From 12 hours behind UTC to 14 ahead, in seconds.
    m_Options.zone = (UpTo(26) - 12) * static_cast<int>(Hour);
    m_Who = isNew ? "a newcomer" : fmt::format("somebody at {}-{}", 1 + place / 6, 1 + place % 6);
    if (!isNew && m_Options.newcomer)
        m_Who += " whom all guides still wait for";
    if (Happens(0.4)) {
        m_Who += ", with a server";
        Clock::SetUtc(m_Options.utc);
        m_Cloud = std::make_unique<Cloud>(m_Folder + "/cloud");
        m_Options.services = m_Cloud->Address();
    } else if (Happens(0.5)) {
        m_Who += ", with the server's time";
        m_Options.server = m_Options.utc;
    }
    Start();
    // Progress is written into the running game, so Start comes first. The comic is marked as
    // played for somebody who is already further on but still has the guides before him.
    if (!isNew) {
        if (m_Options.newcomer)
            Store::Settings().Set(IntroComicComponent::c_SettingKeyHasPlayedIntroComic, int64_t(1));
        const Given given(*m_Game);
        given.Stage(1 + place / 6, 1 + place % 6);
        given.Camp(1 + place / 6, 1 + place % 6);
        OwnSomethingOfEverything();
    }
}

AnyFinger::~AnyFinger()
{
    // The game goes first, because its data lies in the folder.
    m_Game.reset();
    std::filesystem::remove_all(m_Folder);
}

void AnyFinger::Start()
{
    m_Game = std::make_unique<Driver>(m_Options);
    m_Game->Allow("刷新排行失败"); // nobody promises him a server

    // Set for each driver, since a restart makes a new one. utc must be the moment at which
    // RealTime was zero, or the cloud's time would jump.
    m_Game->OnFrame = [this] {
        if (m_Cloud)
            m_Cloud->SetTime(m_Options.utc + Clock::RealTime()); // whatever his own clock says
    };
}

void AnyFinger::OwnSomethingOfEverything()
{
    CurrencyManager& store = CurrencyManager::Instance();
    const auto some = [this](const auto& rows, const auto& give) {
        for (const auto& row : rows)
            if (Happens(0.6))
                give(row);
    };
    const auto& tables = *GameEntry::DataTable;
    some(tables.GetDataTable<DRCardHero>()->Rows(),
         [&](const auto& card) { store.AddCardBuyCount(card.Id, 1 + UpTo(60)); });
    some(tables.GetDataTable<DRSkillInfo>()->Rows(),
         [&](const auto& skill) { store.AddSkillBuyCount(skill.Id, 1 + UpTo(60)); });
    some(tables.GetDataTable<DRRune>()->Rows(), [&](const auto& rune) { store.SaveRuneLevel(rune.Id, 1); });
    some(tables.GetDataTable<DRHeroEquipmentInfo>()->Rows(), [&](const auto& thing) {
        // Both counts start equal: no copy has been used yet.
        const int copies = 1 + UpTo(30);
        store.AddHeroEquipment({.id = thing.Id, .buyCount = copies, .remainBuyCount = copies});
    });
    const Given given(*m_Game);
    int slot = 1;
    // The first three heroes he gets take slots 1 to 3; the later ones are given 0.
    some(tables.GetDataTable<DRHeroInfo>()->Rows(),
         [&](const auto& hero) { given.Hero(hero.Id, 3 + UpTo(2), slot <= 3 ? slot++ : 0); });
    store.AddBattleIn(20 + UpTo(200));
    store.AddBattleWin(10 + UpTo(100));
    store.RestoreKingLev(UpTo(40));
    // A power of ten between 1 and 1e12, so that small sums turn up as well as huge ones.
    store.RestoreCoins(std::pow(10, UpTo(12)));
    store.RestoreDiamonds(UpTo(100000));
    store.RestoreBottles(UpTo(1000));
    store.RestoreYellowBottles(UpTo(1000));
    store.RestoreRedBottles(UpTo(1000));
    store.RestoreDovelBottles(UpTo(1000));
    store.RestoreBell(UpTo(1000));
    store.AddAdsCard(UpTo(5));
    store.RestoreRushLevel(RushKind::Zombie, 1 + UpTo(20));
    store.RestoreRushLevel(RushKind::Rome, 1 + UpTo(20));
    store.RestoreRushLevel(RushKind::Boss, 1 + UpTo(20));
    store.RestoreZombieRushKeys(UpTo(5));
}

void AnyFinger::Note(const std::string& step)
{
    // Beyond 40 steps the oldest is dropped; with TAPS_LOG set each step is also printed as it
    // comes.
    m_Steps.push_back(fmt::format("{:8.1f} s  {}", Clock::RealTime(), step));
    if (std::getenv("TAPS_LOG"))
        fmt::print("{}\n", m_Steps.back());
    if (m_Steps.size() > 40)
        m_Steps.pop_front();
}

std::string AnyFinger::LastSteps() const
{
    return fmt::format("{}", fmt::join(m_Steps, "\n"));
}

void AnyFinger::ExpectNoDebts() const
{
    if (!GameEntry::Setting)
        return; // it is about to start
    CurrencyManager& store = CurrencyManager::Instance();
    const std::initializer_list<std::pair<const char*, double>> purses = {
        {"coins", store.GetCoins()},
        {"diamonds", store.GetDiamonds()},
        {"blue bottles", store.GetBottles()},
        {"yellow bottles", store.GetYellowBottles()},
        {"red bottles", store.GetRedBottles()},
        {"dovel bottles", store.GetDovelBottles()},
        {"trophies", store.GetTrophy()},
        {"bells", store.GetBell()},
        {"film tickets", store.GetAdsCard()},
        {"keys of the dead", store.GetZombieRushKeys()},
        {"keys of the ruins", store.GetRomeRushKeys()},
        {"keys of the giants", store.GetBossRushKeys()},
    };
    for (const auto& [name, amount] : purses)
        if (!(amount >= 0)) // no number is none either
            throw std::runtime_error(fmt::format("he has {} {}", amount, name));
}

// --- what he does without thinking -----------------------------------------------------------------------------------

void AnyFinger::Play(int taps)
{
    static constexpr const char* nonsense[] = {"7", "-3", "999999999999", "Ünal 🙂", " ", "'; DROP TABLE x; --"};
    for (int tap = 0; tap < taps; ++tap) {
        // The first three cases have chances of their own. Of the 100 values, 66 then tap, 12 look
        // for a way out, 8 use two fingers, 4 drag and 7 move the world; 97 restarts one time in
        // five, and 98 and 99 just wait. During a battle the 12 fall through to the two fingers,
        // which then have 20.
        const int what = UpTo(99);
        if (InputField::Focused() && Happens(0.3))
            Type(nonsense[UpTo(std::size(nonsense) - 1)]);
        else if (m_Game->Find("EnterButton") && Happens(0.3))
            SignIn();
        else if (m_Cloud && Happens(0.02))
            GoToAccount();
        else if (what < 66)
            Tap();
        else if (what < 78 && !IsFighting())
            BeSensible();
        else if (what < 86)
            TapWithTwoFingers();
        else if (what < 90)
            Drag();
        else if (what < 97)
            MoveTheWorld();
        else if (what < 98 && Happens(0.2))
            StartAnew();
        Wait();
        ExpectNoDebts();
        if (FrameLoop::IsQuitting())
            StartAnew();
        // The last tap is followed by this in any case, so a run that ends well has shown a way
        // into battle from wherever it stood.
        if (Happens(0.01) || tap == taps - 1)
            GoIntoBattle();
    }
}

Vec2 AnyFinger::SomePlace()
{
    if (Happens(0.85)) {
        std::vector<const SceneObject*> objects = Tappable();
        // Shuffled first and then sorted stably, so chance decides among equals. The count is
        // divided by 4: a name tapped up to 3 times goes ahead of one tapped 4 to 7 times, which
        // gives rarely seen buttons their turn. Objects of one name share a count.
        std::ranges::shuffle(objects, m_Dice);
        std::ranges::stable_sort(objects, {},
                                 [this](const SceneObject* object) { return m_Tapped[object->Name()] / 4; });
        for (const SceneObject* object : objects)
            if (Touch::CanTap(*object) && (object->Name() != "exitButton" || Happens(0.1))) {
                ++m_Tapped[object->Name()];
                return Touch::MiddleOf(*object);
            }
    }
    // Also reached when nothing can be tapped.
    return {static_cast<float>(UpTo(Window::Width() - 1)), static_cast<float>(UpTo(Window::Height() - 1))};
}

void AnyFinger::TapAt(Vec2 place, int frames)
{
    Touch::Press(First, place);
    m_Game->Frames(frames);
    Touch::Release(First);
    m_Game->Frames(1);
}

void AnyFinger::Tap()
{
    // Found once for all the taps, so a second one hits whatever the first has brought up there.
    // The name is noted before a tap can change it.
    const Vec2 place = SomePlace();
    const int times = Happens(0.2) ? 2 + UpTo(1) : 1;
    Note(fmt::format("taps {} {}", NameAt(place), times > 1 ? fmt::format("{} times", times) : ""));
    for (int i = 0; i < times; ++i) {
        TapAt(place, 1 + UpTo(3));
        m_Game->Frames(UpTo(5));
    }
}

void AnyFinger::TapWithTwoFingers()
{
    const Vec2 one = SomePlace();
    Vec2 other = SomePlace();
    // One more roll and no loop, so both fingers may still end up on the same spot.
    if (other == one)
        other = SomePlace(); // two thumbs seldom want the same
    Note(fmt::format("taps {} and {} at once", NameAt(one), NameAt(other)));
    Touch::Press(First, one);
    Touch::Press(Second, other);
    m_Game->Frames(UpTo(3));
    Touch::Release(First);
    Touch::Release(Second);
    m_Game->Frames(1);
}

void AnyFinger::Drag()
{
    const Vec2 from = SomePlace(), to = SomePlace();
    const int frames = 1 + UpTo(30);
    Note(fmt::format("drags {} to {}", NameAt(from), NameAt(to)));
    Touch::Press(First, from);
    // Counts from 1, so that the last step is at the goal: with 4 frames he passes a quarter, a
    // half and three quarters and is there.
    for (int frame = 1; frame <= frames; ++frame) {
        Touch::Move(First, Lerp(from, to, static_cast<float>(frame) / static_cast<float>(frames)));
        m_Game->Frames(1);
    }
    Touch::Release(First);
    m_Game->Frames(1);
}

void AnyFinger::Type(const std::string& text)
{
    Note(fmt::format("types '{}'", text));
    // Needs a focused field, which both callers check. The length is taken once, before erasing
    // shortens the text.
    for (size_t left = InputField::Focused()->Content().size(); left > 0; --left)
        InputField::Erase();
    InputField::Type(text);
}

void AnyFinger::GoToAccount()
{
    Note("goes to the account");
    // A button that cannot be tapped is passed over, so he may get only part of the way.
    for (const char* button :
         {"settingObj", "ConnectAccount", "loginButton", Happens(0.5) ? "NewButton" : "AnotherButton"})
        if (m_Game->TapIfPossible(button))
            m_Game->Wait(1);
}

// Chance alone would hardly ever get in.
void AnyFinger::SignIn()
{
    // Two addresses share one password, so that a later sign-in can meet the account of an earlier
    // one.
    const char* address = Happens(0.7) ? "anna@example.org" : "bert@example.org";
    for (const auto& [field, text] : {std::pair("AddressInput", address), {"PasswordInput", "a long password"}})
        if (m_Game->TapIfPossible(field) && InputField::Focused())
            Type(text);
    Note("signs in");
    m_Game->TapIfPossible("EnterButton");
}

void AnyFinger::Wait()
{
    const int kind = UpTo(99);
    // Three in four waits last up to 20 frames, one in five up to 180 and one in twenty up to
    // 1800.
    const int frames = kind < 75 ? UpTo(20) : kind < 95 ? UpTo(180) : UpTo(1800);
    m_Game->Frames(frames);
}

// Clock, network and window are not the player's alone.
void AnyFinger::MoveTheWorld()
{
    switch (UpTo(5)) {
    case 0: {
        const bool isOn = !Reachability::IsReachable();
        Note(isOn ? "finds a network" : "loses the network");
        Reachability::Set(isOn);
        break;
    }
    case 1: {
        static constexpr double jumps[] = {-400 * Day, -Day, -3 * Hour, Hour, Day, 7 * Day, 400 * Day};
        const double jump = jumps[UpTo(std::size(jumps) - 1)];
        Note(fmt::format("sets the clock by {} hours", jump / Hour));
        // Counts from the player's present clock, so jumps add up until the next case puts it
        // right.
        Clock::SetUtc(Clock::UtcNow() + jump);
        break;
    }
    case 2:
        Note("sets the clock right");
        Clock::SetUtc(m_Options.utc + Clock::RealTime());
        break;
    case 3: {
        const double sleep = UpTo(30) * Hour;
        Note(fmt::format("shuts the machine for {} hours", sleep / Hour));
        FrameLoop::Run(sleep, false, true);
        break;
    }
    case 4:
        if (m_Cloud) {
            static constexpr const char* lines[] = {"sound", "sound", "silent", "garbage", "error", "cut", "lost"};
            // Sound stands twice in the list, so two of seven draws mend the line.
            const char* line = lines[UpTo(std::size(lines) - 1)];
            Note(fmt::format("has a line that is {}", line));
            m_Cloud->SetLine(line);
            HttpRequest::Patience /= 20; // a run would do little else than wait
        }
        break;
    case 5: {
        const int frames = UpTo(300);
        Note("minimises the window");
        // Fingers are lifted and the store is saved before the frames run unseen, at most 300 of
        // 1/30 second, which is ten seconds.
        Touch::ReleaseAll();
        Store::Save();
        for (int frame = 0; frame < frames; ++frame)
            FrameLoop::RunUnseen(1.0 / 30, true);
        break;
    }
    }
}

void AnyFinger::StartAnew()
{
    if (m_Cloud && Happens(0.4)) {
        Note("takes the other device");
        // Goes back and forth between two data folders while the cloud stays the same, as with two
        // devices of one player.
        m_Options.data = m_Options.data == m_Folder ? m_Folder + "/other" : m_Folder;
    } else
        Note("starts the game anew");
    // Both times are read before the old driver goes, and that one is gone before Start makes
    // another. The new game starts at the true time and gets the player's own clock at the end, so
    // a shifted clock outlasts the restart.
    const double now = Clock::UtcNow(), trueTime = m_Options.utc + Clock::RealTime();
    m_Options.network = Reachability::IsReachable();
    m_Game.reset();
    m_Options.utc = trueTime;
    // Zero stands for no server time and has to stay zero.
    m_Options.server = m_Options.server > 0 ? trueTime : 0;
    m_Options.newcomer = true; // what he knows is saved
    Start();
    Clock::SetUtc(now);
}

// --- what he does when he wants to go on -----------------------------------------------------------------------------

void AnyFinger::GoIntoBattle()
{
    // 1000 tries with half a second each give him at least 500 seconds of game time before he
    // counts as stuck.
    constexpr int patience = 1000;
    constexpr double reaction = 0.5;
    Note("wants to go on");
    bool hasStarted = false; // a server that does not answer delays the battle by a second
    for (int tries = 0; tries < patience; ++tries) {
        m_Game->Wait(reaction);
        // A battle that was already running does not count: StartBtn must have been tapped here
        // first.
        if (hasStarted && IsFighting())
            return;
        // From try 101 on each round sleeps 50 ms, in all about 45 real seconds.
        if (m_Cloud && tries > patience / 10) // an answer that never comes is given up after true seconds
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
        if (FrameLoop::IsQuitting())
            StartAnew();
        if (!m_Game->TapIfPossible("StartBtn")) {
            BeSensible();
            continue;
        }
        Note("taps StartBtn");
        hasStarted = true;
    }
    throw std::runtime_error("no way leads into the next battle");
}

// Whoever wants to get out looks for these words, the first ones first. Where there are none he tries what there is.
void AnyFinger::BeSensible()
{
    static constexpr std::string_view ways[] = {"LevelExitForm/ConfirmButton",
                                                "close",
                                                "cancel",
                                                "BackButton",
                                                "continue",
                                                "finish",
                                                "ok",
                                                "confirm",
                                                "_btn",
                                                "exitButton",
                                                "_missionButton",
                                                "spawnButton"};
    // A word with a slash is sought in the whole path, any other just in its last part, both
    // regardless of case: close fits ScoreForm/closeButton, but not ScoreForm/Title if the form
    // were called CloseForm.
    const auto isSaid = [](const std::string& path, std::string_view word) {
        const auto isSame = [](char one, char other) { return std::tolower(one) == std::tolower(other); };
        const size_t from = word.find('/') != word.npos ? 0 : path.rfind('/') + 1;
        return !std::ranges::search(std::string_view(path).substr(from), word, isSame).empty();
    };
    const std::string lit = m_Game->Lit();
    std::vector<const SceneObject*> objects = Tappable();
    std::erase_if(objects, [](const SceneObject* object) { return !Touch::CanTap(*object); });
    std::ranges::shuffle(objects, m_Dice);
    // Ranks by the first word that fits: 0 for the way out of a level, 1 for close, and 12, the
    // length of the list, when none does. What Lit names goes before them all with -1. The shuffle
    // above leaves ties to chance, so he does not try the same thing for ever.
    std::ranges::stable_sort(objects, {}, [&](const SceneObject* object) {
        const std::string path = object->Path();
        if (path == lit)
            return -1l;
        return std::ranges::find_if(ways, [&](std::string_view word) { return isSaid(path, word); }) - ways;
    });
    if (objects.empty())
        return;
    Note(fmt::format("taps {}", objects.front()->Path()));
    TapAt(Touch::MiddleOf(*objects.front()), 3);
}

} // namespace Corvane
