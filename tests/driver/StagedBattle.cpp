/*
 * Puts a main level straight into battle and measures how it goes, and can spread such
 * measurements over several processes. Begin() has to run before the other methods: it prepares
 * the saved state, waits for the main scene, starts the level and notes the time from which
 * Seconds() and IsOver() count.
 */
#include "driver/StagedBattle.h"

#include "battle/GameManager.h"
#include "battle/bases/BaseHealth.h"
#include "battle/bases/BaseManager.h"
#include "battle/buffs/BattleBuffRuntimeManager.h"
#include "engine/base/Clock.h"
#include "state/CurrencyManager.h"

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <sys/wait.h>
#include <unistd.h>

using namespace Corvane;

namespace
{

// A blow may take more health than is left: -5 of 100 counts as 0, not as -0.05.
template <class Base>
double ShareLeft(const Base& base)
{
    const auto* health = base->Object().template Get<BaseHealth>();
    return std::max(0.0, health->currentHealth / health->maxHealth);
}

} // namespace

// "2-4" is cut at the dash into chapter 2 and building 4. Without a dash both take the whole text,
// so "3" means 3 and 3.
Stage Stage::Read(std::string_view place, std::string_view food)
{
    const size_t dash = place.find('-');
    return {Number(place.substr(0, dash)), Number(place.substr(dash + 1)), Number(food)};
}

StagedBattle::StagedBattle(const Stage& stage, uint64_t seed) : driver({.seed = seed}), m_Stage(stage) {}

// The state is written before the scene is awaited, and `prepare` runs after the defaults so that
// it can overwrite them.
void StagedBattle::Begin(const std::function<void(const Given&)>& prepare)
{
    const Given given(driver);
    given.Stage(m_Stage.chapter, m_Stage.building);
    given.Camp(m_Stage.chapter, m_Stage.building);
    CurrencyManager& store = CurrencyManager::Instance();
    store.SetPlayerEnabled(2, true);
    store.SetPlayerEnabled(3, true);
    store.SaveFoodAmount(m_Stage.food);
    prepare(given);
    BattleBuffRuntimeManager::IsBattleBuffFeatureEnabled = false;
    driver.Until([] { return GameManager::Instance() != nullptr; }, 20, "the main scene did not load");
    driver.Gone("StartForm", 20);
    driver.Wait(2);
    // These windows may or may not be there, so a missing one is no failure.
    for (const char* opensByItself : {"SeasonDescForm/Go", "BuyCoinForm/CloseButton"})
        driver.TapIfPossible(opensByItself);
    GameManager::Instance()->SetCurLevelType(LevelType::MainLevel);
    GameManager::Instance()->LevelStartNow();
    // Taken after the start, so loading and waiting don't count.
    m_Start = engine::Clock::GameTime();
}

// A battle that stays undecided ends after 400 seconds of game time, so a measurement can't hang
// on a stalemate.
bool StagedBattle::IsOver() const
{
    constexpr double longest = 400;
    return GameManager::Instance()->IsBattleDecided() || Seconds() >= longest;
}

double StagedBattle::Seconds() const
{
    return engine::Clock::GameTime() - m_Start;
}

double StagedBattle::OwnHouse()
{
    return ShareLeft(BaseManager::Instance()->PlayerBase);
}

double StagedBattle::EnemyHouse()
{
    return ShareLeft(BaseManager::Instance()->EnemyBase);
}

// Never throws: "12ab" gives 12, and an empty text or one without leading digits gives 0.
int Number(std::string_view text)
{
    int number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

void RunSideBySide(const std::vector<std::function<void()>>& jobs)
{
    constexpr int atOnce = 3;
    int running = 0;
    for (const auto& job : jobs) {
        // A child gets a copy of the buffer, so text still in it would be printed twice.
        std::fflush(stdout);
        // With five jobs the fourth waits here until any of the first three has ended.
        if (running == atOnce) {
            wait(nullptr);
            --running;
        }
        ++running;
        if (fork() != 0)
            continue;
        job();
        std::fflush(stdout);
        // Leaves without the exit handlers and static destructors inherited from the parent; hence
        // the flush just before.
        _exit(0);
    }
    // wait() gives -1 once no child is left.
    while (wait(nullptr) > 0) {
    }
}
