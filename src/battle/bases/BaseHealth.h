#pragma once

#include "battle/bases/BaseHealthBar.h"
#include "battle/combat/DamageData.h"
#include "battle/combat/IDamageable.h"

namespace Corvane
{

class Building;

// What the two bases share as targets: hits and their combos, numbers, flashes, and the moment of the fall. Nothing is
// ever booked on a base: it is large enough for every shot.
class BaseHealth : public engine::Component, public IDamageable
{
public:
    double maxHealth = 500, currentHealth = 0;
    bool isDead = false;

    // A base that has fallen takes no more hits, and none changes the result of a battle.
    void TakeDamage(const DamageData& damageData) final;

    bool IsBuilding() const final { return true; }
    bool IsDead() const final { return isDead; }
    bool IsDeadMark() const final { return false; }
    void SetDeadMark(bool) final {}
    int CheckDeadMark(double, double) final { return 0; }
    void AddPendingDamage(double) final {}
    double GetCurHealth() const final { return 0; }
    double GetPendingDamage() const final { return 0; }
    void RestPendingDamage() final {}
    void RefreshDeadMark() final {}
    engine::SceneObject& GetTransform() const final { return Object(); }

    void Describe(engine::Fields& f) override;

protected:
    virtual void ApplySingleDamage(const DamageData& hit) = 0;
    virtual Building* ShownBuilding() const = 0;
    virtual void HideBuilding() = 0;

    void SetHealth(double health); // the number too, but not the bar
    void ShowDamage(double damage, HitType type, int direction) const;
    void Flash();

    // The house breaks: shake, rubble, noise.
    void Fall();

    // Opens the result of the battle a moment later, unless one is coming already.
    void Settle(bool isFail, float seconds);
    void StopSettling() { StopRoutine(m_Settling); }

    engine::Ref<BaseHealthBar> _healthObj;

private:
    engine::Routine ApplyComboDamage(DamageData hit);
    engine::Routine FlashRoutine();
    engine::Routine ShakeScreen();
    engine::Routine OpenSettlement(bool isFail, float seconds);

    int flashCount = 1;
    engine::Color flashColor;
    float degreeNum = 0.8f, intervalTime = 0.1f;
    float shakeDuration = 0.5f, shakeMagnitude = 0.2f;

    engine::RoutineHandle m_Flash, m_Settling;
    double lastTriggerTime = -5; // of a settlement
};

} // namespace Corvane
