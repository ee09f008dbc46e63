/*
 * Fights random battles in a row and looks for what they leave behind or leave hanging. During a
 * battle each frame is searched for units that stand about and, until the first skill, for looks
 * kept from an earlier battle. After it, a count of entities, routines, bodies and listeners must
 * equal the one taken before the first battle of that game. As that first count stays the measure,
 * a leak of one object is found as surely as one of many.
 */
#include "battle/GameManager.h"
#include "battle/buffs/SkillCast.h"
#include "battle/combat/BattleCombatTargeting.h"
#include "battle/combat/BattleTargetLayers.h"
#include "battle/soak/RandomPlayer.h"
#include "battle/units/Enemy.h"
#include "battle/units/GFPlayerManager.h"
#include "battle/units/Player.h"
#include "battle/units/PlayerHealth.h"
#include "core/GameEntry.h"
#include "driver/LongRun.h"
#include "engine/anim/Skeleton.h"
#include "engine/base/Clock.h"
#include "engine/scene/World.h"
#include "guides/GuideArrow.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"

#include <gtest/gtest.h>
#include <limits>
#include <map>

namespace Corvane
{
namespace
{

// Objects that are switched off and wait for their next use do not count.
template <class T>
size_t CountActive()
{
    size_t count = 0;
    engine::World::Root().ForEachBelow<T>([&](const T& one) { count += one.IsActiveAndEnabled(); });
    return count;
}

// Whoever has fallen or gone home counts too: his object comes back as somebody else.
size_t CountUnderSkills()
{
    size_t count = 0;
    engine::World::Root().ForEachBelow<Player>(
        [&](const Player& unit) { count += unit.HasPetrifyState() || unit.playerHealth->HasBattleReflectEffect(); });
    engine::World::Root().ForEachBelow<Enemy>(
        [&](const Enemy& unit) { count += unit.IsCharmed() || unit.heldBy != 0; });
    return count;
}

// Whoever has lost twice is led back a stage, by a hand with a routine.
size_t CountHandsBack()
{
    size_t count = 0;
    // Only hands below the button called LeftBtn count; Remains takes one routine off for each of
    // them, as they come from defeats and not from a leak.
    engine::World::Root().ForEachBelow<GuideArrow>([&](const GuideArrow& hand) {
        count += hand.IsActiveAndEnabled() && hand.Object().Parent()->Name() == "LeftBtn";
    });
    return count;
}

// What a battle must not leave behind.
std::map<std::string, size_t> Remains()
{
    // Named, so that a failed comparison shows which count has moved. The listeners are here
    // because an object that forgets to unsubscribe raises its event's count with each battle.
    return {{"entities", GameEntry::Entity->GetAllLoadedEntities().size()},
            {"soldiers", GFPlayerManager::PlayerCount()},
            {"under skills", CountUnderSkills()},
            {"routines", engine::Routines::Count() - CountHandsBack()},
            {"bodies", CountActive<engine::Body>()},
            {"shapes", CountActive<engine::Collider>()},
            {"OnPlayerDeath", BattleState::OnPlayerDeath.Count()},
            {"OnBattleSkillFreeze", SkillCast::OnBattleSkillFreeze.Count()},
            {"OnBattleSkillMorale", SkillCast::OnBattleSkillMorale.Count()},
            {"OnBattleSkillPush", SkillCast::OnBattleSkillPush.Count()},
            {"OnBattleCoinUpgrade", CurrencyManager::OnBattleCoinUpgrade.Count()},
            {"OnLevelStart", GameManager::OnLevelStart.Count()},
            {"OnBattleWin", GameManager::OnBattleWin.Count()},
            {"OnReturnMain", GameManager::OnReturnMain.Count()}};
}

// Looks for units that neither fight nor get on: held up by a crowd, or forgotten by a flag.
class Idlers
{
public:
    // Called in each frame. It remembers for each unit where it was when it last got on, and since
    // when, and complains after 6 seconds without progress.
    void Look()
    {
        constexpr double longest = 6;
        constexpr float step = 0.3f;
        // After the end everybody may stand still.
        if (GameManager::IsBattleEnd())
            return;
        const double now = engine::Clock::GameTime();
        for (const auto& entity : GameEntry::Entity->GetAllLoadedEntities()) {
            const auto* unit = entity->Object().Get<BaseCharacter>();
            if (!unit)
                continue;
            const engine::Vec2 place = unit->Object().Position().XY();
            // Adds newcomers with the present place and time and leaves a known entry as it is.
            // The key is the entity's number and not its object, which may come back as somebody
            // else.
            Seen& seen = m_Seen.try_emplace(entity->EntityId(), Seen{place, now}).first->second;
            // The distance is taken from the remembered place and not from the last frame. A slow
            // walker is therefore fine if he makes more than 0.3 in 6 seconds, while trembling on
            // the spot is no progress.
            if (unit->IsAttacking() || IsHeld(*unit) || (place - seen.place).Length() > step)
                seen = {place, now};
            if (now - seen.since < longest)
                continue;
            ADD_FAILURE() << unit->Object().Name() << " stands about at " << place.x << ", " << place.y;
            // Makes the difference above hugely negative, so he is reported once. If he moves,
            // strikes or is held later, the entry starts anew and he can be reported again.
            seen.since = std::numeric_limits<double>::max();
        }
    }

private:
    static bool IsHeld(const BaseCharacter& unit)
    {
        // Either cast may give null: a soldier is asked whether he is petrified, an enemy whether
        // he is frozen, and any other unit can only be excused for want of foes.
        const auto* soldier = dynamic_cast<const Player*>(&unit);
        const auto* enemy = dynamic_cast<const Enemy*>(&unit);
        return (soldier ? soldier->HasPetrifyState() : enemy && enemy->IsFreeze()) || WaitsForMore(unit);
    }

