/*
 * Counts kills for the current stage's three boxes and decides when they unlock. Deeds drive it: a
 * beaten enemy adds a kill, a win adds box3TargetNum more, and the end of a battle compares the
 * counts with the targets, clears them and raises OnOneBattleOverSuccess. The records go through
 * Boxes(), which holds one stage at a time; GetRemainReward reads the other stages straight from
 * the store.
 */
#include "shop/packs/BuildingPackManager.h"

#include "battle/bases/LevelPlan.h"
#include "datatables/DailyTables.h"
#include "state/CurrencyManager.h"
#include "state/Deeds.h"
#include "state/KeptRecord.h"

#include <algorithm>

namespace Corvane
{
namespace
{

struct StageBoxes
{
    int stage = 0;
    std::array<BuildingPackBoxDO, BuildingPackManager::BoxCount> boxes;
};

StageBoxes LoadBoxes()
{
    StageBoxes loaded{.stage = Store().GetBattleLevel()};
    for (int box = 0; box < BuildingPackManager::BoxCount; ++box)
        loaded.boxes[box] = Store().GetBuildingPackBox(loaded.stage, box + 1);
    return loaded;
}

void SaveBoxes(const StageBoxes& changed)
{
    const framework::HoldSaves together;
    // Saved under the stage they were loaded for, even if the battle level has changed since.
    // Boxes count from 1, the array from 0.
    for (int box = 0; box < BuildingPackManager::BoxCount; ++box)
        Store().SaveBuildingPackBox(changed.stage, box + 1, changed.boxes[box]);
}

KeptRecord<StageBoxes> s_Boxes{LoadBoxes, SaveBoxes};

KeptRecord<StageBoxes>& Boxes()
{
    // The kept record belongs to one stage and is dropped once the battle level differs, so use
    // Boxes() rather than s_Boxes.
    if (s_Boxes.Get().stage != Store().GetBattleLevel())
        s_Boxes.Forget();
    return s_Boxes;
}

int TargetPer(int boxNum)
{
    return boxNum == 1   ? BuildingPackManager::box1TargetPer
           : boxNum == 2 ? BuildingPackManager::box2TargetPer
                         : BuildingPackManager::box3TargetPer;
}

bool HasPending(int firstStage, int lastStage)
{
    for (int stage = firstStage; stage <= lastStage; ++stage)
        for (int box = 1; box <= BuildingPackManager::BoxCount; ++box)
            if (const auto known = Store().GetBuildingPackBox(stage, box); known.canGetReward && !known.getReward)
                return true;
    return false;
}

const auto s_Done = Deeds::OnDone.Subscribe([](Deed deed, double) {
    if (deed == Deed::EnemyBeaten)
        BuildingPackManager::ProcessCount(1);
    // A win must add its kills before CaculateProcessCount below, which sets the counts back to 0.
    if (deed == Deed::CampaignWon)
        BuildingPackManager::ProcessCount(BuildingPackManager::box3TargetNum);
    if (deed == Deed::CampaignWon || deed == Deed::CampaignLost)
        BuildingPackManager::CaculateProcessCount();
});

} // namespace

void BuildingPackManager::ProcessCount(int kills)
{
    Boxes().Change([kills](StageBoxes& stage) {
        for (BuildingPackBoxDO& box : stage.boxes)
            box.processNum += kills;
    });
}

void BuildingPackManager::CaculateProcessCount()
{
    const int enemies = GetEnemyCount();
    // Integer division rounds down. With 50 enemies the targets are 15, 35 and 1000: a loss after
    // 20 kills unlocks box 1, a win after 20 counts 1020 and unlocks all three.
    const int targets[] = {enemies * box1TargetPer / 100, enemies * box2TargetPer / 100, box3TargetNum};
    Boxes().Change([&targets](StageBoxes& stage) {
        for (int box = 0; box < BoxCount; ++box) {
            BuildingPackBoxDO& record = stage.boxes[box];
            // Once unlocked, a box stays so after a weaker battle. Clearing the count keeps
            // battles from adding up.
            record.canGetReward = record.canGetReward || record.processNum >= targets[box];
            record.processNum = 0;
        }
    });
    OnOneBattleOverSuccess.Raise();
}

BuildingPackManager::Box BuildingPackManager::GetCurBuildingPackBuyNum(int boxNum)
{
    // at() throws for a number outside 1 to 3, before the branches below take any other number for
    // box 3.
    const BuildingPackBoxDO& record = Boxes().Get().boxes.at(boxNum - 1);
    Box box{.getReward = record.getReward,
            .canGetReward = record.canGetReward && !record.getReward,
            .TargetPer = TargetPer(boxNum)};
    if (const auto* row = GameEntry::DataTable->GetDataRow<DRBuildingPack>(Store().GetBattleLevel())) {
        const auto reward = [](int type, int count) { return PackReward{static_cast<PackRewardType>(type), count}; };
        if (boxNum == 1)
            box.Rewards = {reward(row->Box11Type, row->Box11Num), reward(row->Box12Type, row->Box12Num)};
        else if (boxNum == 2)
            box.Rewards = {reward(row->Box21Type, row->Box21Num), reward(row->Box22Type, row->Box22Num)};
        else
            box.Rewards = {reward(row->Box31Type, row->Box31Num), reward(row->Box32Type, row->Box32Num)};
    }
    return box;
}

void BuildingPackManager::SaveOpened(int boxNum)
{
    Boxes().Change([boxNum](StageBoxes& stage) {
        BuildingPackBoxDO& box = stage.boxes.at(boxNum - 1);
        box.id = boxNum;
        box.getReward = true;
    });
}

std::pair<bool, bool> BuildingPackManager::GetRemainReward()
{
    // Level 13 as the chapter's third stage makes before 10; with 5 buildings a chapter, 11 to 12
    // and 14 to 15 are searched. On a chapter's first stage the earlier range is empty and gives
    // false.
    const int current = Store().GetBattleLevel(), before = current - Store().GetEnemyBuildCur();
    return {HasPending(before + 1, current - 1), HasPending(current + 1, before + PlayerState::BuildingsInChapter)};
}

int BuildingPackManager::GetEnemyCount()
{
    return Store().GetEnemyBuildingDR() ? LevelPlan::Read(LevelType::MainLevel).EnemyCount() : 0;
}

} // namespace Corvane
