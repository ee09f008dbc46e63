// Reflect: soldiers return what hits them.

#include "battle/skills/NewSkillsBattleSkill.h"

#include "battle/GameManager.h"
#include "battle/combat/DamageData.h"
#include "battle/units/EnemyHealth.h"
#include "battle/units/Player.h"
#include "battle/units/PlayerHealth.h"
#include "core/entities/Entity.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"

#include <unordered_set>

using namespace engine;

namespace Corvane
{
namespace
{

constexpr float EffectAfterglow = 0.5f; // nobody loses his shield before the time is over

std::unordered_set<int> s_Reflecting; // their objects; whoever comes after the cast is not among them

void EndReflection()
{
    s_Reflecting.clear();
    for (const Player* soldier : NewSkillsBattleSkill::CollectSoldiers())
        soldier->playerHealth->HideBattleReflectEffect();
}

Routine Reflect(float seconds)
{
    const double end = Clock::GameTime() + seconds;
    co_await Until([&end] { return Clock::GameTime() >= end || GameManager::IsBattleEnd(); });
    EndReflection();
}

} // namespace

void NewSkillsBattleSkill::CastReflect()
{
    const float seconds = GetStrength(SkillType::Reflect);
    if (seconds == 0)
        return;
    s_Reflecting.clear();
    for (const Player* soldier : CollectSoldiers()) {
        s_Reflecting.insert(soldier->InstanceId());
        soldier->playerHealth->ShowBattleReflectEffect(GetEffectId(SkillType::Reflect), seconds + EffectAfterglow);
    }
    Restart(s_reflectCoroutine, Reflect(seconds));
    PlaySkillSound(SkillType::Reflect);
    Log::Info("[Reflect] duration={0}s", seconds);
}

// Before the victim feels it himself. He takes it in full all the same.
void NewSkillsBattleSkill::ApplyReflectIfActive(const DamageData& hit, const PlayerHealth& victim)
{
    if (s_Reflecting.empty() || !s_Reflecting.contains(victim.Object().Get<Player>()->InstanceId()))
        return;
    const Entity* enemy = Entity::Find(hit.AttackerName);
    auto* attacker = enemy ? enemy->Object().Get<EnemyHealth>() : nullptr;
    if (attacker && !attacker->isDead && hit.PartDamage() > 0)
        attacker->TakeDamage({.AttackerName = victim.Object().Name(),
                              .BaseDamage = hit.PartDamage(),
                              .PositionZ = victim.Object().Position().z});
}

void NewSkillsBattleSkill::EndReflect(const Player& player)
{
    s_Reflecting.erase(player.InstanceId());
}

void NewSkillsBattleSkill::ReleaseAllReflect()
{
    EndReflection();
}

} // namespace Corvane
