/*
 * Ties the food bar to the battle: hidden on creation, shown when a level starts, hidden again
 * when OnReturnMain is raised.
 */
#include "battle/food/MeatPanel.h"

#include "engine/scene/Fields.h"
#include "state/BattleState.h"

namespace Corvane
{

REGISTER_COMPONENT(MeatPanel);

void MeatPanel::Describe(engine::Fields& f)
{
    f("_meatGenerationPanel", _meatGenerationPanel);
}

void MeatPanel::OnStarted()
{
    m_Events += BattleState::OnLevelStart.Subscribe(this, &MeatPanel::ShowPanel);
    m_Events += BattleState::OnReturnMain.Subscribe(this, &MeatPanel::HidePanel);
}

} // namespace Corvane
