/*
 * Holds one of the player's counts against the need in a SystemOpen row to decide whether a
 * feature is open; for a few features a record of earlier use opens them too. Tutorial steps are
 * separate: a saved flag of 0 means the step is still due.
 */
#include "state/PlayerGates.h"

#include "core/GameEntry.h"
#include "datatables/ProgressionTables.h"
#include "engine/base/Log.h"

namespace Corvane
{
namespace
{

// What a row of SystemOpen counts.
enum OpenType
{
    // The numbers must match the OpenType column of the table.
    BattlesEntered = 1,
    BattlesWon = 2,
    BattlesLost = 3,
    PlayerPlace = 4, // chapter × 100 + building
    EnemyPlace = 5,
    BattlesEnteredHere = 9, // at the viewed stage
    BattlesLostHere = 10,
    KingLevel = 11,
};

} // namespace

const DRSystemOpen* PlayerGates::GetSystemOpenDR(int id) const
{
    const auto* row = GameEntry::DataTable->GetDataRow<DRSystemOpen>(id);
    if (!row)
        engine::Log::Warning("Can not load DRSystemOpen '{0}' from data table.", id);
    return row;
}

int PlayerGates::GetTypeHaveNum(int openType) const
{
    switch (openType) {
    case BattlesEntered:
        return GetBattleIn();
    case BattlesWon:
        return battleWin;
    case BattlesLost:
        return battleFail;
    case PlayerPlace:
        // Chapter 2, building 5 gives 205 and chapter 3, building 1 gives 301, so later places
        // compare higher as long as buildings stay below 100.
        return playerChapter * 100 + playerBuilding;
    case EnemyPlace:
        return enemyChapter * 100 + enemyBuilding;
    case BattlesEnteredHere:
        return GetEnemyBattleIn();
    case BattlesLostHere:
        return GetEnemyBattleFail();
    case KingLevel:
        return kingLev;
    default:
        return 0;
    }
}

bool PlayerGates::CanEnterRush(RushKind kind) const
{
    // Indexed by RushKind, so the order here must follow the values of that enum.
    constexpr SystemOpenId gates[] = {SystemOpenId::Activity, SystemOpenId::RomeRush, SystemOpenId::BossRush};
    return IsCommonOpen(gates[static_cast<size_t>(kind)]) && (GetRush(kind).keys > 0 || GetRush(kind).video != 0);
}

bool PlayerGates::IsCommonOpen(int id) const
{
    const DRSystemOpen* row = GetSystemOpenDR(id);
    return row && (GetTypeHaveNum(row->OpenType) >= row->TypeNeed || IsKnown(id));
}

// These may have opened earlier for him than they would today. Whoever has them keeps them.
bool PlayerGates::IsKnown(int id) const
{
    switch (static_cast<SystemOpenId>(id)) {
    case SystemOpenId::LuckSpin:
        return !GetWheelSpinTodayRecord().spinFreeTodayDate.empty();
    case SystemOpenId::Quest:
        return !GetQuestDailyRefreshDate(false).empty();
    case SystemOpenId::Season:
        return !GetSeasonInfoBOs().empty();
    default:
        return false;
    }
}

bool PlayerGates::IsCommonOpenExact(int id) const
{
    const DRSystemOpen* row = GetSystemOpenDR(id);
    // Equal, not at least: with a need of 5 it is true at 5 and false again at 6.
    return row && GetTypeHaveNum(row->OpenType) == row->TypeNeed;
}

bool PlayerGates::IsPlayerBtnOpen()
{
    return IsGuideDue(Saved::PlayerBtnGuide, false) && IsCommonOpen(SystemOpenId::PlayerBtn_1);
}

bool PlayerGates::IsDailyTaskAwardOpen()
{
    const bool hasFinished = Load(Saved::DailTaskTimes) >= 1, isOpen = IsCommonOpen(SystemOpenId::DailyTaskAward);
    // A count above 1 is brought down to 1 here, whether or not the gate is open.
    if (hasFinished)
        IsDailyTaskAwardOpened();
    return hasFinished && isOpen;
}

void PlayerGates::IsDailyTaskAwardOpened()
{
    SaveKey(Saved::DailTaskTimes.key, 1, false);
}

bool PlayerGates::IsGuideDue(const SavedEntry<int>& flag, bool guided, bool flush)
{
    // Written before the flag is read below, so a call with guided answers false at once.
    if (guided)
        SaveKey(flag.key, 1, flush);
    return Load(flag) == 0;
}

// Every call counts as seen for this run.
bool PlayerGates::IsSunGuide(bool guided)
{
    sunClick = 1;
    return IsGuideDue(Saved::SunGuide, guided);
}

void PlayerGates::RestSkipTimeline()
{
    // 0 makes the step due again.
    Save(Saved::SkipTimelineGuide, 0);
}

} // namespace Corvane
