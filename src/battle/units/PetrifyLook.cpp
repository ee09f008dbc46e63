/*
 * Swaps a unit's own figure for one of stone and back. Wear looks up the assets and starts a load;
 * when that arrives, Show hides the original, puts the copy beside it and moves the health bar
 * over. TakeOff undoes this, and also calls off a load that is still under way by clearing
 * m_Wanted.
 */
#include "battle/units/PetrifyLook.h"

#include "battle/units/PlayerHealth.h"
#include "core/GameEntry.h"
#include "core/utils/AssetUtility.h"
#include "datatables/AssetTables.h"
#include "datatables/BattleTables.h"
#include "engine/base/Log.h"
#include "engine/scene/Template.h"

#include <algorithm>

using namespace engine;

namespace Corvane
{

REGISTER_COMPONENT(PetrifyLook);

namespace
{

constexpr int StoneRow = 100095;

} // namespace

void PetrifyLook::Wear(PlayerHealth& health)
{
    if (m_Wanted)
        return;
    const auto* row = GameEntry::DataTable->GetDataRow<DRPlayer>(StoneRow);
    if (!row) {
        Log::Warning("[Petrify] missing DRPlayer row id={0}", StoneRow);
        return;
    }
    const auto* entity = GameEntry::DataTable->GetDataRow<DREntity>(row->AssetName);
    if (!entity) {
        Log::Warning("[Petrify] missing DREntity row id={0}", row->AssetName);
        return;
    }
    // Set only once both rows are found, so a missing row does not block a later try.
    m_Wanted = true;
    const std::string asset = AssetUtility::GetEntityAsset(entity->AssetName);
    GameEntry::Resource->LoadTemplate(
        asset,
        [self = Ref<PetrifyLook>(this), wearer = Ref<PlayerHealth>(&health),
         barHeight = row->HpFixY](const Template& unit) {
            // Much may have changed during the load. If he was worn, taken off and worn again, two
            // loads can arrive; the first builds the figure and the second finds it there and does
            // nothing.
            if (self && self->m_Wanted && !self->m_PetrifyVisualRoot && self->IsActiveAndEnabled())
                self->Show(*wearer, *unit, barHeight);
        },
        [asset](const std::string& error) { Log::Warning("[Petrify] load failed path={0} err={1}", asset, error); });
}

// Only the figure of the stone unit is wanted; it hardens and then stands still on its own.
void PetrifyLook::Show(PlayerHealth& health, const TemplateNode& unit, float barHeight)
{
    const auto figure = std::ranges::find(unit.children, "Renderer", [](const Template& child) { return child->name; });
    if (figure == unit.children.end())
        return;
    m_OriginalRendererRoot = Object().Find("Renderer");
    m_OriginalRendererRoot->SetActive(false);
    m_PetrifyVisualRoot = &Instantiate(*figure, &Object());
    // Renamed so that a search for "Renderer", as in RestoreDefaultHealthCanvas, does not meet the
    // copy.
    m_PetrifyVisualRoot->SetName("PetrifyVisual");
    health.BindHealthCanvasToPetrifyVisual(*m_PetrifyVisualRoot, barHeight);
}

void PetrifyLook::TakeOff(PlayerHealth& health)
{
    // Cleared before the check, so that a load still on its way finds itself unwanted.
    m_Wanted = false;
    if (!m_PetrifyVisualRoot)
        return;
    m_OriginalRendererRoot->SetActive(true);
    // The bar goes back before the figure that carries it is destroyed.
    health.RestoreDefaultHealthCanvas();
    m_PetrifyVisualRoot->Destroy();
}

} // namespace Corvane
