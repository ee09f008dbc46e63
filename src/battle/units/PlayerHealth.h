#pragma once

#include "battle/units/AttachedEffect.h"
#include "battle/units/UnitHealth.h"

namespace Corvane
{

class GFPlayer;
class Player;
struct SkillCast;

// The health of a soldier or hero, with all that battle skills do to it and the effects that he wears.
class PlayerHealth : public UnitHealth
{
public:
    PlayerHealth() : UnitHealth(CampType::Player) {}

    static inline engine::Event<int> OnHeroFallen; // himself, not a clone

    // Each time he is shown, after Player::Init.
    void SetAtkHealth(float barHeight, float block, float critical, float criticalBonus);

    void TakeDamage(const DamageData& damageData) override;

    // --- healing ----------------------------------------------------------------------------------------------------

    void LifeSteal(double amount);
    void ApplyBattleSkillHeal(float share, int effectId, float keepTime);

    // --- shield -----------------------------------------------------------------------------------------------------

    // Each charge swallows one attack, whatever it would have done.
    void AddShield(int charges, int soundId);

    // --- effects that he wears --------------------------------------------------------------------------------------

    // In between the attackers take back what hits him.
    void ShowBattleReflectEffect(int effectId, float keepTime);
    void HideBattleReflectEffect();
    bool HasBattleReflectEffect() const { return m_Reflect.IsShown(); }
    void CleanupAttachedBattleEffects();

    // Forgets them without hiding them; tells how many there were.
    int ResetAttachedEffectEntityIdsForHide();

    // --- the bar, while a figure of stone stands in for his own ------------------------------------------------------

    void BindHealthCanvasToPetrifyVisual(engine::SceneObject& figure, float barHeight);
    void RestoreDefaultHealthCanvas();

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void ApplySingleDamage(DamageData& hit) override;
    void ApplyReflectIfActive(const DamageData& hit) const;
    double GetRealHurt(const DamageData& hit) override;
    void Die() override;

    void BattleSkillRecover(const SkillCast& cast);
    void BattleSkillMorale(const SkillCast& cast);
    void BattleSkillShockwave(const SkillCast& cast);

    void TakeSpawnBonus();
    engine::Routine SkillBuff(SkillCast cast);
    engine::Routine ShowShield(int soundId);
    void DecShield();

    engine::Ref<GFPlayer> gfPlayer;
    engine::Ref<Player> m_Player;
    float m_DefaultHealthCanvasFixY = 0;

    int shieldNum = 0;
    bool m_Reflects = false;
    bool FirstShield = true; // it waits for his entrance; later ones, in later battles too, do not

    AttachedEffect m_BuffGrow, m_Morale, m_Heal, m_Reflect, m_MagicShield;
};

} // namespace Corvane
