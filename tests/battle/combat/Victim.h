/*
 * Stands in for a unit or a base wherever a test needs something to shoot at, with fields that the
 * test sets and reads directly. Bookings go through CheckDeadMark to BattleDamageReservation,
 * which is handed the victim itself. Writing to health changes neither isDead nor isDeadMark; they
 * follow only when TakeDamage or RefreshDeadMark runs.
 */
#pragma once

#include "battle/combat/BattleDamageReservation.h"
#include "engine/scene/Template.h"

#include <vector>

namespace Corvane
{

// Takes everything as it comes and writes it down.
class Victim : public engine::Component, public IDamageable
{
public:
    double health = 100, pending = 0;
    bool isBuilding = false, isDead = false, isDeadMark = false;
    double luck = 1; // a shot does so many times its damage
    std::vector<DamageData> hits;

    // The layer goes into the template as it is, so it must need no escaping in JSON. The number
    // keeps counting through the whole run, which gives every victim a name of its own.
    static Victim& Place(engine::Vec2 at, const std::string& layer = "Enemy")
    {
        static int s_Number = 0;
        auto& object = Instantiate(engine::ParseTemplate(
            R"({"name": "Victim", "components": [["CircleCollider", {"layer": ")" + layer + R"("}]]})", "Victim"));
        object.SetName("Victim " + std::to_string(++s_Number));
        object.SetLocalPosition(at);
        return object.Add<Victim>();
    }

    bool IsBuilding() const override { return isBuilding; }
    void TakeDamage(const DamageData& hit) override
    {
        hits.push_back(hit);
        health -= hit.BaseDamage;
        isDead = !isBuilding && health <= 0;
    }
    bool IsDead() const override { return isDead; }
    bool IsDeadMark() const override { return isDeadMark; }
    void SetDeadMark(bool mark) override { isDeadMark = mark; }
    // Equality is enough: 100 booked against 100 health marks him.
    void RefreshDeadMark() override { isDeadMark = pending >= health; }
    int CheckDeadMark(double damage, double expireTime) override
    {
        return BattleDamageReservation::Reserve(*this, damage, expireTime);
    }
    void AddPendingDamage(double damage) override { pending += damage; }
    double GetPendingDamage() const override { return pending; }
    void RestPendingDamage() override { pending = 0; }
    double GetCurHealth() const override { return health; }
    engine::SceneObject& GetTransform() const override { return Object(); }
    // Luck takes the place of the dice, so a test knows the result beforehand.
    double ComputeProjectileRealDamage(const DamageData& hit) override { return hit.BaseDamage * luck; }
};

} // namespace Corvane
