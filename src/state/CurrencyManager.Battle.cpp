// What battles ask of the store: rows of units, constants, names of levels.

#include "state/CurrencyManager.h"

#include "core/GameEntry.h"
#include "core/reports/SysLogEnum.h"
#include "engine/base/Log.h"
#include "state/BattleState.h"
#include "state/RushLevels.h"

namespace Corvane
{

using engine::Log;

namespace
{

constexpr int UnitsInBuilding = 3;
constexpr int DecoyUnit = 100100, DecoyEnemy = 20100;

// A missing row is logged under the given name and comes back as null, so callers have to check
// the pointer.
template <class Row>
const Row* FindRow(int id, const char* name)
{
    const auto* row = GameEntry::DataTable->GetDataRow<Row>(id);
    if (!row)
        Log::Warning("Can not load {0} '{1}' from data table.", name, id);
    return row;
}

} // namespace

// --- rows of units --------------------------------------------------------------------------------------------------

const DRPlayer* CurrencyManager::GetPlayer(int rowId) const
{
    return FindRow<DRPlayer>(rowId, "drPlayer");
}

const DREnemy* CurrencyManager::GetEnemy(int rowId) const
{
    return FindRow<DREnemy>(rowId, "drEnemy");
}

const DREnemyBoss* CurrencyManager::GetEnemyBoss(int rowId) const
{
    return FindRow<DREnemyBoss>(rowId, "drEnemyBoss");
}

// Calls visit with the row of the rush level being played. The row's type differs from mode to
// mode, so visit has to be a generic callable that returns one type for all of them and copes with
// null, which it gets outside the rush modes.
template <class Visit>
auto CurrencyManager::VisitRushRow(const Visit& visit)
{
    if (const auto dungeon = DungeonOf(BattleState::CurLevelType))
        return VisitRushLevel(*dungeon, GetRushLevelCur(*dungeon), visit);
    // The assignment inside the call lifts an activity level below 1 to 1 and keeps it in the
    // field, which is why this method and its callers cannot be const.
    if (BattleState::IsHolidayActivityLevel())
        return visit(FindRushLevel<DRActivityRush>(activityRushLevelCur = std::max(activityRushLevelCur, 1)));
    return visit(static_cast<const DRZombieRush*>(nullptr));
}

// Ids run by chapter, then building, then slot, with slots from 1. Chapter 2, building 3, slot 1
// is 100000 + 200 + 2 * 3 + 1 = 100207.
const DRPlayer* CurrencyManager::GetSoldier(int slot) const
{
    return GetPlayer(100000 + playerChapter * 100 + (playerBuilding - 1) * UnitsInBuilding + slot);
}

// Slot 0 is the decoy in all modes. In a rush level PlayerId names the unit of slot 1 and the
// other slots follow it by consecutive ids, so PlayerId 500 makes slot 3 row 502. Without a rush
// row, or with PlayerId 0, the player's own soldiers step in.
const DRPlayer* CurrencyManager::GetPlayerIndex(int slot)
{
    if (slot == 0)
        return GetPlayer(DecoyUnit);
    const int rushUnit = VisitRushRow([](const auto* row) { return row ? row->PlayerId : 0; });
    return rushUnit ? GetPlayer(rushUnit + slot - 1) : GetSoldier(slot);
}

// Goes by enemyBuildingCur, the stage being fought, and not by the furthest one reached. Chapter
// 2, stage 3, slot 2 is 20000 + 200 + 6 + 2 = 20208.
const DREnemy* CurrencyManager::GetEnemyIndex(int slot) const
{
    return GetEnemy(slot == 0 ? DecoyEnemy
                              : 20000 + enemyChapter * 100 + (enemyBuildingCur - 1) * UnitsInBuilding + slot);
}

// Boss and Rome levels take the attack from their rush row, and 0 if there is none. Elsewhere the
// unit in slot 1 decides, which GetPlayerIndex may itself take from a rush row.
double CurrencyManager::GetSkillDamageByAtk()
{
    if (BattleState::IsBossLevel() || BattleState::IsRomeLevel())
        return VisitRushRow([](const auto* row) { return row ? static_cast<double>(row->Atk_1) : 0; });
    const DRPlayer* soldier = GetPlayerIndex(1);
    return soldier ? soldier->DamageAmount : 0;
}

double CurrencyManager::GetSkillHealthByHp()
{
    if (BattleState::IsActivityLevel())
        return VisitRushRow([](const auto* row) { return row ? static_cast<double>(row->Hp_1) : 0; });
    const DRPlayer* soldier = GetPlayerIndex(1);
    return soldier ? soldier->MaxHealth : 0;
}

// These ids have a range of their own with six rows to a building, not three: chapter 1, building
// 2, index 1 is 10000 + 100 + 6 + 1 = 10107.
std::string CurrencyManager::GetCurPlayerNameByIndex(int index) const
{
    constexpr int rowsOfBuilding = 6;
    const DRPlayer* row = GetPlayer(10000 + playerChapter * 100 + (playerBuilding - 1) * rowsOfBuilding + index);
    return row ? row->PlayerName : "";
}

std::string CurrencyManager::GetEnemyName(int rowId) const
{
    const DRPlayer* row = GetPlayer(rowId);
    if (!row)
        return "";
    Log::Warning("id:{0} asset:{1} damage:{2} health:{3} radius:{4}", row->Id, row->AssetName, row->DamageAmount,
                 row->MaxHealth, row->AttackRadius);
    return row->PlayerName;
}

int CurrencyManager::GetGFPlayerCount(const std::string& entityGroup) const
{
    return GameEntry::Entity->EntityCount(entityGroup);
}

void CurrencyManager::LoadGameConfTest()
{
    // A constant without a row leaves the variable at the value it had. The number is cast to the
    // variable's own type, so an integer loses its fraction.
    const auto read = [](GameConf constant, auto& value) {
        if (const auto* row = GameEntry::DataTable->GetDataRow<DRGameConf>(static_cast<int>(constant)))
            value = static_cast<std::remove_reference_t<decltype(value)>>(row->FloatValue);
    };
    read(GameConf::BattleSpatter, BattleState::spatterHurt);
    read(GameConf::UnlimitedSkills, BattleState::unlimitedSkills);
    read(GameConf::BattleFoodFirstFreeAmount, battleFoodFirstFreeAmount);
    Log::Info("spatterHurt:{0} unlimitedSkills:{1} battleFoodFirstFreeAmount:{2}", BattleState::spatterHurt,
              BattleState::unlimitedSkills, battleFoodFirstFreeAmount);
}

// --- names of levels ------------------------------------------------------------------------------------------------

namespace
{

// What the analytics call a kind of level, and how the names of its levels begin.
struct LevelNames
{
    SysLogEnum::ActionObject kind;
    const char* prefix;
};

// ChristmasLevel shares its kind with the ordinary levels, so in the analytics the prefix alone
// tells the two apart.
LevelNames NamesOf(LevelType type)
{
    using Object = SysLogEnum::ActionObject;
    switch (type) {
    case LevelType::ZombieLevel:
        return {Object::BattleZombie, "levelzr_"};
    case LevelType::RomeLevel:
        return {Object::BattleLegends, "levelrm_"};
    case LevelType::BossLevel:
        return {Object::BattleBoss, "levelbo_"};
    case LevelType::ChristmasLevel:
        return {Object::BattleMain, "levelact_"};
    default:
        return {Object::BattleMain, "level_"};
    }
}

} // namespace

SysLogEnum::ActionObject CurrencyManager::GetSysLogBattleName() const
{
    return NamesOf(BattleState::CurLevelType).kind;
}

// Dungeons count by the level chosen on their ladder, holiday levels by the activity's level, and
// the rest by GetBattleLevel. GetLevelName appends this number to the prefix: level 4 of the
// zombie ladder becomes "levelzr_4".
int64_t CurrencyManager::GetSysLogBattleLevel() const
{
    if (const auto dungeon = DungeonOf(BattleState::CurLevelType))
        return GetRush(*dungeon).levelCur;
    return BattleState::IsHolidayActivityLevel() ? activityRushLevelCur : GetBattleLevel();
}

std::string CurrencyManager::GetLevelName() const
{
    return NamesOf(BattleState::CurLevelType).prefix + std::to_string(GetSysLogBattleLevel());
}

} // namespace Corvane
