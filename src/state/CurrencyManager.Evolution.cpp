// The next building, and all that begins anew with it.

#include "state/CurrencyManager.h"

#include "core/reports/FirebaseEventLogger.h"
#include "framework/settings/SettingComponent.h"

namespace Corvane
{

void CurrencyManager::UpgradeCivilizationData()
{
    {
        // A killed process finds the old building with its coins, or the new one without.
        const framework::HoldSaves together;
        AddPlayerBuild(1);
        CompleteLevelData();
        // Once the enemy has left his first age, only a journey sets him back.
        if (enemyChapter == 1 || playerBuilding == 1) {
            UpdateEnemyBuild();
            ResetEnemyBuilding();
        }
    }
    if (FirebaseEventLogger* logger = FirebaseEventLogger::Instance())
        logger->LogLevelUp(GetLevel());
    OnUpgradeCivilization.Raise();
}

} // namespace Corvane
