#pragma once

#include "battle/heroes/IHeroSkill.h"

namespace Corvane
{

struct DRHeroSkill;

// A skill as a row of the table HeroSkill describes it. Each kind answers only the moments that it cares about.
class HeroSkillBase : public IHeroSkill
{
public:
    int UnlockStar() const final { return m_UnlockStar; }
    void OnUnlock(Player&) override {}
    void OnAttack(Player&, IDamageable&, double&) override {}
    void OnUpdate(Player&, float) override {}
    void OnBattleStart(Player&) override {}

protected:
    explicit HeroSkillBase(const DRHeroSkill& row);

    void PlaySkillSound() const;

    const float keeptime; // how long what it shows can be seen
    const int atkSound;   // 0 for none

private:
    const int m_UnlockStar;
};

} // namespace Corvane
