/*
 * Dresses an enemy in the skin for the kind of level and switches his glow while he is charmed.
 */
#include "battle/units/EnemyAnimation.h"

#include "engine/scene/SceneObject.h"
#include "state/BattleState.h"

using namespace engine;

namespace Corvane
{

REGISTER_COMPONENT(EnemyAnimation);

namespace
{

constexpr Color CharmedPurpleTint{0.72f, 0.42f, 1, 1};

} // namespace

void EnemyAnimation::OnEnabled()
{
    UnitAnimation::OnEnabled();
    if (!BattleState::IsBossLevel()) // there they come as themselves
        Figure().SetSkin(BattleState::IsZombieLevel() ? "zombie" : "blue");
}

void EnemyAnimation::SetCharmedPurple(bool enabled)
{
    m_IsCharmedPurple = enabled;
    Figure().SetGlow(enabled ? CharmedPurpleTint : Skeleton::NoGlow);
}

void EnemyAnimation::ResetColor()
{
    // Enemy::OnStep compares this flag with the charm, so a colour reset during a charm is
    // followed by a new tint.
    m_IsCharmedPurple = false;
    UnitAnimation::ResetColor();
}

} // namespace Corvane
