/*
 * Offers to jump over the rest of a chapter in exchange for bottles. The amounts shown on opening
 * come from the same constant and the same sum that are paid out on confirmation. Confirming pays
 * the bottles, moves both the player's and the enemy's side, and then hands over to GameManager.
 */
#include "battle/screens/SkipTimelineForm.h"

#include "battle/GameManager.h"
#include "core/GameEntry.h"
#include "core/reports/SysEventLogger.h"
#include "datatables/BattleTables.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(SkipTimelineForm);

namespace
{

constexpr int RedBottles = 1;

void LogSkip(SysLogEnum::GainType gain, int64_t amount)
{
    SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::Evolution,
                              .Action = SysLogEnum::ActionType::EvolveSkip,
                              .GainType = gain,
                              .Quantity = amount,
                              .Source = SysLogEnum::ChangeType::Free});
}

} // namespace

void SkipTimelineForm::Describe(engine::Fields& f)
{
    f("redBottlesTxt", redBottlesTxt);
    f("blueBottlesTxt", blueBottlesTxt);
    f("SkipTimelineFun", &SkipTimelineForm::SkipTimelineFun);
}

void SkipTimelineForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    CurrencyManager::Instance().IsSkipTimelineGuide(true);
    redBottlesTxt->SetContent(std::to_string(RedBottles));
    blueBottlesTxt->SetContent(std::to_string(GetBottomRewards()));
}

// Of the present building and all later ones of the chapter.
int SkipTimelineForm::GetBottomRewards()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    const int first = store.GetPlayerBuildingDRID();
    int total = 0;
    // Walks row ids upwards from the present building, so the ids of a chapter must follow one
    // another. With 6 buildings, the player at 4 and first = 104, it adds rows 104 to 106. Ids
    // without a row add nothing.
    for (int id = first; id <= first + CurrencyManager::BuildingsInChapter - store.playerBuilding; ++id)
        if (const auto* row = GameEntry::DataTable->GetDataRow<DRBuilding>(id))
            total += row->BottomRewards;
    return total;
}

void SkipTimelineForm::SkipTimelineFun()
{
    CurrencyManager& store = CurrencyManager::Instance();
    // Stops before anything is paid, so bottles are not given without a chapter to move to.
    if (!store.HasNextChapter())
        return;
    const framework::HoldSaves together; // the bottles and the chapter
    // Summed before AddPlayerBuild, because the sum starts at the player's present building.
    const int total = GetBottomRewards();
    engine::Log::Info("totalBottoms:{0}", total);
    store.AddBottles(total);
    LogSkip(SysLogEnum::GainType::BlueBottle, total);
    store.AddRedBottles(RedBottles, true);
    LogSkip(SysLogEnum::GainType::RedBottle, RedBottles);
    store.AddPlayerBuild(CurrencyManager::BuildingsInChapter);
    store.AddEnemyBuild(CurrencyManager::BuildingsInChapter, true);
    GameManager::Instance()->SkipTimeline();
}

} // namespace Corvane
