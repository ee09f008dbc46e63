/*
 * Keeps an enemy's strength and health, takes what skills cost him, and pays out when he dies.
 * SetAtkHealth begins a show; while he is enabled a push reaches him by event, whereas the
 * shockwave is a plain public call. Both end in TakeSkillDamage, which goes straight to
 * ApplySingleDamage. Die hands one position through PayKill and DropFinds, which move it aside for
 * what they show, and hides the entity last.
 */
#include "battle/units/EnemyHealth.h"

#include "battle/buffs/BattleBuffRuntimeManager.h"
#include "battle/buffs/SkillCast.h"
#include "battle/combat/CoinDrop.h"
#include "battle/combat/Crowd.h"
#include "battle/entities/EntityExtension.h"
#include "battle/units/Enemy.h"
#include "battle/units/GFEnemy.h"
#include "collection/PlayerAttributeManager.h"
#include "core/SoundExtension.h"
#include "engine/base/Random.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"
#include "state/Deeds.h"
#include "state/SeasonManager.h"

using namespace engine;

namespace Corvane
{

REGISTER_COMPONENT(EnemyHealth);

namespace
{

enum // the effects, by their entity
{
    DoubleCoins = 70016,
    SeasonBottle = 70032,
    Trophy = 70045,
    Bell = 70056,
};
constexpr int EnemyDeathSound = 20001;

constexpr float BuffPushImpact = 0.3f; // after the effect of a chosen buff has appeared

constexpr float FindChance = 0.06f; // of bottles, trophies and bells
constexpr int FoodFound = 3;

float Aside()
{
    return Random::Range(-1.0f, 1.0f);
}

// One roll, true about 6 times in 100. Callers ask for it last in their conditions, so nothing is
// rolled while a find is not on offer.
bool IsFound()
{
    return Random::Range(0.0f, 1.0f) <= FindChance;
}

} // namespace

// --- life -----------------------------------------------------------------------------------------------------------

void EnemyHealth::OnCreated()
{
    gfEnemy = Object().Get<GFEnemy>();
    m_Enemy = Object().Get<Enemy>();
}

void EnemyHealth::OnEnabled()
{
    // Held in m_Events so that OnDisabled can release it; otherwise a push would still strike him
    // while he is hidden.
    m_Events += SkillCast::OnBattleSkillPush.Subscribe(this, &EnemyHealth::BattleSkillPush);
}

void EnemyHealth::OnDisabled()
{
    m_Events.Release();
    UnitHealth::OnDisabled();
}

void EnemyHealth::SetAtkHealth(double attack, double health, double dropCoin, float barHeight)
{
    // Objects are used again, so the last user's boss mark has to go; SetIsBoss must therefore
    // come after this call. Difficulty leaves the coins alone: 10 attack and 100 health at
    // difficulty 1.5 become 15 and 150, for the same dropCoin.
    isBoss = false;
    dropAmmoount = dropCoin;
    const double difficulty = BattleState::difficulty;
    Revive(attack * difficulty, health * difficulty, barHeight);
}

bool EnemyHealth::HasChangedSides() const
{
    return m_Enemy->IsCharmed();
}

// --- hits -----------------------------------------------------------------------------------------------------------

double EnemyHealth::GetRealHurt(const DamageData& hit)
{
    // The result of the critical roll stands as it is; there is no chance to block here, as
    // PlayerHealth has.
    return hit.RollCritical();
}

void EnemyHealth::OnHurt(double damage)
{
    if (isBoss)
        BattleState::BossHpUpdateHandle(damage);
}

void EnemyHealth::TakeSkillDamage(double damage)
{
    DamageData hit;
    hit.BaseDamage = damage;
    ApplySingleDamage(hit);
}

void EnemyHealth::BattleSkillShockwave(const SkillCast& cast)
{
    // Strength is a percentage of his own attack: 40 attack at strength 50 costs him 20.
    TakeSkillDamage(atk * cast.strength / 100);
    AttachedEffect().Show(Object(), cast.effect, EffectData::UsualTime);
}

// Enemy moves him; this is what it costs him.
void EnemyHealth::BattleSkillPush(const SkillCast& cast)
{
    // Worked out before the wait of a card's push, so the delayed blow costs what the skill was
    // worth when it was cast.
    const double damage = SkillCast::GetSkillAttack() * cast.strength / 100;
    // Read before the blow, which may kill and hide him; the effect still appears where he stood.
    const Vec3 place = Object().Position();
    if (cast.IsByCard()) {
        StartRoutine(BuffPushDamageAfterEffectCoroutine(cast.effect, damage));
        return;
    }
    TakeSkillDamage(damage);
    EntityExtension::ShowEffect(cast.effect, place);
}

Routine EnemyHealth::BuffPushDamageAfterEffectCoroutine(int effectId, double damage)
{
    EntityExtension::ShowEffect(effectId, Object().Position());
    co_await Seconds(BuffPushImpact);
    TakeSkillDamage(damage);
}

// --- death ----------------------------------------------------------------------------------------------------------

void EnemyHealth::Die()
{
    Fall(EnemyDeathSound);
    Vec3 place = Object().LocalPosition();
    // A boss in a main level pays like anybody else there and adds no defeat; elsewhere he counts
    // as one. Finds may drop in either case.
    if (BattleState::IsMainLevel())
        PayKill(place);
    else if (isBoss || BattleState::IsZombieLevel() || BattleState::IsRomeLevel() ||
             BattleState::IsHolidayActivityLevel())
        BattleState::AddDefeatCur(1);
    DropFinds(place);
    // Must come before OnDie, which hides the entity whose position is told here.
    OnFallen.Raise(Object().Position());
    gfEnemy->OnDie();
}

// Each find lies a little further aside, and takes the coins that follow with it.
void EnemyHealth::PayKill(Vec3& place)
{
    Deeds::Tell(Deed::EnemyBeaten);

    // Doubling is a second full payment, with its own spot and effect, on top of the one below.
    // PayCoins takes the place by value, so it cannot shift what follows.
    if (PlayerAttributeManager::IsDooubleCoin()) {
        place.x += Aside();
        EntityExtension::ShowEffect(DoubleCoins, place);
        PayCoins(place);
    }
    if (PlayerAttributeManager::IsFoodDrop()) {
        place.x += Aside();
        EntityExtension::ShowFoodGain(place, FoodFound, CrowdLook::Now().size);
        BattleState::AddFood(FoodFound);
    }
    PayCoins(place);

    // Counted before the notice, so that whoever answers it sees this kill included.
    ++BattleState::enemyCurKillNum;
    BattleBuffRuntimeManager::NotifyKillProgressChanged();
}

void EnemyHealth::PayCoins(Vec3 place)
{
    const double worth = PlayerAttributeManager::GetRealValue(CardAttribute::coin, dropAmmoount);
    const int coins = DropCoins(worth, place, place.z, 0);
    Deeds::Tell(Deed::CoinsCollected, coins);
}

void EnemyHealth::DropFinds(Vec3& place)
{
    CurrencyManager& store = CurrencyManager::Instance();
    // The three finds roll separately, so one death can yield several of them.
    if (SeasonManager::SeasonOpen() && store.IsDropDovelMax() && IsFound()) {
        place.x += Aside();
        EntityExtension::ShowEffect(SeasonBottle, place);
        store.AddBattleDovelBottles(1);
    }
    if (store.IsRankingOpen() && store.IsDropTrophyMax() && IsFound()) {
        place.x += Aside();
        EntityExtension::ShowEffect(Trophy, place);
        store.AddBattleTrophy(1);
    }
    if (BattleState::IsHolidayActivityLevel() && BattleState::canDropBells && store.IsDropBellMax() && IsFound()) {
        // The last find, so its step aside is not kept in the place.
        EntityExtension::ShowEffect(Bell, place + Vec3(Aside(), 0));
        store.AddBattleBell(1);
    }
}

} // namespace Corvane
