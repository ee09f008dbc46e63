// How far both sides have come, the battles fought, and the king's level.

#include "battle_flow/GameManager.h"
#include "core/GameEntry.h"
#include "daily/DailyGuideManager.h"
#include "daily/QuestManager.h"
#include "datatables/ProgressionTables.h"
#include "engine/base/Log.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

using engine::Log;

namespace
{

constexpr int BuildingsInChapter = 6;

// Battles are counted up to 99 at a stage, in the first chapters.
constexpr int CountedBattles = 99, CountedChapters = 4;

} // namespace

const DRBuilding* CurrencyManager::GetPlayerBuildingDR() const
{
    return GameEntry::DataTable->GetDataRow<DRBuilding>(GetPlayerBuildingDRID());
}

const DRBuilding* CurrencyManager::GetEnemyBuildingDR() const
{
    return GameEntry::DataTable->GetDataRow<DRBuilding>(GetEnemyBuildingDRID());
}

double CurrencyManager::GetEnemyDiff() const
{
    const DRBuilding* row = GetEnemyBuildingDR();
    return row ? row->Addition : 1;
}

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

void CurrencyManager::AddPlayerBuild(int amount)
{
    const framework::HoldSaves together;
    playerBuilding += amount;
    if (playerBuilding > BuildingsInChapter) {
        playerBuilding = 1;
        Add(Saved::PlayerChapter, playerChapter, 1);
    }
    else if (playerBuilding <= 0) {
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

void CurrencyManager::AddEnemyBuild(int amount, bool gm)
{
    const framework::HoldSaves together;
    if (gm) {
        enemyBuilding += amount;
        if (enemyBuilding > BuildingsInChapter) {
            enemyBuilding = 1;
            AddEnemyChapter(1);
            CompleteLevelData();
        }
        else if (enemyBuilding <= 0) {
            enemyBuilding = BuildingsInChapter;
            AddEnemyChapter(-1);
        }
        Save(Saved::EnemyBuilding, enemyBuilding);
        enemyBuildingCur = enemyBuilding;
        return;
    }

    battleLevelUp = enemyBuildingCur >= enemyBuilding;
    if (!battleLevelUp) {
        ++enemyBuildingCur; // a stage that was beaten before leads to the next one
        return;
    }
    enemyBuilding += amount;
    if (enemyBuilding > BuildingsInChapter) {
        enemyBuilding = BuildingsInChapter;
        SetLastPassed(1);
    }
    enemyBuildingCur = enemyBuilding;
    Save(Saved::EnemyBuilding, enemyBuilding);
}

void CurrencyManager::CompleteLevelData()
{
    const framework::HoldSaves together;
    AddCoins(-coins, true);
    SetPlayerEnabled(2, false);
    SetPlayerEnabled(3, false);
    SaveFoodAmount(0);
    SaveHealthAmount(0);
}

void CurrencyManager::AddEnemyBuildCur(int num)
{
    enemyBuildingCur = std::clamp(enemyBuildingCur + num, 1, std::max(enemyBuilding, 1));
    OnRLMapLoaded.Raise();
}

void CurrencyManager::HideSetting(bool hide)
{
    Log::Info("关闭加载界面！！");
    OnHideSetting.Raise(hide);
}

// --- statistics -----------------------------------------------------------------------------------------------------

int CurrencyManager::GetBattleIn() const
{
    Log::Debug("battleIn:{0}", battleIn);
    return battleIn;
}

void CurrencyManager::AddBattleIn(int num)
{
    Add(Saved::BattleIn, battleIn, num);
    CountEnemyBattle(Saved::EnemyBattleInOf);
    DailyGuideManager::SetBattleCountToday();
}

void CurrencyManager::AddBattleFail(int num)
{
    Add(Saved::BattleFail, battleFail, num);
    CountEnemyBattle(Saved::EnemyBattleFailOf);
    if (playerChapter == 1 && playerBuilding < enemyBuilding)
        upgradeGuide = true;
}

void CurrencyManager::RestoreBattleIn(int num)
{
    Set(Saved::BattleIn, battleIn, num);
    CountEnemyBattle(Saved::EnemyBattleInOf);
}

void CurrencyManager::RestoreBattleFail(int num)
{
    Set(Saved::BattleFail, battleFail, num);
    CountEnemyBattle(Saved::EnemyBattleFailOf);
}

void CurrencyManager::CountEnemyBattle(const SavedEntry<int>& entry)
{
    const int stage = GetEnemyBattleNum();
    const int value = LoadOf(entry, stage, stage);
    if (enemyChapter <= CountedChapters && value - stage < CountedBattles)
        SaveKey(entry.key + std::to_string(stage), value + 1, entry.pushed, true);
}

void CurrencyManager::RestoreEnemyBattleIn(int stage, int value)
{
    SaveKey(Saved::EnemyBattleInOf.key + std::to_string(stage), value, false, true);
}

void CurrencyManager::RestoreEnemyBattleFail(int stage, int value)
{
    SaveKey(Saved::EnemyBattleFailOf.key + std::to_string(stage), value, false, true);
}

void CurrencyManager::AddDefeatCur(int num)
{
    defeatCur += num;
    Log::Info("zrDefeatCur:{0}/{1}", defeatCur, defeatNeed);
    OnActivityCountDefeat.Raise();
    if (defeatCur >= defeatNeed)
        GameManager::Instance()->SetBattleType(BattleType::BattleWin);
}

float CurrencyManager::GetBattleKillPer() const
{
    if (enemyNum <= 0)
        return 0;
    return std::clamp(static_cast<float>(enemyCurKillNum) / static_cast<float>(enemyNum), 0.01f, 1.0f);
}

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
    for (int need = GetLevelExp(kingLev + 1); need > 0 && exp >= need; need = GetLevelExp(kingLev + 1)) {
        exp -= need;
        Add(Saved::KingLev, kingLev, 1);
    }
    if (kingLev > before)
        OnKingLevelUp.Raise(kingLev);
    Save(Saved::Exp, exp);
    QuestManager::ProcessQuest(QuestType::kingexp, amount, updateNow);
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

// A column of the table KingLevel. Beyond its end the last row holds for every level.
int KingLevelValue(int level, int DRKingLevel::*column, int otherwise)
{
    const auto* table = GameEntry::DataTable->GetDataTable<DRKingLevel>();
    const int count = table ? table->Count() : 0;
    const DRKingLevel* row = count > 0 && level >= 0 ? table->Find(std::clamp(level, 1, count)) : nullptr;
    if (row && row->*column > 0)
        return row->*column;
    Log::Warning("KingLevel {0} is not in the table of {1} rows, {2} is used.", level, count, otherwise);
    return otherwise;
}

} // namespace

int CurrencyManager::GetLevelExp(int level) const
{
    return KingLevelValue(level, &DRKingLevel::Exp, 20250000);
}

int CurrencyManager::GetLevelDiamonds(int level) const
{
    return KingLevelValue(level, &DRKingLevel::Diamonds, 5);
}

} // namespace Corvane
