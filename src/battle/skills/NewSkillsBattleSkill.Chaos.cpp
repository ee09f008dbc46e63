// Chaos: the nearest enemies fight their own side for a while.

#include "battle/skills/NewSkillsBattleSkill.h"

#include "battle/units/AttachedEffect.h"
#include "battle/units/Enemy.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"

#include <algorithm>

using namespace engine;

namespace Corvane
{
namespace
{

constexpr size_t MaxTargets = 4;

struct Charm
{
    int unit; // the object of the charmed
    double until;
    AttachedEffect effect;
};

// So few that looking through them is the quickest way to find one: every search for a target asks for everybody.
std::vector<Charm> s_Charms;

auto FindCharm(const SceneObject& unit)
{
    return std::ranges::find(s_Charms, unit.InstanceId(), &Charm::unit);
}

void ApplyCharm(Enemy& enemy, int effectId, float seconds)
{
    auto charm = FindCharm(enemy.Object());
    if (charm == s_Charms.end())
        charm = s_Charms.insert(charm, {.unit = enemy.Object().InstanceId()});
    charm->until = Clock::GameTime() + seconds;
    charm->effect.Show(enemy.Object(), effectId, seconds);
}

} // namespace

void NewSkillsBattleSkill::CastChaos()
{
    const float seconds = GetStrength(SkillType::Chaos);
    if (seconds == 0)
        return;
    const std::vector<Enemy*> enemies = CollectChaosCandidates();
    for (Enemy* enemy : enemies)
        ApplyCharm(*enemy, GetEffectId(SkillType::Chaos), seconds);
    PlaySkillSound(SkillType::Chaos);
    Log::Info("[Chaos] charmed={0} duration={1}s", enemies.size(), seconds);
}

std::vector<Enemy*> NewSkillsBattleSkill::CollectChaosCandidates()
{
    std::vector<Enemy*> enemies = CollectEnemies();
    std::erase_if(enemies, [](const Enemy* enemy) { return enemy->IsBossUnit(); });
    const Vec2 home = GetPlayerSidePosition().XY();
    std::ranges::stable_sort(
        enemies, {}, [home](const Enemy* enemy) { return (enemy->Object().Position().XY() - home).SquaredLength(); });
    enemies.resize(std::min(enemies.size(), MaxTargets));
    return enemies;
}

bool NewSkillsBattleSkill::IsEnemyCharmed(const SceneObject& unit)
{
    const auto charm = FindCharm(unit);
    return charm != s_Charms.end() && Clock::GameTime() < charm->until;
}

bool NewSkillsBattleSkill::IsAnybodyCharmed()
{
    std::erase_if(s_Charms, [](const Charm& charm) { return Clock::GameTime() >= charm.until; });
    return !s_Charms.empty();
}

void NewSkillsBattleSkill::EndCharm(const Enemy& enemy)
{
    if (const auto charm = FindCharm(enemy.Object()); charm != s_Charms.end())
        s_Charms.erase(charm);
}

void NewSkillsBattleSkill::ReleaseAllCharmed()
{
    for (Charm& charm : s_Charms)
        charm.effect.Hide();
    s_Charms.clear();
}

} // namespace Corvane
