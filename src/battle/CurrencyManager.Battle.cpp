// What battles ask of the store: rows of units, skills, names of levels.

#include "state/CurrencyManager.h"

#include "battle/GameManager.h"
#include "battle/buffs/BattleBuffRuntimeManager.h"
#include "battle/buffs/BattleBuffValueResolver.h"
#include "battle/combat/BattleDamageReservation.h"
#include "battle/entities/EntityExtension.h"
#include "battle/food/PlayerManager.h"
#include "battle/skills/NecromancyBattleSkill.h"
#include "battle/skills/NewSkillsBattleSkill.h"
#include "battle/units/GFPlayerManager.h"
#include "collection/PlayerAttributeManager.h"
#include "core/GameEntry.h"
#include "core/SoundExtension.h"
#include "core/UISoundManager.h"
#include "core/reports/SysEventLogger.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "skills/SkillType.h"
#include "state/RushLevels.h"

namespace Corvane
{

using engine::Log;

namespace
{

// Row ids count three units for each building, so this number is part of the id scheme of the
// tables and not just a limit.
constexpr int UnitsInBuilding = 3;
constexpr int DecoyUnit = 100100, DecoyEnemy = 20100;
constexpr int CoinDrop = 70004;

// Answers null after a warning if the row is missing, so callers have to check before they read
// from it.
template <class Row>
const Row* FindRow(int id, const char* name)
{
    const auto* row = GameEntry::DataTable->GetDataRow<Row>(id);
    if (!row)
        Log::Warning("Can not load {0} '{1}' from data table.", name, id);
    return row;
}

} // namespace

void CurrencyManager::OnStep()
{
    // Reservations age only while a battle runs.
    if (!GameManager::IsBattleEnd())
        BattleDamageReservation::Tick();
}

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

// Hands the visitor the current row of the rush being played, whose type depends on the kind of
// level. The visitor must accept each row type and null, and return the same type for all of them,
// since the return type is deduced from every branch.
template <class Visit>
auto CurrencyManager::VisitRushRow(const Visit& visit)
{
    const GameManager* game = GameManager::Instance();
    if (game && game->IsZombieLevel())
        return visit(FindRushLevel<DRZombieRush>(GetZombieRushLevelCur()));
    if (game && game->IsRomeLevel())
        return visit(FindRushLevel<DRRomeRush>(GetRomeRushLevelCur()));
    if (game && game->IsBossLevel())
        return visit(FindRushLevel<DRBossRush>(GetBossRushLevelCur()));
    // The level is raised to at least 1 and written back, so asking for the row can change the
    // stored level.
    if (game && game->IsHolidayActivityLevel())
        return visit(FindRushLevel<DRActivityRush>(activityRushLevelCur = std::max(activityRushLevelCur, 1)));
    // Without a game or outside these rushes the visitor still runs, with a null row. The type of
    // the pointer only serves to pick an overload.
    return visit(static_cast<const DRZombieRush*>(nullptr));
}

const DRPlayer* CurrencyManager::GetPlayerIndex(int slot)
{
    if (slot == 0)
        return GetPlayer(DecoyUnit);
    // A missing row and a PlayerId of 0 both mean no rush unit, and the campaign's own row is
    // taken instead.
    const int rushUnit = VisitRushRow([](const auto* row) { return row ? row->PlayerId : 0; });
    // Slots count from 1. In chapter 2, building 3, the first row is 100001 + 200 + 6 = 100207, so
    // slot 2 gives 100208. In a rush, slot 2 is the row after PlayerId.
    const int first = rushUnit ? rushUnit : 100001 + playerChapter * 100 + (playerBuilding - 1) * UnitsInBuilding;
    const int row = first + slot - 1;
    if (const GameManager* game = GameManager::Instance(); game && game->IsHolidayActivityLevel())
        Log::Info("rowId:{0} id:{1}", activityRushLevelCur, row);
    return GetPlayer(row);
}

const DREnemy* CurrencyManager::GetEnemyIndex(int slot) const
{
    // The same scheme for enemies, without a rush: chapter 2, building 3, slot 2 gives 20000 + 200
    // + 6 + 2 = 20208. Slot 0 is the decoy and skips the sum.
    return GetEnemy(slot == 0 ? DecoyEnemy
                              : 20000 + enemyChapter * 100 + (enemyBuildingCur - 1) * UnitsInBuilding + slot);
}

double CurrencyManager::GetSkillDamageByAtk()
{
    const GameManager* game = GameManager::Instance();
    // Boss and Rome rushes name the attack in their own row. Other levels take it from the soldier
    // in slot 1, which in the remaining rushes is found through PlayerId. A missing row gives 0,
    // and so a skill without damage.
    if (game && (game->IsBossLevel() || game->IsRomeLevel()))
        return VisitRushRow([](const auto* row) { return row ? static_cast<double>(row->Atk_1) : 0; });
    const DRPlayer* soldier = GetPlayerIndex(1);
    return soldier ? soldier->DamageAmount : 0;
}

double CurrencyManager::GetSkillHealthByHp()
{
    const GameManager* game = GameManager::Instance();
    // Health comes from the rush row on every activity level, a different condition from that for
    // damage above; changing one does not change the other.
    if (game && game->IsActivityLevel())
        return VisitRushRow([](const auto* row) { return row ? static_cast<double>(row->Hp_1) : 0; });
    const DRPlayer* soldier = GetPlayerIndex(1);
    return soldier ? soldier->MaxHealth : 0;
}

double CurrencyManager::GetBattleSkillDamage(int skillEffect)
{
    // The skill's value is a percentage: a real attack of 200 and a value of 150 give 300.
    return PlayerAttributeManager::GetRealValue(CardAttribute::damage, GetSkillDamageByAtk()) *
           BattleBuffValueResolver::GetSkillValue(skillEffect) / 100;
}

std::string CurrencyManager::GetCurPlayerNameByIndex(int index) const
{
    constexpr int rowsOfBuilding = 6;
    // These rows have an id range of their own, with six to a building: chapter 2, building 3,
    // index 1 gives 10000 + 200 + 12 + 1 = 10213. UnitsInBuilding does not apply here.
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

void CurrencyManager::AddPlayerEntity(engine::SceneObject& parent, int slot)
{
    const DRPlayer* row = GetPlayerIndex(slot);
    // A missing row has already been logged by the lookup; nothing is shown then.
    if (!row)
        return;
    auto unit = std::make_shared<GFPlayerData>(EntityExtension::GenerateSerialId(), row->AssetName, *row,
                                               row->DamageAmount, row->MaxHealth, row->MeatRequirement);
    unit->ParentTransform = &parent;
    EntityExtension::ShowGFPlayer(std::move(unit));
}

void CurrencyManager::AddEnemyEntity(engine::SceneObject& parent, int slot) const
{
    const DREnemy* row = GetEnemyIndex(slot);
    if (!row)
        return;
    auto enemy = std::make_shared<GFEnemyData>(EntityExtension::GenerateSerialId(), row->Id, row, row->DamageAmount,
                                               row->MaxHealth);
    enemy->ParentTransform = &parent;
    EntityExtension::ShowGFEnemy(std::move(enemy));
}

int CurrencyManager::GetGFPlayerCount(const std::string& entityGroup) const
{
    return GameEntry::Entity->EntityCount(entityGroup);
}

void CurrencyManager::LoadGameConfTest()
{
    const auto read = [](GameConf constant, auto& value) {
        // A missing row leaves the value as it was. The cast follows the type of the field, so a
        // whole-number field loses the fraction.
        if (const auto* row = GameEntry::DataTable->GetDataRow<DRGameConf>(static_cast<int>(constant)))
            value = static_cast<std::remove_reference_t<decltype(value)>>(row->FloatValue);
    };
    read(GameConf::BattleSpatter, spatterHurt);
    read(GameConf::UnlimitedSkills, unlimitedSkills);
    read(GameConf::BattleFoodFirstFreeAmount, battleFoodFirstFreeAmount);
    Log::Info("spatterHurt:{0} unlimitedSkills:{1} battleFoodFirstFreeAmount:{2}", spatterHurt, unlimitedSkills,
              battleFoodFirstFreeAmount);
}

// --- kills and what they drop ----------------------------------------------------------------------------------------

void CurrencyManager::AddDefeatCur(int num)
{
    defeatCur += num;
    Log::Info("zrDefeatCur:{0}/{1}", defeatCur, defeatNeed);
    // Raised before the check for victory, so listeners see the new count while the battle type is
    // still the old one.
    OnActivityCountDefeat.Raise();
    // Counts past the goal still win, so several defeats added at once cannot jump over it.
    if (defeatCur >= defeatNeed)
        GameManager::Instance()->SetBattleType(BattleType::BattleWin);
}

void CurrencyManager::SetDefeatNeed(int num)
{
    // Other levels keep the goal they have. The game manager has to exist here, as in
    // AddDefeatCur.
    if (!GameManager::Instance()->IsActivityLevel())
        return;
    defeatNeed = num;
    Log::Info("SetzrDefeatNeed:{0}", num);
}

void CurrencyManager::DropCoin(int coin, engine::Vec3 pos, int dir, float range)
{
    const auto drop = std::make_shared<DropCoinData>(EntityExtension::GenerateSerialId(), CoinDrop, dir, coin, range);
    // Begins one unit above the place for a dir of 1, and one below for any other value.
    drop->Position = pos + engine::Vec3(0, dir == 1 ? 1.0f : -1.0f);
    EntityExtension::ShowCoin(drop);
    UISoundManager::PlayCoinOneSound();
}

// --- skills ---------------------------------------------------------------------------------------------------------

namespace
{

// A buff choice may have ordered other units; the base takes their values one by one as they come.
void SpawnDecoys(CurrencyManager& store)
{
    BattleBuffRuntimeManager::DecoySpawnOverride ordered;
    // This only looks at the next order and leaves it in the queue, because the spawned units
    // still need its values.
    const bool isOrdered = BattleBuffRuntimeManager::TryPeekNextDecoySpawnOverride(ordered);
    const DRPlayer* decoy = isOrdered ? store.GetPlayer(ordered.PlayerId) : store.GetPlayerIndex(0);
    const int count = isOrdered ? BattleBuffRuntimeManager::GetPendingDecoySpawnCount() : 3;
    // A missing row ends the loop before the first unit. The second argument goes round: five
    // decoys get 0, 1, 2, 0, 1.
    for (int i = 0; i < count && decoy; ++i)
        PlayerManager::Instance()->SpawnPlayerPrefab(*decoy, i % 3);
}

} // namespace

// Casts one skill, by event or by direct call, then plays its sound and reports its use. An
// unknown skill returns before both, while a shockwave without soldiers does nothing but is still
// reported.
void CurrencyManager::UseBattleSkill(int skillType)
{
    using enum SkillType;
    Log::Info("使用技能：{0}", skillType);
    bool hasSound = true; // the later skills play their own
    switch (static_cast<SkillType>(skillType)) {
    case Freeze:
        OnBattleSkillFreeze.Raise();
        break;
    case Shockwave: {
        const int soldiers = GFPlayerManager::PlayerCount();
        Log::Info("GFPlayerManager.PlayerCount:{0}", soldiers);
        // Three cases: without soldiers there is neither wave nor sound; with soldiers the event
        // is raised and the sound follows below; if a buff is casting, CastBuffShockwave takes
        // over and no sound is played here.
        hasSound = soldiers >= 1 && !BattleBuffValueResolver::IsBuffCastingSkill(skillType);
        if (hasSound)
            OnBattleSkillShockwave.Raise();
        else if (soldiers >= 1)
            NewSkillsBattleSkill::CastBuffShockwave();
        break;
    }
    case Decoy:
        SpawnDecoys(*this);
        break;
    case Morale:
        OnBattleSkillMorale.Raise();
        break;
    case Buff:
        // Counted before the event, so listeners find the new number.
        ++buffs;
        OnBattleSkillBuff.Raise();
        hasSound = false;
        break;
    case Meteors:
        OnBattleSkillMeteors.Raise();
        break;
    case Push:
        OnBattleSkillPush.Raise();
        break;
    case Recover:
        OnBattleSkillRecover.Raise();
        break;
    case Necromancy:
        NecromancyBattleSkill::Cast();
        break;
    default: {
        using Skills = NewSkillsBattleSkill;
        // The place in this table is the distance from Missile, so the order has to follow
        // SkillType from there on. A new skill goes in at the matching place in both.
        constexpr void (*casts[])() = {Skills::CastMissile,   Skills::CastChaos,   Skills::CastMine,
                                       Skills::CastSplit,     Skills::CastHeal,    Skills::CastPetrify,
                                       Skills::CastBlackHole, Skills::CastReflect, Skills::CastMerge};
        const int later = skillType - static_cast<int>(Missile);
        // Stops values below Missile that have no case above, and those past the end, from reading
        // outside the table.
        if (later < 0 || later >= std::ssize(casts))
            return;
        casts[later]();
        hasSound = false;
    }
    }
    if (hasSound) {
        const int sound = BattleBuffValueResolver::GetSoundId(skillType);
        Log::Info("[BattleBuffQA] UseBattleSkill skillType={0} soundId={1}", skillType, sound);
        SoundExtension::PlaySound(sound);
    }
    SysEventLogger::LogEvent(
        SysLogEnum::FunctionNameFirst::Battle,
        static_cast<SysLogEnum::ActionType>(static_cast<int>(SysLogEnum::ActionType::SkillFreeze) + skillType),
        GetSysLogBattleName(), GetSysLogBattleLevel());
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

LevelNames NamesOfLevel()
{
    using Object = SysLogEnum::ActionObject;
    // Without a game the level counts as None and falls to the default, so names can be asked for
    // outside battles too.
    switch (const GameManager* game = GameManager::Instance(); game ? game->CurLevelType : LevelType::None) {
    case LevelType::ZombieLevel:
        return {Object::BattleZombie, "levelzr_"};
    case LevelType::RomeLevel:
        return {Object::BattleLegends, "levelrm_"};
    case LevelType::BossLevel:
        return {Object::BattleBoss, "levelbo_"};
    case LevelType::ChristmasLevel:
        // Reported under the same kind as the campaign; the prefix alone tells the two apart.
        return {Object::BattleMain, "levelact_"};
    default:
        return {Object::BattleMain, "level_"};
    }
}

} // namespace

SysLogEnum::ActionObject CurrencyManager::GetSysLogBattleName() const
{
    return NamesOfLevel().kind;
}

int64_t CurrencyManager::GetSysLogBattleLevel() const
{
    // Has to tell the same kinds of level apart as NamesOfLevel, or a name would join the prefix
    // of one kind to the number of another.
    switch (const GameManager* game = GameManager::Instance(); game ? game->CurLevelType : LevelType::None) {
    case LevelType::ZombieLevel:
        return zombieRushLevelCur;
    case LevelType::RomeLevel:
        return romeRushLevelCur;
    case LevelType::BossLevel:
        return bossRushLevelCur;
    case LevelType::ChristmasLevel:
        return activityRushLevelCur;
    default:
        return GetBattleLevel();
    }
}

std::string CurrencyManager::GetLevelName() const
{
    // Boss level 12 becomes "levelbo_12", and battle level 12 of the campaign "level_12".
    return NamesOfLevel().prefix + std::to_string(GetSysLogBattleLevel());
}

void CurrencyManager::RecordLevelEnterTime()
{
    LevelInTime = engine::Clock::LocalNow();
}

void CurrencyManager::BattleMeatUpdate(int food)
{
    // Stored before the event, so a listener that reads meatCount finds the same amount it is
    // told.
    meatCount = food;
    OnBattleMeatUpdate.Raise(food);
}

} // namespace Corvane