    // Where kills decide, there is no house to strike in the meantime, neither for soldiers nor for the charmed.
    static bool WaitsForMore(const BaseCharacter& unit)
    {
        // Compares sides and not classes, since a charmed enemy fights for the player and has the
        // other enemies for foes.
        const auto isFoe = [&](const engine::SceneObject& other) {
            return FightsForPlayer(other) != FightsForPlayer(unit.Object());
        };
        // In a main level this excuses nobody. Elsewhere a unit may wait as long as no foe is
        // within its own search radius.
        return !GameManager::Instance()->IsMainLevel() &&
               !BattleCombatTargeting::HasAnySoldierInRange(unit.Object().Position().XY(), unit.searchRadius,
                                                            unit.GetTargetLayer(), isFoe);
    }

    static bool FightsForPlayer(const engine::SceneObject& unit)
    {
        // The side is read from the collider, so each unit that is asked about must have one.
        return BattleTargetLayers::FightsForPlayer(*unit.Get<engine::Collider>());
    }

    struct Seen
    {
        engine::Vec2 place;
        double since;
    };
    // Grows during one battle only, because the test makes a new Idlers for each.
    std::map<int, Seen> m_Seen;
};

// Before the first skill of a battle nobody is grey, purple, cyan, or of another size.
void ExpectFresh()
{
    for (const auto& entity : GameEntry::Entity->GetAllLoadedEntities()) {
        if (!entity->Object().Get<BaseCharacter>())
            continue;
        // A unit without a figure below it is not expected here.
        const auto& figure = *entity->Object().GetBelow<engine::Skeleton>();
        // Compared exactly, as a reset sets these values and does not approach them. A clone's
        // height of 0.75 that stayed on a reused object would be caught here; the sign does not
        // matter.
        EXPECT_TRUE(figure.GetGlow() == engine::Skeleton::NoGlow && figure.GetShade().greyPhase == 0 &&
                    std::abs(entity->Object().LocalScale().y) == 1)
            << entity->Object().Name() << " has not forgotten the last battle";
    }
}

// SOAK_BATTLES=200 fights two hundred; it takes some minutes with the sanitizers.
TEST(Soak, EveryBattleEndsAndLeavesNothingBehind)
{
    const int battles = LongRun("SOAK_BATTLES", 6);
    const auto rest = [](Driver& game) { game.Wait(8); }; // the coins fly home
    // Seeds count games, not battles: 200 battles take 8 games of 25 with the seeds 1 to 8, and
    // the usual 6 fit into the first.
    for (int fought = 0, seed = 1; fought < battles; ++seed) {
        RandomPlayer player(seed);
        // The same rest as after each battle, so that both counts are taken in the same calm.
        rest(player.game);
        const auto before = Remains();
        for (int i = 0; i < 25 && fought < battles; ++i, ++fought) {
            Idlers idlers;
            player.Fight([&] {
                idlers.Look();
                // The player sets his flag before the watcher is called, so the check already
                // stops in the frame of the first skill.
                if (!player.HasUsedSkills())
                    ExpectFresh();
            });
            rest(player.game);
            // Ends the test at once, since what is left over now would be found after each later
            // battle too.
            ASSERT_EQ(Remains(), before) << "after " << player.LastBattle();
            // The checks within the battle only note their failures; this stops after the first
            // battle that has one and names it.
            ASSERT_FALSE(testing::Test::HasFailure()) << "in " << player.LastBattle();
        }
    }
}

} // namespace
} // namespace Corvane
