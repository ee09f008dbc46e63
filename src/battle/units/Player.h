#pragma once

#include "battle/units/AttachedEffect.h"
#include "battle/units/BaseCharacter.h"

namespace Corvane
{

class GFPlayer;
class PetrifyLook;
class PlayerAnimation;
class PlayerHealth;

// A soldier in the field, and what skills do to him.
class Player : public BaseCharacter
{
public:
    Player() : BaseCharacter(CampType::Player) {}

    engine::Ref<GFPlayer> gfPlayer;
    engine::Ref<PlayerHealth> playerHealth;
    engine::Ref<PlayerAnimation> playerAnimation;

    // Each time he is shown.
    virtual void Init(const GFPlayerData& data);

    int GetTargetLayer() const override;

    // --- what heroes do differently ---------------------------------------------------------------------------------

    virtual void ApplyAttackSkills(IDamageable& /*target*/, double& /*damage*/) {} // as a hit lands
    virtual void OnBeforeSetAtkHealth(double& /*attack*/, double& /*maxHealth*/) {}
    virtual double LifeSteal(double /*damage*/) { return 0; } // what a hit heals

    // --- what skills do to him (PlayerSkillStates.cpp) --------------------------------------------------------------

    // Grey and still, or changed to a figure of stone when a buff choice casts it.
    void EnterPetrifyState(int overlayEffectId);
    void EnterPetrifyBuffState();
    void ExitPetrifyState(bool forEntityHide); // nothing for whoever is none
    bool HasPetrifyState() const { return m_IsPetrified; }

    void BeginAsBattleSplitClone(); // without an entrance

    // The show of a hero's own skills.
    void HeroSkill_DoubleDamage(float keepTime);
    void HeroSkill_BerserkSkill(float keepTime);
    void HeroSkill_KnockbackArea(float keepTime);
    void HeroSkill_AddAtkSkill(float keepTime, int soundId);
    void HeroSkill_AddHpSkill(float keepTime, int soundId);
    void HeroSkill_AddAtkHpSkill(float keepTime, int soundId);
    void HeroSkill_GodModeSkill(float keepTime, int soundId);
    void DecGodModeSkill();
    void HeroSkill_Clone(float share, float keepTime);

    // Forgets the effects that he wears, without hiding them; tells how many there were.
    int ResetAttachedEffectEntityIdsForHide() { return m_GodMode.Forget(); }

    void OnCreated() override;

protected:
    virtual void Movespeed(float& /*speed*/) {}
    virtual void AttackSpeed(float& /*speed*/) {}

private:
    bool IsHelpless() const override { return m_IsPetrified; }
    void BeginAttack(IDamageable& target) override;
    void Hit(IDamageable& victim, double damage) override;
    std::shared_ptr<FlyEffectDataBase> MakeShot(IDamageable& target, engine::Vec2 aim) const override;

    void CancelCombatActionsForPetrify();
    void ShowSkillEffect(int effectId, float keepTime);
    void ShowBoost(int effectId, float keepTime, int soundId);

    float atkspeed = 1; // with his equipment
    bool m_IsPetrified = false;
    AttachedEffect m_GodMode, m_PetrifyOverlay;
    engine::Ref<PetrifyLook> m_PetrifyLook;
};

} // namespace Corvane
