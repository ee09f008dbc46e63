/*
 * Plays dungeons and stages through the buttons on the screen and learns from the outcome how to
 * fight. FightStage and PlayDungeon find the way in and hand over to Fight, which acts in short
 * rounds until the main screen is back. In each round of battle Send looks at the field, asks the
 * rule at m_Rule for the next soldier and keeps the state of both houses. FightStage reads those
 * figures afterwards for the diary and for Learn, which picks the rule for the next battle.
 */
#include "journey/Traveller.h"

#include "battle/GameManager.h"
#include "battle/entities/SunDrops.h"
#include "driver/FieldOfBattle.h"
#include "engine/base/Clock.h"
#include "engine/scene/World.h"
#include "engine/ui/Touch.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"

#include <algorithm>
#include <array>
#include <fmt/format.h>

namespace Corvane
{
// --- dungeons -------------------------------------------------------------------------------------------------------

void Traveller::PlayDungeons()
{
    // Keys and films are handed over as functions because their numbers change while he plays and
    // are read anew for each attempt.
    if (Store().IsActivityOpen())
        PlayDungeon(
            "ZombieRush", [] { return Store().GetZombieRushKeys(); },
            [] { return Store().GetRush(RushKind::Zombie).video; });
    if (Store().IsRomeOpen())
        PlayDungeon(
            "RomeRush", [] { return Store().GetRomeRushKeys(); }, [] { return Store().GetRush(RushKind::Rome).video; });
    if (Store().IsBossOpen())
        PlayDungeon(
            "BossRush", [] { return Store().GetBossRushKeys(); }, [] { return Store().GetRush(RushKind::Boss).video; });
    Open("_missionButton");
}

// A new level is tried first. Whoever has lost there goes back to the last one, which pays as well.
void Traveller::PlayDungeon(const std::string& name, int (*keys)(), int (*films)())
{
    const std::string form = name + "Form";
    const auto canEnter = [&] {
        return keys() > 0 || (films() > 0 && (m_Habits.offers || (name == "ZombieRush" && Store().GetAdsCard() > 0)));
    };
    // Defeats add up over the whole visit and a victory does not clear them: after the first he
    // stays one level below the newest, after the second he leaves.
    for (int lost = 0; canEnter() && lost < 2;) {
        Open("_dungeonsButton");
        if (!Tap(fmt::format("{}/Offer/m_EnterButton", name), 1) && !Tap(fmt::format("m_{}Obj/m_EnterButton", name), 1))
            return diary.Fault("no way into " + name);
        while (Tap(form + "/m_RightBtn", 0.2)) {
        }
        if (lost > 0 && !Tap(form + "/m_LeftBtn"))
            return;
        // A victory is told by a key that is gone. With 3 keys, 2 are left after it; with none,
        // the film's key counts as 1 and 0 are left. After a defeat the number has not fallen.
        const int before = std::max(keys(), 1); // a film brings one
        bool isOpen = false;
        Count(name, [&] {
            const std::string door = form + "/m_EnterButton";
            isOpen = keys() > 0 ? Tap(door, 1) : TakeForFilm(door);
            // The door may lead straight into the battle or leave the form open, and only the
            // former calls for a fight.
            if (!CanSee(form) || CanSee("spawnButton"))
                Fight();
            TurnPrizes();
        });
        if (!isOpen)
            return; // nothing is left to win there
        const bool hasWon = keys() < before;
        lost += !hasWon;
        diary.WriteDungeon(hasWon);
    }
}

// --- stages ---------------------------------------------------------------------------------------------------------

bool Traveller::FightStage(bool again)
{
    Open("_missionButton");
    while (Tap("RightBtn", 1)) {
    }
    // There he earns what soldiers and homes cost.
    if ((again || (m_LostAlone > 0 && !Store().GetPlayerEnabled(2))) && !Tap("LeftBtn", 1) && again)
        return false;
    // Chapter 2, building 3 is 203, so % 100 gives the building and / 100 the chapter, and homes
    // and stages can be compared as numbers.
    const int home = Store().GetPlayerChapter() * 100 + Store().GetPlayerBuild();
    // The flag is cleared by the first stage after a move, with or without a picture; only an
    // age's first and last home get one.
    if (std::exchange(m_IsNewHome, false) && (home % 100 == 1 || home % 100 == PlayerState::BuildingsInChapter)) {
        m_Album = fmt::format("{:04}", home);
        Picture(m_Album + "-home");
    }

    // The count of victories is taken before the battle, since a victory is recognised afterwards
    // by its rise.
    const int stage = Store().GetEnemyChapter() * 100 + Store().GetEnemyBuildCur(), won = Store().GetBattleWin();
    const int soldiers = 1 + Store().GetPlayerEnabled(2) + Store().GetPlayerEnabled(3);
    for (int attempts = 20; attempts > 0 && !CanSee("spawnButton"); --attempts)
        if (!Tap("StartBtn", 1))
            Open("_missionButton");
    if (!CanSee("spawnButton"))
        throw std::runtime_error("no way leads into the battle");
    const double start = engine::Clock::GameTime();
    Fight();
    const double seconds = engine::Clock::GameTime() - start;
    m_Game->Wait(2); // the coins fly home
    Settle();

    const bool hasWon = Store().GetBattleWin() > won;
    diary.Write({stage, home, soldiers, balance::Rules()[m_Rule].name, hasWon, seconds, m_TheirHouse, m_OwnHouse,
                 m_MinutesBefore + MinutesPlayed()});
    // A stage that is played again is in the diary, but it changes neither the counts of defeats
    // nor what he has learnt.
    if (again)
        return hasWon;
    m_LostAlone = hasWon || soldiers > 1 ? 0 : m_LostAlone + 1;
    // A defeat with fewer than three soldiers leaves this count as it is; only a victory sets it
    // back here.
    m_LostInARow = hasWon ? 0 : m_LostInARow + (soldiers == 3);
    if (soldiers == 3 && home >= stage) // whoever is a home behind loses anyhow
        Learn(stage / 100, hasWon);
    return hasWon;
}

// Each age asks for another way to play, and after his first defeat there somebody says which. He holds to it until it
// has failed him some times, and then goes on with whatever does best.
void Traveller::Learn(int age, bool hasWon)
{
    static constexpr std::array<std::string_view, 10> answers{"looks", "looks",   "line",  "charge", "each",
                                                              "storm", "counter", "turns", "tides",  "learnt"};
    constexpr double forgetting = 0.8, nearly = 0.7;
    std::vector<Memory>& memories = m_Learnt[age];
    // The first number over the second is his hope: 0.9 for "looks", 0.83 for the age's answer,
    // 0.3 for the rest. If "looks" loses with their house at 0.5, it falls to (0.72 + 0.35) / 1.8
    // = 0.59 and the answer takes over. The answer's greater weight lets it fall more slowly, to
    // 0.69, 0.60 and 0.54 in three such defeats, and then "looks" is ahead again.
    if (memories.empty())
        for (const balance::Rule& rule : balance::Rules())
            memories.push_back(rule.name == "looks"               ? Memory{0.9, 1}
                               : rule.name == answers.at(age - 1) ? Memory{2.5, 3}
                                                                  : Memory{0.3, 1});
    // The memories stand in the order of balance::Rules(), so m_Rule is an index into both.
    Memory& memory = memories[m_Rule];
    memory.success = memory.success * forgetting + (hasWon ? 1 : nearly * (1 - m_TheirHouse));
    memory.battles = memory.battles * forgetting + 1;
    const auto hope = [](const Memory& one) { return one.success / one.battles; };
    m_Rule = std::ranges::max_element(memories, {}, hope) - memories.begin();
}

void Traveller::Fight()
{
    constexpr double reaction = 0.4, middle = 45, longest = 400;
    const double start = engine::Clock::RealTime();
    // The wait is the loop's step, so each continue passes through it too and the game moves on
    // before he looks again.
    for (m_Sent = 0;; m_Game->Wait(reaction)) {
        if (engine::Clock::RealTime() > start + longest && Tap("exitButton")) // nobody gains ground
            Tap("LevelExitForm/ConfirmButton");
        // The film comes before the confirm button, which would close the form and the offer with
        // it.
        if (m_Habits.offers && CanSee("LevelCompleteForm") && TakeForFilm("LevelCompleteForm/videoBtn"))
            continue;
        if (Tap("LevelCompleteForm/ConfirmButton", 1))
            continue;
        if (CanSee("_missionButton") && !CanSee("LoadingForm"))
            return;
        if (const std::string lit = m_Game->Lit(); !lit.empty())
            Tap(lit, 0);
        if (CanSee("BattleBuffForm"))
            TakeChoice();
        else if (CanSee("spawnButton") && BaseManager::Instance() && !GameManager::Instance()->IsBattleDecided())
            Send();
        // Emptying m_Album as the name is used keeps it to one picture.
        if (!m_Album.empty() && engine::Clock::RealTime() > start + middle)
            Picture(std::exchange(m_Album, {}) + "-fight");
    }
}

// The best card, but none that ends an advance.
void Traveller::TakeChoice()
{
    // The first pass leaves out Petrify, even in gold, for a blue card of another kind; the second
    // takes it when nothing else can be tapped.
    for (const bool isAnyGood : {false, true})
        for (const char* quality : {"gold", "purple", "blue", "green"})
            for (int place = 0; place < 3; ++place) {
                const std::string card = fmt::format("Buff{}_Runtime_{}", quality, place);
                if (CanSee(card) && (isAnyGood || m_Game->TextOf(card + "/title") != "Petrify") && Tap(card, 0))
                    return;
            }
}

void Traveller::Send()
{
    constexpr size_t crowd = 6;
    static constexpr std::array cards{"spawnButton", "spawnButton2", "spawnButton3"};
    // Kept in each round, because FightStage needs the last figures when the battle is over.
    m_TheirHouse = StagedBattle::EnemyHouse();
    m_OwnHouse = StagedBattle::OwnHouse();
    if (const auto* sun = engine::World::FindActive<SunDrops>())
        Tap(sun->Object().Path(), 0);
    if (CanSee("FreeObj"))
        Tap("foodObj", 0);
    const balance::Field field = LookAtField();
    for (const char* hero : {"Hero1", "Hero2", "Hero3"})
        Tap(hero, 0);
    for (const char* skill : {"Skill1", "Skill2", "Skill3"})
        if (field.enemies.size() >= crowd)
            Tap(skill, 0);

    // The rule may ask for a soldier he does not have yet. If it wants 3 and only 2 is enabled, 2
    // is sent; the fighter needs no check.
    int next = balance::Rules()[m_Rule].next(field, m_Sent);
    while (next > balance::Fighter && !Store().GetPlayerEnabled(next))
        --next;
    const int food = BattleState::meatCount;
    // Only a tap that cost food counts as a soldier sent, so the rule's place in its sequence does
    // not run ahead.
    if (next != balance::Nobody && Tap(cards[next - 1], 0))
        m_Sent += BattleState::meatCount < food;
}

} // namespace Corvane
