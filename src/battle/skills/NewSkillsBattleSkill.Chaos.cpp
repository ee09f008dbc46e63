// Chaos: the nearest enemies fight their own side for a while.

#include "battle/skills/NewSkillsBattleSkill.h"

#include "battle/units/Enemy.h"
#include "core/SoundExtension.h"
#include "engine/base/Log.h"

#include <algorithm>

using namespace engine;

namespace Corvane
{
namespace
{

constexpr size_t MaxTargets = 4;

} // namespace

void NewSkillsBattleSkill::CastChaos(const SkillCast& cast)
{
    if (cast.strength == 0)
        return;
    const std::vector<Enemy*> enemies = CollectChaosCandidates();
    for (Enemy* enemy : enemies)
        enemy->Charm(cast.effect, cast.strength);
    SoundExtension::PlaySound(cast.sound);
    Log::Info("[Chaos] charmed={0} duration={1}s", enemies.size(), cast.strength);
}

std::vector<Enemy*> NewSkillsBattleSkill::CollectChaosCandidates()
{
    std::vector<Enemy*> enemies = CollectEnemies();
    // Bosses go before the sorting, so that they don't take up any of the four places.
    std::erase_if(enemies, [](const Enemy* enemy) { return enemy->IsBossUnit(); });
    const Vec2 home = GetPlayerSidePosition().XY();
    // Squared distances give the same order as real ones, without the roots. Enemies equally far
    // away keep the order in which they were collected.
    std::ranges::stable_sort(
        enemies, {}, [home](const Enemy* enemy) { return (enemy->Object().Position().XY() - home).SquaredLength(); });
    // With fewer than four candidates the size must stay as it is, since a plain resize to four
    // would fill up with null pointers, which CastChaos would then call.
    enemies.resize(std::min(enemies.size(), MaxTargets));
    return enemies;
}

void NewSkillsBattleSkill::ReleaseAllCharmed()
{
    // It goes over all enemies and not just the present candidates, because those charmed earlier
    // may no longer be among the nearest.
    for (Enemy* enemy : CollectEnemies())
        enemy->EndCharm();
}

} // namespace Corvane
