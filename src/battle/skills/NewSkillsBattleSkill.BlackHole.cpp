// Black hole: it draws the enemies in, hurts them and throws them out.

#include "battle/skills/NewSkillsBattleSkill.h"

#include "battle/entities/EntityExtension.h"
#include "battle/units/Enemy.h"
#include "battle/units/EnemyHealth.h"
#include "battle/units/GFEnemy.h"
#include "core/GameEntry.h"
#include "core/SoundExtension.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"

#include <cmath>

using namespace engine;

namespace Corvane
{
namespace
{

constexpr float VortexDuration = 3, KnockbackDuration = 0.6f, EffectKeepTime = 4.1f;
constexpr float AffectRadius = 7; // a buff choice reaches everybody, and opens it nearer to their base
constexpr float BuffEffectOffsetX = 5, EffectYOffset = -3.5f;
constexpr int DamageSegments = 3; // one a second

constexpr float MinOrbitRadius = 0.35f, MaxOrbitRadius = 2;
constexpr float FarPullFactor = 0.32f, FarRotationFactor = 0.15f, SpiralRotations = 5.25f;
constexpr float KnockbackDistance = 2;

int s_LastHole = 0;

// One that is open. It lets go whom it still holds, however it ends. Of two at once, the later one takes all that it
// can reach, and the first loses the others too.
class BlackHole
{
public:
    BlackHole(Vec3 centre, float reach, const std::vector<Enemy*>& enemies);
    BlackHole(const BlackHole&) = delete;
    ~BlackHole();

    void Place(float elapsed) const;
    void Hurt(double multiplier, int segment) const;
    size_t VictimCount() const { return m_Victims.size(); }

private:
    struct Victim
    {
        framework::EntityRef<Enemy> enemy;
        float distance, startRadius, startAngle;
        float turn; // to the left or to the right
        float depth;

        Enemy* Standing() const;
        Vec2 OffsetAt(float elapsed) const;
    };

    const int m_Number = ++s_LastHole;
    const Vec3 m_Centre;
    std::vector<Victim> m_Victims;
};

BlackHole::BlackHole(Vec3 centre, float reach, const std::vector<Enemy*>& enemies) : m_Centre(centre)
{
    for (Enemy* enemy : enemies) {
        enemy->heldBy = 0;
        const Vec3 place = enemy->Object().Position();
        Vec2 way = (place - centre).XY();
        if (enemy->IsBossUnit() || way.Length() > reach)
            continue;
        if (way.Length() < MinOrbitRadius) {
            const float angle = Random::Range(0.0f, 2 * Pi);
            way = Vec2{std::cos(angle), std::sin(angle)} * Random::Range(0.85f, 1.6f);
        }
        m_Victims.push_back({.enemy = {enemy, enemy->Object().Get<GFEnemy>()->Id()},
                             .distance = way.Length(),
                             .startRadius = std::min(way.Length(), MaxOrbitRadius),
                             .startAngle = std::atan2(way.y, way.x),
                             .turn = enemy->Number() % 2 == 0 ? 1.0f : -1.0f,
                             .depth = place.z});
        enemy->heldBy = m_Number;
        enemy->ResetCombatTargetForChaos();
    }
}

BlackHole::~BlackHole()
{
    for (const Victim& victim : m_Victims)
        if (Enemy* enemy = victim.Standing(); enemy && enemy->heldBy == m_Number) {
            enemy->heldBy = 0;
            enemy->ResetCombatTargetForChaos();
        }
}

Enemy* BlackHole::Victim::Standing() const
{
    Enemy* standing = enemy.Get();
    return standing && standing->Object().IsActive() && !standing->enemyHealth->isDead ? standing : nullptr;
}

// In a spiral: whoever was far away comes in soonest, and the nearer he is, the faster he turns. Then straight out.
Vec2 BlackHole::Victim::OffsetAt(float elapsed) const
{
    const float time = Clamp01(elapsed / VortexDuration);
    const float slowness = Lerp(1, FarPullFactor, Clamp01(distance / MaxOrbitRadius));
    const float pull = 1 - std::pow(1 - time, 3 / slowness);
    const float rest = 1 - Clamp01((elapsed - VortexDuration) / KnockbackDuration);
    const float radius = Lerp(startRadius, MinOrbitRadius, pull) + KnockbackDistance * (1 - rest * rest);
    const float turns = turn * SpiralRotations * time * Lerp(FarRotationFactor, 1, pull * pull);
    const float angle = startAngle + turns * 2 * Pi;
    return Vec2{std::cos(angle), std::sin(angle)} * radius;
}

void BlackHole::Place(float elapsed) const
{
    for (const Victim& victim : m_Victims)
        if (Enemy* enemy = victim.Standing(); enemy && enemy->heldBy == m_Number) {
            enemy->Object().SetPosition({m_Centre.XY() + victim.OffsetAt(elapsed), victim.depth});
            enemy->rb->SetVelocity({});
        }
}

// Also those whom another hole has taken from it.
void BlackHole::Hurt(double multiplier, int segment) const
{
    DamageData hit{.AttackerName = "BlackHole_" + std::to_string(segment),
                   .BaseDamage = SkillCast::GetSkillAttack() * multiplier};
    for (const Victim& victim : m_Victims)
        if (const Enemy* enemy = victim.Standing()) {
            hit.PositionZ = enemy->Object().Position().z;
            enemy->enemyHealth->TakeDamage(hit);
        }
}

// It holds its victims at once, and moves them from the frame on in which it can be seen.
Routine Open(int effect, Vec3 centre, float reach, float multiplier)
{
    const BlackHole hole(centre, reach, NewSkillsBattleSkill::CollectEnemies());
    while (GameEntry::Entity->IsLoadingEntity(effect))
        co_await NextFrame();
    int segments = 0;
    for (float elapsed = 0; elapsed < VortexDuration + KnockbackDuration;) {
        elapsed += Clock::Delta();
        hole.Place(elapsed);
        if (segments < DamageSegments && elapsed >= static_cast<float>(segments + 1))
            hole.Hurt(multiplier / DamageSegments, ++segments);
        co_await NextFrame();
    }
    Log::Info("[BlackHole] victims={0} totalMult={1} vortex={2}s", hole.VictimCount(), multiplier, VortexDuration);
}

} // namespace

void NewSkillsBattleSkill::CastBlackHole(const SkillCast& cast)
{
    if (cast.strength == 0)
        return;
    const Vec3 centre = GetBattlefieldCenter() + Vec3(cast.IsByCard() ? BuffEffectOffsetX : 0, 0);
    const auto effect = std::make_shared<EffectData>(Entity::GenerateSerialId(), cast.effect);
    effect->Position = centre + Vec3(0, EffectYOffset);
    effect->KeepTime = EffectKeepTime;
    EntityExtension::ShowEffect(effect);
    const float reach = cast.IsByCard() ? std::numeric_limits<float>::max() : AffectRadius;
    GetRunner().StartRoutine(Open(effect->Id, centre, reach, cast.strength));
    SoundExtension::PlaySound(cast.sound);
}

void NewSkillsBattleSkill::ReleaseAllFromBlackHoles()
{
    for (Enemy* enemy : CollectEnemies())
        enemy->heldBy = 0;
}

} // namespace Corvane
