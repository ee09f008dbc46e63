/*
 * Runs a mine from its fall to its blast as one routine, started when the entity is shown. Lie
 * plays the entrance, waits until an enemy comes near, starts the attack movement, deals the
 * damage shortly after and hides the entity once the movement is over. A mine with valid data also
 * puts itself on a list in NewSkillsBattleSkill, through which it can be hidden from outside;
 * OnHide takes it off again, whichever way it ends.
 */
#include "battle/skills/BattleMine.h"

#include "battle/combat/BattleTargetLayers.h"
#include "battle/combat/Victims.h"
#include "battle/skills/NewSkillsBattleSkill.h"
#include "core/SoundExtension.h"
#include "engine/base/Log.h"
#include "state/BattleState.h"

using namespace engine;

namespace Corvane
{

REGISTER_COMPONENT(BattleMine);

namespace
{

constexpr int BuffMine = CardEffectOf(SkillType::Mine);
constexpr int BlastSound = 90149, BuffBlastSound = 90199;

constexpr float TriggerRadius = 0.65f, BlastRadius = 3;
constexpr double BlastDelaySeconds = 0.3;
constexpr float BaseMineExplosionRenderZ = -20; // before everybody

bool IsOver(const std::shared_ptr<SkeletonTrack>& movement)
{
    return !movement || movement->time >= movement->Length();
}

} // namespace

void BattleMine::OnInit(const framework::UserData& userData)
{
    Entity::OnInit(userData);
    m_SkeletonAnimation = Object().GetBelow<Skeleton>();
    m_BlastPoint = Object().Find("BlastPoint");
    // With no such child the blast starts from the mine itself, so m_BlastPoint can be used later
    // without a test.
    if (!m_BlastPoint)
        m_BlastPoint = &Object();
}

void BattleMine::OnShow(const framework::UserData& userData)
{
    Entity::OnShow(userData);
    auto data = GetData<BattleMineData>();
    if (!data) {
        Log::Error("BattleMine data is invalid.");
        return;
    }
    NewSkillsBattleSkill::RegisterActiveMine(*this);
    StartRoutine(Lie(std::move(data)));
}

void BattleMine::OnHide(bool isShutdown, const framework::UserData& userData)
{
    NewSkillsBattleSkill::UnregisterActiveMine(*this);
    Entity::OnHide(isShutdown, userData);
}

void BattleMine::HideSelf()
{
    HideEntity(*this);
}

// The routine holds its own share of the data, which has to outlast all the waits.
Routine BattleMine::Lie(std::shared_ptr<const BattleMineData> data)
{
    std::shared_ptr<SkeletonTrack> movement = PlaySpineAnimation("initial", false);
    co_await Until([&] { return IsOver(movement); });
    PlaySpineAnimation("walk", true);
    // Once the battle has ended the mine no longer goes off: it stays in this wait until it is
    // hidden from elsewhere.
    co_await Until([this] { return !BattleState::IsBattleEnd() && IsEnemyInTriggerRange(); });

    if (data->TypeId != BuffMine)
        Object().SetPosition({Object().Position().XY(), BaseMineExplosionRenderZ});
    movement = PlaySpineAnimation("attack", false);
    // The damage falls 0.3 seconds into the attack, not at its end. If the movement is missing,
    // the delay still applies, and the mine hides right after the blast.
    co_await Seconds(BlastDelaySeconds);
    ApplyBlastDamage(*data);
    co_await Until([&] { return IsOver(movement); });
    HideSelf();
}

// A movement that the figure does not have is over at once.
std::shared_ptr<SkeletonTrack> BattleMine::PlaySpineAnimation(const char* name, bool loop)
{
    auto movement = m_SkeletonAnimation ? m_SkeletonAnimation->Play(name, loop) : nullptr;
    if (movement)
        m_SkeletonAnimation->Apply();
    else
        Log::Warning("[BattleMine] Missing Spine animation: {0}", name);
    return movement;
}

bool BattleMine::IsEnemyInTriggerRange() const
{
    // One victim within 0.65 is enough to set it off; the blast itself then reaches 3 around
    // m_BlastPoint.
    bool isAnybody = false;
    ForEachVictim(Object().Position().XY(), TriggerRadius, BattleTargetLayers::PlayerSideEnemyMask,
                  [&](IDamageable&) { isAnybody = true; });
    return isAnybody;
}

void BattleMine::ApplyBlastDamage(const BattleMineData& data)
{
    SoundExtension::PlaySound(data.TypeId == BuffMine ? BuffBlastSound : BlastSound);
    NewSkillsBattleSkill::DealCircleDamageToEnemies(m_BlastPoint->Position(), BlastRadius, data.DamageMultiplier,
                                                    "Mine");
}

} // namespace Corvane
