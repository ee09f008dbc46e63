/*
 * Remembers where units have fallen and lets a cast use up those places, one zombie for each, the
 * newest first. The list fills by itself through a subscription to UnitHealth::OnFallen, whether
 * or not the skill is ever cast. GetRevivableCount compares the same list with the player's
 * present strength and changes nothing. ResetBattle has to run between battles, or zombies would
 * rise at places from the last one.
 */
#include "battle/skills/NecromancyBattleSkill.h"

#include "battle/buffs/SkillCast.h"
#include "battle/entities/EntityExtension.h"
#include "battle/units/UnitHealth.h"
#include "datatables/BattleTables.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "state/CurrencyManager.h"

#include <algorithm>
#include <cmath>
#include <deque>

using namespace engine;

namespace Corvane
{
namespace
{

constexpr int NecromancyZombiePlayerTableId = 100099, NecromancyBuffZombiePlayerTableId = 100097;
constexpr double ZombieHpRatio = 0.45;
constexpr float AsideX = 1.2f, AsideY = 0.6f; // who fell together does not rise as one

constexpr size_t MaxDeathHistory = 48;
std::deque<Vec3> s_RecentDeathAnchors; // the newest first

// The 49th place pushes out the oldest, so a cast finds 48 at most.
const auto s_Fallen = UnitHealth::OnFallen.Subscribe([](Vec3 place) {
    s_RecentDeathAnchors.push_front(place);
    if (s_RecentDeathAnchors.size() > MaxDeathHistory)
        s_RecentDeathAnchors.pop_back();
});

int ZombieCount(const SkillCast& cast)
{
    // Under the default rounding mode halves go to the even number: 2.5 gives 2 and 3.5 gives 4.
    // Infinity and NaN have no integer to be cast to, and count as 0.
    return std::isfinite(cast.strength) ? static_cast<int>(std::nearbyint(cast.strength)) : 0;
}

} // namespace

void NecromancyBattleSkill::ResetBattle()
{
    s_RecentDeathAnchors.clear();
}

int NecromancyBattleSkill::GetRevivableCount()
{
    return std::min(ZombieCount(SkillCast::ByPlayer(SkillType::Necromancy)),
                    static_cast<int>(s_RecentDeathAnchors.size()));
}

void NecromancyBattleSkill::Cast(const SkillCast& cast)
{
    const int count = ZombieCount(cast);
    if (count <= 0) {
        Log::Warning("[Necromancy] effect value <= 0");
        return;
    }
    CurrencyManager& store = CurrencyManager::Instance();
    const int rowId = cast.IsByCard() ? NecromancyBuffZombiePlayerTableId : NecromancyZombiePlayerTableId;
    const DRPlayer* row = store.GetPlayer(rowId);
    // Tested before the loop, so that a missing row uses up no places.
    if (!row) {
        Log::Warning("[Necromancy] missing DRPlayer row id={0} (Player.txt 僵尸行)", rowId);
        return;
    }

    const double attack = store.GetSkillDamageByAtk(), health = store.GetSkillHealthByHp() * ZombieHpRatio;
    int spawned = 0;
    // Whichever runs out first ends it: a strength of 5 with three places raises three zombies and
    // leaves the list empty.
    for (; spawned < count && !s_RecentDeathAnchors.empty(); ++spawned) {
        const float x = Random::Range(-AsideX, AsideX), y = Random::Range(-AsideY, AsideY);
        auto zombie = std::make_shared<GFPlayerData>(Entity::GenerateSerialId(), row->AssetName, *row, attack, health,
                                                     row->MeatRequirement);
        zombie->Position = s_RecentDeathAnchors.front() + Vec3(x, y);
        zombie->IsSkillSummonedUnit = true;
        // Taken off only after its position has been read, and for good: the next cast can't use
        // this place again.
        s_RecentDeathAnchors.pop_front();
        EntityExtension::ShowGFPlayer(std::move(zombie));
    }
    Log::Info("[Necromancy] spawned={0} cap={1} queueRemain={2} zombieRow={3} entityTypeId={4}", spawned, count,
              s_RecentDeathAnchors.size(), rowId, row->AssetName);
}

} // namespace Corvane
