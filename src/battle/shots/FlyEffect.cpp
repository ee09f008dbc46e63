/*
 * Flies a shot from its start to a point fixed at launch, and deals its damage on landing.
 * StartFlying copies the hit pattern from the table row and starts the Fly routine, which places
 * the object each frame, calls Land once, waits and hides the entity. Land chooses between the
 * target itself and whoever stands near, then adds splash, effect and sound. The reservation held
 * by the shot must be released on both ways out, the lost shot and the landing.
 */
#include "battle/shots/FlyEffect.h"

#include "battle/combat/Victims.h"
#include "battle/entities/EntityExtension.h"
#include "battle/shots/BattleRangedDamageRouter.h"
#include "battle/units/Player.h"
#include "battle/units/PlayerHealth.h"
#include "core/SoundExtension.h"
#include "core/entities/EntityHideGuard.h"
#include "datatables/BattleTables.h"
#include "engine/base/Clock.h"
#include "engine/scene/Fields.h"

#include <algorithm>
#include <utility>

namespace Corvane
{

REGISTER_COMPONENT(FlyEffect);

using engine::Vec2;
using engine::Vec3;

namespace
{

constexpr float LostDistance = 3;      // a target that has moved so far before the launch is missed
constexpr float FallbackRadius = 0.5f; // around the place where a target has vanished

template <class Row>
void TakeHitPattern(FlyEffectDataBase& shot, const Row* row)
{
    if (!row)
        return;
    shot.doubleHit = row->DoubleHit;
    shot.doubleHitTime = row->DoubleHitTime;
    shot.sputteringRadius = row->SputteringRadius;
    shot.blastEffectId = row->EffectBlast;
    shot.blastSoundId = row->SoundBlast;
}

DamageData MakeHit(const FlyEffect& projectile, const FlyEffectDataBase& shot, double damage)
{
    DamageData hit;
    hit.AttackerName = projectile.Object().Name();
    hit.BaseDamage = damage;
    hit.HitIntervals = shot.doubleHitTime;
    hit.BlockChance = shot.BlockChance;
    hit.CriticalChance = shot.CriticalChance;
    hit.CriticalDamage = shot.CriticalDamage;
    return hit;
}

} // namespace

void FlyEffect::Describe(engine::Fields& f)
{
    f("weapon", weapon);
    f("flyTime", flyTime);
    f("startAngle", startAngle);
    f("endAngle", endAngle);
    f("destroyTime", destroyTime);
}

void FlyEffect::StartFlying(std::shared_ptr<FlyEffectDataBase> shot)
{
    Object().SetPosition({shot->startPosition, shot->posZ});
    if (const auto* player = dynamic_cast<PlayerFlyEffectData*>(shot.get()))
        TakeHitPattern(*shot, player->drPlayer);
    else if (const auto* enemy = dynamic_cast<EnemyFlyEffectData*>(shot.get()))
        TakeHitPattern(*shot, enemy->drEnemy);
    // The routine owns the shot from here on, which keeps the data alive across frames.
    StartRoutine(Fly(std::move(shot)));
}

engine::Routine FlyEffect::Fly(std::shared_ptr<FlyEffectDataBase> shot)
{
    weapon->SetActive(false);
    Vec2 aim = shot->targetPosition;
    bool isLost = !IsRangedAtk(shot->atkType);
    // A living scene target that isn't a building is aimed at where it stands now. Otherwise the
    // position stored in the shot is used.
    if (const IDamageable* target = shot->target.Get();
        target && !target->IsBuilding() && target->GetTransform().IsActive())
    {
        aim = target->GetTransform().LocalPosition().XY();
        // Having moved exactly 3 already counts as lost. The test is made once; later movement
        // doesn't bend the flight.
        isLost |= (aim - shot->targetPosition).Length() >= LostDistance;
    }
    if (isLost) {
        shot->ReleaseFlyReservation();
        HideSelf();
        co_return;
    }

    if (shot->reverseScaleX) {
        const Vec3 scale = Object().LocalScale();
        Object().SetLocalScale({-scale.x, scale.y, scale.z});
    }
    weapon->SetActive(true);
    // With a flyTime of 0 the loop is skipped, so nothing is divided by zero and the shot lands at
    // once.
    for (float elapsed = 0; elapsed < flyTime; elapsed += engine::Clock::Delta()) {
        Place(*shot, aim, elapsed / flyTime);
        co_await engine::NextFrame();
    }
    // The last frame of the loop stops short of the end, so the shot is put exactly on aim before
    // it hits.
    Place(*shot, aim, 1);
    Land(*shot, aim);
    co_await engine::Seconds(destroyTime);
    HideSelf();
}

void FlyEffect::Place(const FlyEffectDataBase& shot, Vec2 aim, float t)
{
    const Vec2 start = shot.startPosition, way = aim - start;
    float angle;
    // Two zero angles mean a straight flight; anything else means an arc.
    if (startAngle == 0 && endAngle == 0) {
        Object().SetPosition({start + way * t, shot.posZ});
        // A mirrored picture already points left, so its angle is taken from the opposite
        // direction. For a way of (-4, 2) that is (4, -2), about -27 degrees; unturned it would be
        // about 153 and be cut to 45.
        const Vec2 ahead = shot.reverseScaleX ? -way : way;
        angle = std::clamp(std::atan2(ahead.y, ahead.x) * 180 / engine::Pi, -45.0f, 45.0f);
    } else {
        // The control point lies half the distance above the middle, and the curve rises half as
        // high as that: a level shot over 4 has its control point at 2 and its peak at 1.
        const Vec2 control = (start + aim) * 0.5f + Vec2(0, way.Length() / 2);
        Object().SetPosition({CalculateQuadraticBezierPoint(t, start, control, aim), shot.posZ});
        angle = shot.reverseScaleX ? engine::Lerp(endAngle, startAngle, t) : engine::Lerp(startAngle, endAngle, t);
    }
    Object().SetLocalRotation(engine::Quat::AboutZ(angle));
}

Vec2 FlyEffect::CalculateQuadraticBezierPoint(float t, Vec2 p0, Vec2 p1, Vec2 p2)
{
    return p0 * ((1 - t) * (1 - t)) + p1 * (2 * t * (1 - t)) + p2 * (t * t);
}

void FlyEffect::Land(FlyEffectDataBase& shot, Vec2 aim)
{
    if (IDamageable* target = shot.target.Get())
        HitTarget(*target, shot, aim);
    else
        TriggerSplashDamageOne(shot, aim);
    if (shot.sputteringRadius > 0)
        TriggerSplashDamage(shot, aim);

    if (shot.blastEffectId != 0)
        EntityExtension::ShowEffect(shot.blastEffectId, Vec3(aim) + shot.addPos);
    if (shot.blastSoundId != 0)
        SoundExtension::PlaySound(shot.blastSoundId);
    shot.ReleaseFlyReservation();
}

void FlyEffect::HitTarget(IDamageable& target, const FlyEffectDataBase& shot, Vec2 aim) const
{
    auto* shooter = shot.self ? shot.self->Get<Player>() : nullptr;
    double damage = shot.damageAmount;
    // Runs before MakeHit, so a change to damage goes into the hit. Splash starts from the shot's
    // plain damageAmount instead.
    if (shooter)
        shooter->ApplyAttackSkills(target, damage);
    const DamageData hit = MakeHit(*this, shot, damage);
    double dealt = 0;
    // A dead building falls through both cases: nothing is dealt and nobody else is hit.
    if (!target.IsDead())
        dealt = BattleRangedDamageRouter::ApplyProjectileHit(target, hit, shot, aim);
    else if (!target.IsBuilding())
        dealt = BattleRangedDamageRouter::ApplyRedirectDamage(target, hit, shot, aim);
    if (!shooter || !shooter->Object().IsActive())
        return;
    // Heals by what the router reports, which leaves out any surplus passed to a neighbour.
    if (const double heal = shooter->LifeSteal(dealt); heal > 0)
        shooter->playerHealth->LifeSteal(heal);
}

void FlyEffect::TriggerSplashDamage(const FlyEffectDataBase& shot, Vec2 centre) const
{
    const auto splash = [&](IDamageable& victim, float share) {
        DamageData hit = MakeHit(*this, shot, shot.damageAmount * share);
        hit.PositionZ = Object().Position().z;
        victim.TakeDamage(hit);
    };
    ForEachSplashed(centre, shot.sputteringRadius, shot.targetLayer, shot.target.Get(), splash);
}

// Whoever stands where the target has vanished takes its hit.
void FlyEffect::TriggerSplashDamageOne(const FlyEffectDataBase& shot, Vec2 centre) const
{
    bool isTaken = false;
    ForEachVictim(centre, FallbackRadius, shot.targetLayer, [&](IDamageable& victim) {
        // The walk goes on after the first victim, so the flag turns the later ones away.
        if (std::exchange(isTaken, true))
            return;
        DamageData hit = MakeHit(*this, shot, shot.damageAmount);
        hit.HitCount = shot.doubleHit;
        hit.PositionZ = Object().Position().z;
        victim.TakeDamage(hit);
    });
}

void FlyEffect::HideSelf()
{
    EntityHideGuard::TryHideEntity(Object().Get<framework::EntityLogic>());
}

} // namespace Corvane
