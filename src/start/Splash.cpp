/*
 * Loads the scene named by row 2 of the DRScene table one second after the component has started;
 * without that row nothing is loaded.
 */
#include "start/Splash.h"

#include "core/GameEntry.h"
#include "core/utils/AssetUtility.h"
#include "datatables/AssetTables.h"

namespace Corvane
{

REGISTER_COMPONENT(Splash);

void Splash::OnStarted()
{
    CallAfter(1, [this] {
        if (const DRScene* row = GameEntry::DataTable->GetDataRow<DRScene>(2))
            GameEntry::Scene->LoadScene(AssetUtility::GetSceneAsset(row->AssetName), 0, this);
    });
}

} // namespace Corvane
