#pragma once

#include "battle/combat/AttackType.h"
#include "battle/combat/TargetRef.h"
#include "battle/entities/EntityData.h"
#include "battle/units/AttackValues.h"
#include "battle/units/WeaponType.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"

#include <memory>

namespace Corvane
{

class UnitAnimation;
class UnitHealth;
struct FlyEffectDataBase;

// What soldiers and enemies have in common. A unit makes its entrance, goes for the nearest foe or else for the base of
// the other side, and strikes or shoots whoever comes within reach.
class BaseCharacter : public engine::Component
{
public:
    // How a unit fights belongs to its template, how well to its row.
    AttackType atkType = AttackType::Stick;
    WeaponType weaponId = WeaponType::None;
    float searchRadius = 5;
    float movementSpeed = 0.76f; // units a second
    float attackSpeed = 1;

    engine::Ref<engine::Body> rb;

    // Units are numbered as they come, so what tells one from the next is the same whenever a battle is.
    static void BeginBattle() { s_Units = 0; }
    int Number() const { return m_Number; }

    bool IsRangedUnit() const { return IsRangedAtk(atkType); }

    // Who is on these layers may be a foe.
    virtual int GetTargetLayer() const = 0;

    void MoveTowardsTarget(const IDamageable& target);
    void Attack(IDamageable& target);
    IDamageable* AgainSearchTarget(); // goes for anybody in sight, not for the nearest

    // An attack is one routine, from raising the weapon until the next attack can begin. Whoever stops it gives back
    // what a shot that has not left yet had booked.
    bool IsAttacking() const { return m_AttackRoutine.IsRunning(); }
    void StopAttack() { StopRoutine(m_AttackRoutine); }

    void Describe(engine::Fields& f) override;
    void OnCreated() override;
    void OnStep() override;
    void OnDisabled() override;

    static constexpr double EntranceTime = 1;

protected:
    explicit BaseCharacter(CampType camp) : m_Camp(camp) {}

    // --- from show to hide ------------------------------------------------------------------------------------------

    // The columns are the same for both sides. What makes a unit faster comes between this and its appearance.
    template <class Row>
    void TakeAttack(const Row& row)
    {
        m_Attack = AttackValues(row);
        attackRadius = row.AttackRadius;
        sputteringRadius = row.SputteringRadius;
        TakeWeapon();
    }
    void Appear();
    void EndEntrance();

    virtual bool IsHelpless() const = 0; // skills keep it from doing anything
    virtual bool IsThrownBack() const { return false; } // to its house: it steps out of the wall when it is there

    // Stands there as if nothing had happened yet.
    virtual void RestInfo();
    virtual void BattleEnd();

    // --- walking ----------------------------------------------------------------------------------------------------

    void Stop() { rb->SetVelocity({}); }
    virtual void SetMass(float mass) { rb->SetMass(mass); }
    void SetWeight(bool firm); // as whoever strikes stands, and whoever shoots even more so

    // --- attacks ----------------------------------------------------------------------------------------------------

    // It raises its weapon: movement, sound, and the routine that lands the hit.
    virtual void BeginAttack(IDamageable& target);
    void StartAttack(engine::Routine attack) { m_AttackRoutine = StartRoutine(std::move(attack)); }
    void PlayAtkSound(const AttackValues& attack); // perhaps a little later

    virtual void AddAttackTimes() {} // a blow was carried through
    virtual void Hit(IDamageable& victim, double damage) { Strike(victim, m_Attack, damage, HitType::Common); }
    virtual std::shared_ptr<FlyEffectDataBase> MakeShot(IDamageable& target, engine::Vec2 aim) const = 0;

    // A blow has reached its victim: damage, splash, effect and sound. Answers whether it was the last one.
    bool Strike(IDamageable& victim, const AttackValues& attack, double damage, HitType type);

    float movespeed = 0; // with what makes it faster
    AttackValues m_Attack;
    float m_FlyTimes = 0; // of its projectile

    TargetRef _target;

private:
    engine::Routine ShowCol();
    void TakeWeapon();
    void ActIsDie(const std::string& name, const std::string& attacker);

    // --- targets ----------------------------------------------------------------------------------------------------
    template <class Visit>
    void ForEachFoe(float radius, const Visit& visit) const;
    IDamageable* FindTarget(float radius) const;
    void SetTarget(IDamageable* target);
    void DetectTarget();
    void DetectAndAttackInRange();
    bool IsWithinAttackRange(const IDamageable& target) const;
    bool GoesOnAlong(const IDamageable& house) const;
    bool ShootsFromBehind(const IDamageable& house) const;
    int CountBesiegers(engine::Vec2 around) const;
    bool WaitsAt(const IDamageable& target) const;

    engine::Vec2 DirectionTo(const IDamageable& target) const;
    engine::Vec2 AlongWalls(engine::Vec2 direction) const;
    engine::Vec2 OutOfWalls(engine::Vec2 place) const;
    void Face(const IDamageable& target);
    void KeepGoing();
    void StayOnField();
    void SetDepth();

    // --- attacks ----------------------------------------------------------------------------------------------------
    engine::Routine AttackCoroutine(TargetRef target, double damage);
    engine::Routine Shoot(std::shared_ptr<FlyEffectDataBase> shot);
    void TriggerSplashDamage(engine::Vec2 centre, const IDamageable& primaryTarget, const AttackValues& attack,
                             double damage) const;
    DamageData MakeHit(const AttackValues& attack, double damage) const;

    static inline int s_Units = 0;
    int m_Number = 0;

    const CampType m_Camp;
    bool IsInit = false;
    bool isInitial = false; // it is still making its entrance
    engine::Ref<engine::CircleCollider> col;
    engine::Ref<UnitAnimation> m_Animation;
    engine::Ref<UnitHealth> m_Health;

    bool m_SeesFoes = false;
    bool m_HasPlaceAtHouse = false; // from which it strikes
    engine::Vec2 m_Headway;         // where it last got on
    float m_InVain = 0;             // seconds that it has walked since
    TargetRef m_PlayerBase, m_EnemyBase; // where it goes when there is nobody to fight

    float attackRadius = 1;
    float sputteringRadius = 0; // of the splash, 0 = none
    engine::Vec3 addPos;        // where on the target it aims: higher on buildings
    engine::RoutineHandle m_AttackRoutine;
};

} // namespace Corvane
