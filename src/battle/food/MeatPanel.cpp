#include "battle/food/MeatPanel.h"

#include "battle/GameManager.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(MeatPanel);

void MeatPanel::Describe(engine::Fields& f)
{
    f("_meatGenerationPanel", _meatGenerationPanel);
}

void MeatPanel::OnStarted()
{
    m_Events += GameManager::OnLevelStart.Subscribe(this, &MeatPanel::ShowPanel);
    m_Events += GameManager::OnReturnMain.Subscribe(this, &MeatPanel::HidePanel);
}

} // namespace Corvane
