// How far both sides have come, and the king's level.

#include "state/CurrencyManager.h"

#include "core/GameEntry.h"
#include "datatables/BattleTables.h"
#include "datatables/ProgressionTables.h"
#include "engine/base/Log.h"
#include "state/BattleState.h"

namespace Corvane
{

using engine::Log;

namespace
{

// Chapter and building together, compared field by field, so that ReturnToLastHome can tell
// whether a place had to move.
struct Place
{
    int chapter, building;
    bool operator==(const Place&) const = default;
};

// The place itself, or else the last one before it.
Place LastPlace(int side, const Place& wanted)
{
    // Both parts are kept within two digits, so that a building cannot spill over into the chapter
    // when they are joined as chapter * 100 + building.
    constexpr int mostChapters = 99;
    const int place = std::clamp(wanted.chapter, 0, mostChapters) * 100 + std::clamp(wanted.building, 0, 99);
    // The search starts at 101, so chapter 1, building 1 is the answer if no row fits. If the rows
    // of a side end at 406, a wanted 503 comes back as 406, which is chapter 4, building 6.
    int last = 101;
    for (const DRBuilding& row : GameEntry::DataTable->GetDataTable<DRBuilding>()->Rows())
        if (row.Id - side <= place)
            last = std::max(last, row.Id - side);
    return {last / 100, last % 100};
}

} // namespace

const DRBuilding* CurrencyManager::GetPlayerBuildingDR() const
{
    return GameEntry::DataTable->GetDataRow<DRBuilding>(GetPlayerBuildingDRID());
}

const DRBuilding* CurrencyManager::GetEnemyBuildingDR() const
{
    return GameEntry::DataTable->GetDataRow<DRBuilding>(GetEnemyBuildingDRID());
}

// A chapter exists if its first building has a row: from chapter 3 the row looked for is
// PlayersSide + 401.
bool CurrencyManager::HasNextChapter() const
{
    return GameEntry::DataTable->GetDataRow<DRBuilding>(PlayersSide + (playerChapter + 1) * 100 + 1);
}

double CurrencyManager::GetEnemyDiff() const
{
    const DRBuilding* row = GetEnemyBuildingDR();
    return row ? row->Addition : 1;
}

// Units 2 and 3 have a switch of their own; any other index counts as enabled, and
// SetPlayerEnabled ignores it.
bool CurrencyManager::GetPlayerEnabled(int index) const
{
    return index == 2 ? player2Enabled : index == 3 ? player3Enabled : true;
}

void CurrencyManager::SetPlayerEnabled(int index, bool enabled)
{
    if (index == 2)
        Set(Saved::Player2Enabled, player2Enabled, enabled);
    else if (index == 3)
        Set(Saved::Player3Enabled, player3Enabled, enabled);
}

// Crossing either end moves the chapter by one and lands on the nearest building of it. What goes
// beyond is not carried over: a step of 3 from the last building still leads to building 1 of the
// next chapter.
void CurrencyManager::AddPlayerBuild(int amount)
{
    const framework::HoldSaves together;
    playerBuilding += amount;
    if (playerBuilding > BuildingsInChapter) {
        playerBuilding = 1;
        Add(Saved::PlayerChapter, playerChapter, 1);
    } else if (playerBuilding <= 0) {
        playerBuilding = BuildingsInChapter;
        Add(Saved::PlayerChapter, playerChapter, -1);
    }
    Save(Saved::PlayerBuilding, playerBuilding);
}

void CurrencyManager::AddEnemyChapter(int amount)
{
    Add(Saved::EnemyChapter, enemyChapter, amount);
    RestSkipTimeline();
    Log::Info("升级文明时，重置跳过关卡弹窗记录!");
}

// enemyBuilding is the furthest stage reached and is saved; enemyBuildingCur is the one being
// fought and is not saved here. With gm the furthest stage moves directly and may cross into
// another chapter. Without it the call follows a won battle and stays within the chapter.
void CurrencyManager::AddEnemyBuild(int amount, bool gm)
{
    const framework::HoldSaves together;
    if (gm) {
        enemyBuilding += amount;
        if (enemyBuilding > BuildingsInChapter) {
            enemyBuilding = 1;
            AddEnemyChapter(1);
            SetLastPassed(0);
            CompleteLevelData();
        } else if (enemyBuilding <= 0) {
            enemyBuilding = BuildingsInChapter;
            AddEnemyChapter(-1);
        }
        Save(Saved::EnemyBuilding, enemyBuilding);
        enemyBuildingCur = enemyBuilding;
        return;
    }

    // Only a win at the furthest stage is progress. With 4 reached and 2 being fought, the next
    // stage is 3 and nothing is saved; a win at 4 with an amount of 1 makes both 5.
    battleLevelUp = enemyBuildingCur >= enemyBuilding;
    if (!battleLevelUp) {
        ++enemyBuildingCur; // a stage that was beaten before leads to the next one
        return;
    }
    enemyBuilding += amount;
    if (enemyBuilding > BuildingsInChapter) {
        // The last stage of a chapter is not left by winning. It stays the furthest one, and the
        // mark tells that it has been beaten, which IsDecayBattle reads; ResetEnemyBuilding takes
        // the mark away.
        enemyBuilding = BuildingsInChapter;
        SetLastPassed(1);
    }
    enemyBuildingCur = enemyBuilding;
    Save(Saved::EnemyBuilding, enemyBuilding);
}

void CurrencyManager::CompleteLevelData()
{
    const framework::HoldSaves together;
    // Taking off the whole balance goes through AddCoins so that OnCoinUpgrade is raised too; as
    // the amount is not positive, it does not count as earned.
    AddCoins(-coins, true);
    SetPlayerEnabled(2, false);
    SetPlayerEnabled(3, false);
    SaveFoodAmount(0);
    SaveHealthAmount(0);
}

void CurrencyManager::AddEnemyBuildCur(int num)
{
    // The choice stays between 1 and the furthest stage. The inner max matters while enemyBuilding
    // is 0, since std::clamp needs a lower bound that is not above the upper one.
    enemyBuildingCur = std::clamp(enemyBuildingCur + num, 1, std::max(enemyBuilding, 1));
    BattleState::OnRLMapLoaded.Raise();
}

void CurrencyManager::SetEnemyBuildCur()
{
    if (enemyBuildingCur == 0)
        enemyBuildingCur = enemyBuilding;
}

// Brings both sides back to places the building table has, if a saved one has no row. When either
// side is off, both are restored under one hold, and the stage being fought follows the furthest
// one.
void CurrencyManager::ReturnToLastHome()
{
    const Place home{playerChapter, playerBuilding}, stage{enemyChapter, enemyBuilding};
    const Place lastHome = LastPlace(PlayersSide, home), lastStage = LastPlace(EnemysSide, stage);
    if (home == lastHome && stage == lastStage)
        return;
    Log::Info("Nobody can live at {0} against {1}.", GetPlayerBuildingDRID(), GetEnemyBuildingDRID());
    const framework::HoldSaves together;
    RestorePlayerChapter(lastHome.chapter);
    RestorePlayerBuild(lastHome.building);
    RestoreEnemyChapter(lastStage.chapter);
    RestoreEnemyBuild(lastStage.building);
    enemyBuildingCur = lastStage.building;
}

void CurrencyManager::UpdateEnemyBuild()
{
    const framework::HoldSaves together;
    Set(Saved::EnemyChapter, enemyChapter, playerChapter);
    Set(Saved::EnemyBuilding, enemyBuilding, 1);
}

void CurrencyManager::ResetEnemyBuilding()
{
    const framework::HoldSaves together;
    Set(Saved::EnemyBuilding, enemyBuilding, 1);
    enemyBuildingCur = 1;
    SetLastPassed(0);
}

// One reason is enough: the enemy's furthest stage lies behind the player's building, the level
// was passed before, or the chapter's last stage is already beaten.
bool CurrencyManager::IsDecayBattle(int enemyLevel) const
{
    return enemyBuilding < playerBuilding || enemyLevel < enemyBuilding || lastPassed == 1;
}

// --- king -----------------------------------------------------------------------------------------------------------

void CurrencyManager::AddExp(int amount, bool updateNow)
{
    const framework::HoldSaves together;
    const int before = kingLev;
    exp += amount;
    // One gain can bring several levels. If levels 2 and 3 need 100 and 150, a gain of 270 at
    // level 1 with no experience ends at level 3 with 20 left, as long as level 4 needs more.
    // Beyond the table the last row's need repeats, so levels go on.
    for (int need = GetLevelExp(kingLev + 1); need > 0 && exp >= need; need = GetLevelExp(kingLev + 1)) {
        exp -= need;
        Add(Saved::KingLev, kingLev, 1);
    }
    // Raised once with the level finally reached, however many were gained, and after exp has been
    // reduced.
    if (kingLev > before)
        OnKingLevelUp.Raise(kingLev);
    Save(Saved::Exp, exp);
    OnEarned.Raise(Income::KingExp, amount, updateNow);
    if (updateNow)
        OnExpUpgrade.Raise(amount);
}

void CurrencyManager::SetKingLevAwarded(int level)
{
    Set(Saved::KingLevAwarded, kingLevAwarded, level);
    OnKingLevelAward.Raise();
}

namespace
{

// A column of the table KingLevel, and how the log speaks of it.
struct KingLevelColumn
{
    // A pointer to the member lets KingLevelValue serve both columns with the same checks. The
    // value in otherwise answers when the table or the row has nothing usable.
    int DRKingLevel::*value;
    int otherwise;
    const char *name, *greatest;
};

constexpr KingLevelColumn KingExp{&DRKingLevel::Exp, 20250000, "经验值", "默最大验值"};
constexpr KingLevelColumn KingDiamonds{&DRKingLevel::Diamonds, 5, "奖励", "最大奖励"};

// The levels count from 1 to the number of rows. Beyond them the last row holds.
int KingLevelValue(int level, const KingLevelColumn& column)
{
    if (level < 0) {
        Log::Warning("等级 {0} 不能为负数，使用默认{1}", level, column.name);
        return column.otherwise;
    }
    const auto* table = GameEntry::DataTable->GetDataTable<DRKingLevel>();
    const int count = table ? table->Count() : 0;
    if (count == 0) {
        Log::Warning(table ? "KingLevel数据表为空，使用默认{0}" : "KingLevel数据表未初始化，使用默认{0}", column.name);
        return column.otherwise;
    }
    // Level 0 takes row 1, and with 50 rows level 60 takes row 50. Both are logged further down,
    // once the value has proved usable.
    const int id = std::clamp(level, 1, count);
    const DRKingLevel* row = table->Find(id);
    if (!row) {
        Log::Warning("等级 {0} 的数据为空，使用默认{1}", level, column.name);
        return column.otherwise;
    }
    const int value = row->*column.value;
    // Results stay above zero. AddExp depends on it: each turn of its loop has to use up some
    // experience, or it would not end.
    if (value <= 0) {
        Log::Warning("等级 {0} 的{1} {2} 无效，使用默认{1}", level, column.name, value);
        return column.otherwise;
    }
    if (level == 0)
        Log::Warning("等级 {0} 超出范围，使用边界值 {1}", level, id);
    else if (level > count)
        Log::Warning("等级 {0} 超出数据表范围 [1, {1}]，使用{2}：{3}", level, count, column.greatest, value);
    return value;
}

} // namespace

int CurrencyManager::GetLevelExp(int level) const
{
    return KingLevelValue(level, KingExp);
}

int CurrencyManager::GetLevelDiamonds(int level) const
{
    return KingLevelValue(level, KingDiamonds);
}

} // namespace Corvane
