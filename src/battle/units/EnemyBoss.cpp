/*
 * Gives an enemy a skill that takes the place of an ordinary blow once enough blows have been
 * counted. Init reads the skill's timing and numbers, BeginAttack chooses between blow and skill,
 * and the skill's routine either strikes the target or calls in other enemies. An enemy without a
 * skill fights as the base class does.
 */
#include "battle/units/EnemyBoss.h"

#include "battle/entities/SpawnFlash.h"
#include "battle/units/EnemyAnimation.h"
#include "battle/units/EnemyHealth.h"
#include "datatables/BattleTables.h"
#include "datatables/CellValue.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "state/CurrencyManager.h"

using namespace engine;

namespace Corvane
{

REGISTER_COMPONENT(EnemyBoss);

namespace
{

constexpr int BlowsBeforeSkill = 2;
constexpr int StrikeSkill = 1; // every other kind calls for help
constexpr int Called = 3;

std::vector<double> ReadNumbers(std::string_view text)
{
    std::vector<double> numbers;
    ForEachPiece(text, '|', [&](std::string_view piece) { numbers.push_back(ParseCellNumber<double>(piece)); });
    return numbers;
}

} // namespace

void EnemyBoss::Init(const GFEnemyData& data)
{
    Enemy::Init(data);
    attackTimes = 0;
    m_Skill = m_drEnemyBoss ? AttackValues(*m_drEnemyBoss) : AttackValues();
    // It lands after the same time as an ordinary blow; only the rest is its own.
    m_Skill.attackActionTime += m_Attack.attackTime - m_Skill.attackTime;
    // Follows the shift above, which needs the old value. With a skill of 0.5 and 2 seconds and a
    // blow landing at 0.3, the whole becomes 1.8, and the 1.5 seconds after the hit remain.
    m_Skill.attackTime = m_Attack.attackTime;
    enemyAnimation->SetBlow("skill", m_Skill.attackTime, m_Skill.attackActionTime);

    m_SkillNumbers.clear();
    if (!IsBossUnit())
        return;
    try {
        m_SkillNumbers = ReadNumbers(data.SkillInfo);
    } catch (const std::exception& error) {
        Log::Error("The skill of boss {0} is unreadable: {1}", data.ID, error.what());
    }
    // Later code indexes without checking, so the size is fixed here: missing numbers become 0,
    // surplus ones are cut. After a failed read the list is still empty and becomes all zeros.
    m_SkillNumbers.resize(bossSkill == StrikeSkill ? 1 : 3);
}

void EnemyBoss::BeginAttack(IDamageable& target)
{
    if (attackTimes < BlowsBeforeSkill || !IsBossUnit()) {
        Enemy::BeginAttack(target);
        return;
    }
    // Cleared at the start, not at the hit, so a skill that is stopped halfway has used up its
    // blows too.
    attackTimes = 0;
    enemyAnimation->PlayNextAnimation("skill");
    PlayAtkSound(m_Skill);
    StartAttack(SkillCoroutine(target));
}

// Holds a TargetRef because the target may fall during the wait; Standing is then null and the
// strike is left out. A call for help needs no target.
Routine EnemyBoss::SkillCoroutine(TargetRef target)
{
    co_await Seconds(m_Skill.attackTime);
    if (bossSkill != StrikeSkill)
        BossSkillCall();
    else if (IDamageable* victim = target.Standing())
        Strike(*victim, m_Skill, m_SkillNumbers[0], HitType::Common);
    // Keeps the routine running, and with it IsAttacking, until the next attack may begin.
    co_await Seconds(m_Skill.attackActionTime - m_Skill.attackTime);
}

// They appear in one place and make room for each other.
void EnemyBoss::BossSkillCall() const
{
    const int enemy = static_cast<int>(m_SkillNumbers[0]);
    const DREnemy* row = CurrencyManager::Instance().GetEnemy(enemy);
    if (!row) {
        Log::Error("A boss calls enemy {0}, who does not exist.", enemy);
        return;
    }
    // Drawn once, before the loop, so that all who are called share the place.
    const float up = Random::Range(-1.0f, 1.0f), aside = Random::Range(-2.0f, 2.0f);
    const Vec3 place = Object().LocalPosition() + Vec3(aside, up);
    for (int i = 0; i < Called; ++i) {
        auto data =
            std::make_shared<GFEnemyData>(Entity::GenerateSerialId(), enemy, row, m_SkillNumbers[1], m_SkillNumbers[2]);
        data->Position = place;
        EntityExtension::ShowGFEnemy(std::move(data));
        ShowSpawnFlash(place);
    }
}

} // namespace Corvane
