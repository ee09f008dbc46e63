#pragma once

#include "battle/units/Enemy.h"

namespace Corvane
{

// A boss strikes twice, and then uses his skill: a blow of its own strength, or a call for help. His level says which.
class EnemyBoss : public Enemy
{
public:
    void Init(const GFEnemyData& data) override;

protected:
    void BeginAttack(IDamageable& target) override;
    void AddAttackTimes() override { ++attackTimes; }

private:
    engine::Routine SkillCoroutine(TargetRef target);
    void BossSkillCall() const;

    int attackTimes = 0; // since his last skill
    AttackValues m_Skill;
    std::vector<double> m_SkillNumbers; // the damage; or enemy, attack and health of those who come
};

} // namespace Corvane
