#pragma once

#include "battle/combat/FlyEffectData.h"
#include "engine/scene/SceneObject.h"

#include <memory>

namespace Corvane
{

// Flies a projectile to its target, straight or in an arc, and delivers its hit, splash and blast there.
class FlyEffect : public engine::Component
{
public:
    float flyTime = 0.2f;                  // seconds
    float startAngle = 45, endAngle = -45; // degrees; both 0 for a straight flight
    float destroyTime = 0.1f;              // it stays so long where it has landed

    void StartFlying(std::shared_ptr<FlyEffectDataBase> shot);

    static engine::Vec2 CalculateQuadraticBezierPoint(float t, engine::Vec2 p0, engine::Vec2 p1, engine::Vec2 p2);

    void Describe(engine::Fields& f) override;

private:
    engine::Routine Fly(std::shared_ptr<FlyEffectDataBase> shot);
    void Place(const FlyEffectDataBase& shot, engine::Vec2 aim, float t);
    void Land(FlyEffectDataBase& shot, engine::Vec2 aim);
    void HitTarget(IDamageable& target, const FlyEffectDataBase& shot, engine::Vec2 aim) const;
    void TriggerSplashDamage(const FlyEffectDataBase& shot, engine::Vec2 centre) const;
    void TriggerSplashDamageOne(const FlyEffectDataBase& shot, engine::Vec2 centre) const;
    void HideSelf();

    engine::Ref<engine::SceneObject> weapon; // its picture
};

} // namespace Corvane
