#include "battle/GFPlayerManager.h"
#include "battle/GameManager.h"
#include "battle/soak/RandomPlayer.h"
#include "battle/units/BaseCharacter.h"
#include "core/GameEntry.h"
#include "engine/base/Clock.h"
#include "engine/scene/World.h"
#include "state/CurrencyManager.h"

#include <cstdlib>
#include <gtest/gtest.h>
#include <limits>
#include <map>

namespace Corvane
{
namespace
{

template <class T>
size_t CountActive()
{
    size_t count = 0;
    engine::World::Root().ForEachBelow<T>([&](const T& one) { count += one.IsActiveAndEnabled(); });
    return count;
}

// What a battle must not leave behind.
std::map<std::string, size_t> Remains()
{
    return {{"entities", GameEntry::Entity->GetAllLoadedEntities().size()},
            {"soldiers", GFPlayerManager::PlayerCount()},
            {"routines", engine::Routines::Count()},
            {"bodies", CountActive<engine::Body>()},
            {"shapes", CountActive<engine::Collider>()},
            {"OnPlayerDeath", CurrencyManager::OnPlayerDeath.Count()},
            {"OnBattleSkillFreeze", CurrencyManager::OnBattleSkillFreeze.Count()},
            {"OnBattleSkillMorale", CurrencyManager::OnBattleSkillMorale.Count()},
            {"OnBattleSkillPush", CurrencyManager::OnBattleSkillPush.Count()},
            {"OnBattleCoinUpgrade", CurrencyManager::OnBattleCoinUpgrade.Count()},
            {"OnLevelStart", GameManager::OnLevelStart.Count()},
            {"OnBattleWin", GameManager::OnBattleWin.Count()},
            {"OnReturnMain", GameManager::OnReturnMain.Count()}};
}

// Looks for units that neither fight nor get on: held up by a crowd, or forgotten by a flag.
class Idlers
{
public:
    void Look()
    {
        constexpr double longest = 6;
        constexpr float step = 0.3f;
        if (GameManager::IsBattleEnd())
            return;
        const double now = engine::Clock::GameTime();
        for (const auto& entity : GameEntry::Entity->GetAllLoadedEntities()) {
            const auto* unit = entity->Object().Get<BaseCharacter>();
            if (!unit)
                continue;
            const engine::Vec2 place = unit->Object().Position().XY();
            Seen& seen = m_Seen.try_emplace(entity->EntityId(), Seen{place, now}).first->second;
            if (unit->IsAttacking() || (place - seen.place).Length() > step)
                seen = {place, now};
            if (now - seen.since < longest)
                continue;
            ADD_FAILURE() << unit->Object().Name() << " stands about at " << place.x << ", " << place.y;
            seen.since = std::numeric_limits<double>::max();
        }
    }

private:
    struct Seen
    {
        engine::Vec2 place;
        double since;
    };
    std::map<int, Seen> m_Seen;
};

// SOAK_BATTLES=200 fights two hundred; it takes some minutes with the sanitizers.
TEST(Soak, EveryBattleEndsAndLeavesNothingBehind)
{
    const char* wanted = std::getenv("SOAK_BATTLES");
    const int battles = wanted ? std::atoi(wanted) : 6;
    const auto rest = [](Driver& game) { game.Wait(8); }; // the coins fly home
    for (int fought = 0, seed = 1; fought < battles; ++seed) {
        RandomPlayer player(seed);
        rest(player.game);
        const auto before = Remains();
        for (int i = 0; i < 25 && fought < battles; ++i, ++fought) {
            Idlers idlers;
            player.Fight([&] { idlers.Look(); });
            rest(player.game);
            ASSERT_EQ(Remains(), before) << "after " << player.LastBattle();
            ASSERT_FALSE(testing::Test::HasFailure()) << "in " << player.LastBattle();
        }
    }
}

} // namespace
} // namespace Corvane
