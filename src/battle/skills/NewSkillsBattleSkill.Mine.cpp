// Mines: a row of them rains on the middle of the field, and waits there.

#include "battle/skills/NewSkillsBattleSkill.h"

#include "battle/buffs/BattleBuffQualityPower.h"
#include "battle/entities/EntityExtension.h"
#include "battle/skills/BattleMine.h"
#include "core/SoundExtension.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "state/BattleState.h"

#include <algorithm>

using namespace engine;

namespace Corvane
{
namespace
{

constexpr int BaseSkillMineCount = 5;
constexpr float MineSpacing = 4, MineJitterX = 0.35f, MineJitterY = 0.4f;
constexpr float MineSpawnRainWindowSeconds = 0.4f;

// Mines that are shown at present, kept by BattleMine itself through the two functions below.
std::vector<Ref<BattleMine>> s_activeMines;

struct MineRainSpawn
{
    Vec3 Position;
    float SpawnAt; // seconds after the first could fall
};

Routine Rain(SkillCast cast, std::vector<Vec3> positions)
{
    std::vector<MineRainSpawn> schedule;
    for (const Vec3 position : positions)
        schedule.push_back({position, Random::Range(0.0f, MineSpawnRainWindowSeconds)});
    // The loop waits for the difference to the mine before, which would be negative without this
    // order.
    std::ranges::sort(schedule, {}, &MineRainSpawn::SpawnAt);

    float previous = 0;
    for (const auto& [position, spawnAt] : schedule) {
        // Times of 0.1, 0.25 and 0.3 give waits of 0.1, 0.15 and 0.05, so the whole rain stays
        // within its 0.4 seconds.
        co_await Seconds(spawnAt - previous);
        previous = spawnAt;
        // Asked after each wait, since the battle may have ended during it; the mines still due
        // then don't fall.
        if (BattleState::IsBattleEnd())
            co_return;
        auto mine = std::make_shared<BattleMineData>(Entity::GenerateSerialId(), cast.effect);
        mine->Position = position;
        mine->DamageMultiplier = cast.strength;
        EntityExtension::ShowBattleMine(std::move(mine));
    }
    Log::Info("[Mine] rain spawned={0} window={1}s mult={2}", positions.size(), MineSpawnRainWindowSeconds,
              cast.strength);
}

} // namespace

void NewSkillsBattleSkill::CastMine(const SkillCast& cast)
{
    if (cast.strength == 0)
        return;
    SoundExtension::PlaySound(cast.sound);
    // A cast with a quality takes its count from there, any other drops five.
    const int count = cast.quality ? BattleBuffQualityPower::GetMineCount(*cast.quality) : BaseSkillMineCount;
    Restart(s_mineSpawnCoroutine, Rain(cast, ComputeMinePositions(count)));
}

std::vector<Vec3> NewSkillsBattleSkill::ComputeMinePositions(int count)
{
    const Vec3 middle = GetBattlefieldCenter();
    // Half the row lies on each side of the middle: five mines start at -8 and end at 8 from it,
    // four at -6 and 6. The jitter moves each by 0.35 at most, so neighbours stay at least 3.3
    // apart in x. A count of 0 gives an empty list.
    const float first = middle.x - MineSpacing * static_cast<float>(count - 1) / 2;
    std::vector<Vec3> positions;
    for (int i = 0; i < count; ++i) {
        const float x = first + MineSpacing * static_cast<float>(i) + Random::Range(-MineJitterX, MineJitterX);
        positions.emplace_back(x, middle.y + Random::Range(-MineJitterY, MineJitterY));
    }
    return positions;
}

void NewSkillsBattleSkill::RegisterActiveMine(BattleMine& mine)
{
    s_activeMines.emplace_back(&mine);
}

void NewSkillsBattleSkill::UnregisterActiveMine(BattleMine& mine)
{
    // A mine that was never registered, because its data was invalid, is simply not found.
    std::erase(s_activeMines, Ref<BattleMine>(&mine));
}

void NewSkillsBattleSkill::HideAllActiveMines()
{
    // The list is emptied first and the loop runs over the old one. Hiding a mine leads to
    // UnregisterActiveMine, which would otherwise erase from the very vector being walked through.
    for (const Ref<BattleMine>& mine : std::exchange(s_activeMines, {}))
        if (mine)
            mine->HideSelf();
}

} // namespace Corvane
