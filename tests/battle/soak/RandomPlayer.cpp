/*
 * Plays one random battle after another through the real screens. Fight picks a stage, starts a
 * main level or a rush, and then goes frame by frame: it sends units, casts, takes cards and
 * perhaps leaves, until the store counts one more win or defeat, and then taps its way back to the
 * main screen. The choices made here come from one generator, so a draw that is added, dropped or
 * moved changes everything that follows for the same seed. Fight must begin on the main screen,
 * which the constructor waits for and each fight restores.
 */
#include "battle/soak/RandomPlayer.h"

#include "battle/GameManager.h"
#include "battle/buffs/BattleBuffRuntimeManager.h"
#include "battle/food/PlayerManager.h"
#include "battle/screens/BattleHero.h"
#include "battle/skills/UseBattleSkill.h"
#include "datatables/BattleTables.h"
#include "driver/Given.h"
#include "engine/base/Clock.h"
#include "engine/ui/Touch.h"
#include "heroes/HeroManager.h"
#include "skills/SkillShop.h"
#include "state/CurrencyManager.h"

#include <array>
#include <fmt/format.h>

namespace Corvane
{
namespace
{

// In seconds of game time. From 600 on he tries to leave in each frame, which gives him 300 more
// before Fight gives up with an exception.
constexpr double Patience = 600, LongestBattle = 900; // where nobody gains ground he goes home
constexpr std::array Rushes{LevelType::ZombieLevel, LevelType::RomeLevel, LevelType::BossLevel,
                            LevelType::ChristmasLevel};
constexpr engine::Vec2 BesideAGuide{540, 700};

// The top bar, the king who moves in it, the chest that stirs and two countdowns are there from the start, and so they
// are no remains of a battle.
constexpr int Coin = 2, KingHead = 43, Idle = 53, Season = 30, Ranking = 48;
constexpr int Leaving = 14;

// Victories and defeats together, so the sum moves whichever way a battle ends. Fight compares it
// with the value from before the start.
int BattlesOver()
{
    return CurrencyManager::Instance().GetBattleWin() + CurrencyManager::Instance().GetBattleFail();
}

} // namespace

RandomPlayer::RandomPlayer(uint32_t seed)
    : game({.seed = seed, .open = {Coin, KingHead, Idle, Season, Ranking, Leaving}}), m_Chance(seed)
{
    game.Until("StartBtn", 30);
    HeroManager::BuyHero4GM(1, 1); // else he would have to choose one first
}

void RandomPlayer::ChooseStage()
{
    CurrencyManager& store = CurrencyManager::Instance();
    // One draw for both, so the two sides are of the same age.
    store.playerChapter = store.enemyChapter = Between(1, Given::LastChapter());
    store.enemyBuilding = store.enemyBuildingCur = Between(1, 6);
    // At most one building apart, and kept within 1 to 6: against building 6 a draw of +1 still
    // gives 6.
    store.playerBuilding = std::clamp(store.enemyBuilding + Between(-1, 1), 1, 6);
    store.SetPlayerEnabled(2, true); // else a hand leads him to cheaper victories
    store.SetPlayerEnabled(3, true);
    // The store was written directly, so those who listen for the return to the main screen are
    // told by hand, and get a second to react.
    GameManager::OnReturnMain.Raise();
    game.Wait(1);
}

// The hand that leads whoever has fallen behind to the upgrades goes when he taps beside it.
void RandomPlayer::StartMainLevel()
{
    // Asked again and again by Until: each failed try taps beside the hand once, and the next one
    // finds the button if that has helped.
    const auto starts = [this] {
        if (game.TapIfPossible("StartBtn"))
            return true;
        game.TapAt(BesideAGuide);
        return false;
    };
    game.Until(starts, 10, "no battle can be started");
}

// At any level of its ladder, and without its screen.
void RandomPlayer::StartRush(LevelType level)
{
    CurrencyManager& store = CurrencyManager::Instance();
    // One level for three ladders, while the counter below has a range of its own. All are set
    // whatever the kind of rush, so each rush takes the same number of draws.
    store.GetRush(RushKind::Zombie).levelCur = store.GetRush(RushKind::Rome).levelCur =
        store.GetRush(RushKind::Boss).levelCur = Between(1, 202);
    store.activityRushLevelCur = Between(10001, 10003);
    // The kind has to be known before the level starts.
    GameManager::Instance()->SetCurLevelType(level);
    GameManager::Instance()->LevelStartNow();
}

void RandomPlayer::Send()
{
    const DRPlayer& unit = *CurrencyManager::Instance().GetPlayerIndex(Between(1, 3));
    PlayerManager::Instance()->SpawnPlayerPrefab(unit, 0);
}

// From the button or by a card, whether or not he has it.
void RandomPlayer::UseSkillOrHero()
{
    // One draw from 1 to 27: up to 18 it is a skill, above that a hero, so 20 sends hero 2.
    constexpr int skills = 18, heroes = 9;
    // Set before the cast, so that whoever watches the frame no longer expects untouched units.
    m_HasUsedSkills = true;
    const int id = Between(1, skills + heroes);
    if (id > skills)
        BattleHero::Send(id - skills);
    else if (Between(1, 2) == 1)
        UseBattleSkill(SkillCast::ByPlayer(SkillOf(id)));
    else
        BattleBuffRuntimeManager::ExecuteInstantSkill(SkillOf(id),
                                                      SkillShop::GetSkillDO(id)->StrengthAt(Between(1, 20)),
                                                      static_cast<BattleBuffQuality>(Between(1, 4)));
}

void RandomPlayer::Leave()
{
    // Leaving takes two taps and so at least two calls. The first finds no form and taps the exit
    // button; a later one finds the question open and confirms it.
    if (!game.TapIfPossible("LevelExitForm/ConfirmButton"))
        game.TapIfPossible("exitButton");
}

void RandomPlayer::Fight(const std::function<void()>& watch)
{
    ChooseStage();
    const bool sendsNobody = Between(1, 8) == 1;
    // Between 0.25 and 8 seconds, spread evenly over the powers of two: pauses of 0.25 to 0.5 are
    // as frequent as those of 4 to 8.
    const double pause = std::pow(2, Between(-2.0, 3.0));
    const CurrencyManager& store = CurrencyManager::Instance();
    // Two out of three are main levels. The second draw happens for a rush only.
    const auto level = Between(1, 3) > 1 ? LevelType::MainLevel : Rushes[Between(0, 3)];
    // Written before the start, so that a failure in the middle of the battle can already quote
    // it. Where nobody is sent, the pause reads 900.00.
    m_LastBattle = fmt::format("level kind {}, {}-{} from building {}-{}, a unit every {:.2f} s",
                               static_cast<int>(level), store.enemyChapter, store.enemyBuildingCur, store.playerChapter,
                               store.playerBuilding, sendsNobody ? LongestBattle : pause);

    // Must be read before the battle starts, or an early end would go unnoticed.
    const int before = BattlesOver();
    if (level == LevelType::MainLevel)
        StartMainLevel();
    else
        StartRush(level);
    const double start = engine::Clock::GameTime();
    // One in five leaves after 5 to 60 seconds, the others when their patience ends.
    const double leaves = start + (Between(1, 5) == 1 ? Between(5.0, 60.0) : Patience);
    // The first unit is due at once, the first skill after 3 seconds at the earliest. Until then a
    // watcher can see units that no skill has touched.
    double next = start, nextSkill = start + Between(3.0, 15.0);
    m_HasUsedSkills = false;
    while (BattlesOver() == before) {
        if (engine::Clock::GameTime() - start > LongestBattle)
            throw std::runtime_error("the battle does not end: " + m_LastBattle);
        if (!sendsNobody && !GameManager::IsBattleEnd() && engine::Clock::GameTime() >= next) {
            Send();
            // Counted from when the unit was due and not from now, so the mean stays at `pause`
            // even when several fall due within one frame; they then follow one per frame.
            next += Between(0.0, 2 * pause);
        }
        if (!GameManager::IsBattleEnd() && engine::Clock::GameTime() >= nextSkill) {
            UseSkillOrHero();
            nextSkill += Between(0.0, 8.0);
        }
        // A card changes units as a skill does, but only one that was really taken counts.
        if (BattleBuffRuntimeManager::IsWaitingForSelection() && game.ChooseCard(Between(1, 3)))
            m_HasUsedSkills = true;
        // No flag ends this: it is repeated until the battle is over, since one call does not
        // finish the job.
        if (engine::Clock::GameTime() >= leaves)
            Leave();
        if (GameManager::IsBattleEnd())
            game.TapIfPossible("LevelCompleteForm/ConfirmButton");
        // The frame comes first, so the watcher sees its result, including that of the frame in
        // which the battle is counted.
        game.Frames(1);
        watch();
    }
    game.Wait(3);
    game.TapIfPossible("CloseButton"); // a rush leads back to its own screen
    game.Wait(1);
    game.TapIfPossible("_missionButton");
    if (game.TapIfPossible("BuyCoinForm/CloseButton")) // an offer, once
        game.Gone("BuyCoinForm", 2);
    // That the button exists is not enough, it must be within reach. As long as something covers
    // it, each try closes one thing, and taps beside the hand only if there was none to close.
    const auto isFree = [this] {
        const engine::SceneObject* start = game.Find("StartBtn");
        if (start && engine::Touch::CanTap(*start))
            return true;
        if (!game.TapIfPossible("DailyGuideForm/m_CancelButton") && !game.TapIfPossible("m_ContinueButton") &&
            !game.TapIfPossible("m_FinishButton")) // of the story's end
            game.TapAt(BesideAGuide);
        return false;
    };
    game.Until(isFree, 10, "the main screen is not back");
}

} // namespace Corvane
