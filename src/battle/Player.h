#pragma once

#include "battle/BaseCharacter.h"
#include "core/entities/EntityData.h"

namespace Corvane
{

class GFPlayer;
class PlayerAnimation;
class PlayerHealth;

// A soldier in the field. He walks toward the enemy, looks for a target, goes for it, and strikes or shoots it.
class Player : public BaseCharacter
{
public:
    // Each time he is shown.
    void Init(const GFPlayerData& data);

    void MoveTowardsTarget(IDamageable& target) override;
    void Attack(IDamageable& target) override;

    // --- what heroes do differently ---------------------------------------------------------------------------------

    virtual void ApplyAttackSkills(IDamageable& /*target*/, double& /*damage*/) {} // as a hit lands
    virtual void OnBeforeSetAtkHealth(double& /*attack*/, double& /*maxHealth*/) {}
    virtual double LifeSteal(double /*damage*/) { return 0; } // what a hit heals

    // --- what skills do to him --------------------------------------------------------------------------------------

    // Grey and still, or changed to a figure of stone when a buff choice casts it.
    void EnterPetrifyState(int overlayEffectEntityId);
    void EnterPetrifyBuffState();
    void ExitPetrifyState(bool forEntityHide);
    bool HasPetrifyState() const;

    bool IsBattleSplitClone = false, IsHeroSkillClone = false;
    void MarkBattleSplitClone() { IsBattleSplitClone = true; }
    void MarkHeroSkillClone() { IsHeroSkillClone = true; }
    void BeginAsBattleSplitClone(); // stands there at once

    // Forgets the effects that he wears, without hiding them; tells how many there were.
    int ResetAttachedEffectEntityIdsForHide();
};

} // namespace Corvane
