/*
 * Sets up a soldier for each show and carries out his blows and shots. Init takes the values of
 * his row, lets the virtual hooks change the speeds, and scales the attack by the result. In a
 * fight the damage passes through the hero's hooks on its way to the victim, and part of it may
 * come back as health.
 */
#include "battle/units/Player.h"

#include "battle/combat/BattleTargetLayers.h"
#include "battle/combat/FlyEffectData.h"
#include "battle/units/GFPlayer.h"
#include "battle/units/PetrifyLook.h"
#include "battle/units/PlayerAnimation.h"
#include "battle/units/PlayerHealth.h"
#include "datatables/BattleTables.h"

namespace Corvane
{

REGISTER_COMPONENT(Player);

void Player::OnCreated()
{
    BaseCharacter::OnCreated();
    gfPlayer = Object().Get<GFPlayer>();
    playerHealth = Object().Get<PlayerHealth>();
    playerAnimation = Object().Get<PlayerAnimation>();
    m_PetrifyLook = Object().Get<PetrifyLook>();
}

void Player::Init(const GFPlayerData& data)
{
    TakeAttack(*data.DrPlayer);
    movespeed = movementSpeed;
    atkspeed = attackSpeed;
    // The hooks take the speed by reference and change it in place; a plain soldier's do nothing.
    Movespeed(movespeed);
    AttackSpeed(atkspeed);
    // A higher speed shortens the times: 1.2 seconds at speed 1.5 become 0.8.
    m_Attack.attackTime /= atkspeed;
    m_Attack.attackActionTime /= atkspeed;
    m_FlyTimes /= atkspeed;
    playerAnimation->SetAnimationSpeed(1);
    playerAnimation->SetSplitBuffCyanTint(data.IsTinted);

    Appear();
    if (data.SkipInitialSpawn)
        BeginAsBattleSplitClone();
}

int Player::GetTargetLayer() const
{
    return BattleTargetLayers::PlayerSideEnemyMask;
}

void Player::BeginAttack(IDamageable& target)
{
    playerAnimation->SetAnimationSpeed(atkspeed);
    BaseCharacter::BeginAttack(target);
}

void Player::Hit(IDamageable& victim, double damage)
{
    const double before = damage;
    ApplyAttackSkills(victim, damage);
    // Damage that the hooks have raised, say from 100 to 150, is marked as HeroSkill103; unchanged
    // or lowered damage stays Common.
    const bool dies = Strike(victim, m_Attack, damage, damage > before ? HitType::HeroSkill103 : HitType::Common);
    // A blow that kills heals nothing. Otherwise the heal is reckoned from the damage after the
    // hooks.
    if (const double heal = dies ? 0 : LifeSteal(damage); heal > 0)
        playerHealth->LifeSteal(heal);
}

std::shared_ptr<FlyEffectDataBase> Player::MakeShot(IDamageable& target, engine::Vec2 aim) const
{
    // Uses the attack of PlayerHealth, which includes the boosts, and not the raw one of GFPlayer.
    // Attack and chances are those at the moment of the shot.
    auto shot = std::make_shared<PlayerFlyEffectData>(&Object(), atkType, target, playerHealth->atk, aim);
    shot->drPlayer = gfPlayer->GetPlayerData()->DrPlayer;
    shot->BlockChance = playerHealth->blockChance;
    shot->CriticalChance = playerHealth->criticalChance;
    shot->CriticalDamage = playerHealth->criticalDamage;
    return shot;
}

} // namespace Corvane
