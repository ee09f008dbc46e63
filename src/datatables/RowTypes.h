#pragma once

#include "datatables/AssetTables.h"
#include "datatables/BattleTables.h"
#include "datatables/DailyTables.h"
#include "datatables/EventTables.h"
#include "datatables/ProgressionTables.h"
#include "framework/tables/DataTable.h"

#include <memory>
#include <tuple>

namespace Corvane
{

// The tables of the game, in the order in which they are loaded.
using TableRows =
    std::tuple<DRAircraft, DRArmor, DRAsteroid, DREntity, DRMusic, DRScene, DRSound, DRThruster, DRUIForm, DRUISound,
               DRWeapon, DREnemy, DREnemyBoss, DRPlayer, DRCardBuyLevel, DRCardHero, DRBuilding, DRDailyTask,
               DRFoodProduce, DRBuildingPrice, DRDailyBonus, DRSystemOpen, DRWheelSpinAward, DRWheelSpinDailyCount,
               DRSkillInfo, DRZombieRush, DRRomeRush, DRBossRush, DRShop, DRSunDrops, DRGameConf, DRRune,
               DRSeasonReward, DRSeasonQuest, DRHeroEquipmentInfo, DRBuildingPack, DRKingLevel, DRHeroInfo, DRHeroSkill,
               DRRankings, DRHeroDrawItems, DRHeroDrawItemsSpecial, DRHeroLevelUp, DRActivityConfig,
               DRActivityDifficultyConfig, DRActivityGiftBoxConfig, DRActivityRewardPoolConfig, DRActivityRush,
               DRDialogLine, DRIntroComicPanel, DRDailyGuide, DRQuest, DRBattleBuff, DRBattleBuffTrigger,
               DRMailTemplate>;

// Row types that no asset needs yet.
using OtherRows = std::tuple<DRMedal, DRBuildPlayer, DRBuildEnemy, DRtest, DRZombie2Rush>;

// Calls `work.operator()<Row>()` for each row type of a list.
template <class Rows, class Work>
void ForEachRowType(Work&& work)
{
    [&]<class... Row>(std::tuple<Row...>*) { (work.template operator()<Row>(), ...); }(static_cast<Rows*>(nullptr));
}

// An empty table for the row type with this class name, such as "Corvane.DREnemy"; none when there is no such type.
std::unique_ptr<framework::DataTableBase> NewDataTable(std::string_view rowType);

} // namespace Corvane
