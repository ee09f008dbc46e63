/*
 * Sets up the player's house and brings his units onto the battlefield. A spawn event reaches
 * HandlePlayerSpawned, which picks the place by the unit's reach and the strength from StrengthOf
 * or a waiting decoy override, then shows the unit and logs the spawn. ShowBuilding requests a
 * house and m_Building waits for it by serial id, until OnStep takes it over. The house is either
 * that of the player's era or that of a rush level, and m_IsActivityBuilding remembers which. The
 * health itself lies in PlayerBaseHealth, which is reset or overridden from here as the house
 * changes.
 */
#include "battle/bases/PlayerBase.h"

#include "battle/bases/PlayerBaseHealth.h"
#include "battle/buffs/BattleBuffRuntimeManager.h"
#include "battle/buffs/SkillCast.h"
#include "battle/entities/Building.h"
#include "battle/entities/EntityExtension.h"
#include "battle/entities/SpawnFlash.h"
#include "battle/food/PlayerManager.h"
#include "collection/PlayerAttributeManager.h"
#include "core/GameEntry.h"
#include "core/reports/SysEventLogger.h"
#include "datatables/BattleTables.h"
#include "datatables/EventTables.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/scene/Fields.h"
#include "heroes/HeroManager.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(PlayerBase);

namespace
{

constexpr int StarOfBorrowedHero = 3; // one that the player does not own
constexpr engine::Vec3 BesideHome{5.4f, 1.5f};
constexpr float ProvisionsSize = 1.7f; // told once a battle, and large

struct Strength
{
    double Attack, Health;
};

// Rush levels give the three unit slots a strength of their own.
template <class Row>
Strength InRush(const Row* row, int index, Strength otherwise)
{
    // Slots count from 0 and columns from 1, so index 2 reads GetAtk_(3) and GetHp_(3). Without a
    // row, or with an index outside 0 to 2, the given strength stays.
    return row && index >= 0 && index < 3 ? Strength{row->GetAtk_(index + 1), row->GetHp_(index + 1)} : otherwise;
}

Strength InLevel(int index, Strength otherwise)
{
    const CurrencyManager& store = CurrencyManager::Instance();
    if (BattleState::IsZombieLevel())
        return InRush(store.drZombieRush, index, otherwise);
    if (BattleState::IsRomeLevel())
        return InRush(store.drRomeRush, index, otherwise);
    if (BattleState::IsBossLevel())
        return InRush(store.drBossRush, index, otherwise);
    if (BattleState::IsHolidayActivityLevel())
        return InRush(store.drActivityRush, index, otherwise);
    return otherwise;
}

bool IsHero(const DRPlayer& row)
{
    // The name alone makes a hero. Renaming a row changes how its strength is worked out and
    // whether the unit gets a HeroId and a star.
    return row.PlayerName.find("Hero") != std::string::npos;
}

Strength StrengthOf(const DRPlayer& row, int index)
{
    Strength strength{row.DamageAmount, row.MaxHealth};
    // The measure for heroes and decoys. With a soldier of attack 20 and health 200, a hero row of
    // 3 and 4 gives 60 and 800, and a decoy at strength 50 gets health 100 and keeps attack 0.
    // Without this row the unit's own numbers stand.
    const DRPlayer* soldier = CurrencyManager::Instance().GetPlayerIndex(1);
    if (soldier && IsHero(row)) // his row holds factors
        strength = {soldier->DamageAmount * row.DamageAmount, soldier->MaxHealth * row.MaxHealth};
    else if (soldier && row.DamageAmount == 0) // a decoy, which only stands there
        strength.Health = soldier->MaxHealth * SkillCast::ByPlayer(SkillType::Decoy).strength / 100;
    // Comes last, so that in a rush level the row's numbers replace even those of a hero or a
    // decoy in the first three slots.
    return InLevel(index, strength);
}

} // namespace

void PlayerBase::Describe(engine::Fields& f)
{
    f("_fixX", _fixX);
    f("_healthObj", _healthObj);
    f("_buildPlayer", _buildPlayer);
    f("spawnPoint", spawnPoint);
    f("spawnRadius", spawnRadius);
}

void PlayerBase::OnCreated()
{
    health = Object().Get<PlayerBaseHealth>();
}

// Subscribes here and not in OnCreated, because OnDisabled releases m_Events; otherwise a house
// enabled again would no longer hear the battle.
void PlayerBase::OnEnabled()
{
    m_Events += PlayerManager::OnPlayerSpawned.Subscribe(this, &PlayerBase::HandlePlayerSpawned);
    m_Events += BattleState::OnLevelStart.Subscribe(this, &PlayerBase::ShowHp);
    m_Events += BattleState::OnLevelStart.Subscribe(this, &PlayerBase::ShowProvisions);
    m_Events += BattleState::OnReturnMain.Subscribe(this, &PlayerBase::HandleReturnMain);
    m_Events += BattleState::OnLaodActivityMap.Subscribe(this, &PlayerBase::LaodActivityMap);
    m_Events += BattleState::OnHideActivityMap.Subscribe(this, &PlayerBase::HideActivityMap);
    // A new era needs the same as a return: another house and health worked out afresh.
    m_Events += CurrencyManager::OnUpgradeCivilization.Subscribe(this, &PlayerBase::HandleReturnMain);
    InitBuild();
    HideHp();
}

// Those who fight hand to hand appear around the spawn point, those who shoot in a line behind them.
void PlayerBase::HandlePlayerSpawned(const DRPlayer& row, int index)
{
    using engine::Random;
    // Normalizing moves the random point to the rim of the circle. A point at (0.3, 0.4) with
    // radius 5 gives (3, 4), and the place is off by 3 in x and by 4 in both y and z.
    const engine::Vec3 way = engine::Vec3(Random::InsideDisc()).Normalized() * spawnRadius;
    engine::Vec3 place = spawnPoint->Position() + engine::Vec3(way.x, way.y, way.y);
    // Only x is replaced for those who shoot; y keeps its offset from the circle and gets up to 1
    // more either way, while z stays.
    if (row.AttackRadius > MeleeReach) {
        place.x = _fixX + 2.5f;
        place.y += Random::Range(-1.0f, 1.0f);
    }

    BattleBuffRuntimeManager::DecoySpawnOverride decoy;
    // Asked once per spawn, since it uses up the waiting override. The override's strength goes
    // past StrengthOf, and so past the rows of rush levels too.
    const bool isDecoy = BattleBuffRuntimeManager::TryConsumeNextDecoySpawnOverride(decoy);
    const Strength strength = isDecoy ? Strength{decoy.BaseAtk, decoy.BaseHp} : StrengthOf(row, index);

    const auto unit = std::make_shared<GFPlayerData>(Entity::GenerateSerialId(), row.AssetName, row, strength.Attack,
                                                     strength.Health, row.MeatRequirement);
    if (IsHero(row)) {
        unit->HeroId = row.Id % 10000;
        const HeroBO* owned = HeroShop::GetBuyHeroById(unit->HeroId);
        unit->Star = owned ? owned->Level : StarOfBorrowedHero;
    }
    // Goes by the attack in the unit's row and not by the computed strength, so a decoy that a
    // rush level gives an attack still counts as summoned.
    unit->IsSkillSummonedUnit = isDecoy || (row.DamageAmount == 0 && !IsHero(row));
    unit->Position = place;
    EntityExtension::ShowGFPlayer(unit);

    ShowSpawnFlash(place);

    using Action = SysLogEnum::ActionType;
    SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::Battle,
                              .Action = index == 1   ? Action::Spawn2
                                        : index == 2 ? Action::Spawn3
                                                     : Action::Spawn1,
                              .ActionObject = CurrencyManager::Instance().GetSysLogBattleName(),
                              .ActionObjectId = CurrencyManager::Instance().GetSysLogBattleLevel()});
}

// --- house ----------------------------------------------------------------------------------------------------------

Building* PlayerBase::ShownBuilding() const
{
    // Looked up by serial id at each call, with no pointer kept that could outlive the house. An
    // entity of another type gives null.
    return dynamic_cast<Building*>(Entity::GetGameEntity(m_Building.SerialId()));
}

void PlayerBase::InitBuild()
{
    const int id = CurrencyManager::Instance().GetPlayerBuildingDRID();
    if (const auto* row = GameEntry::DataTable->GetDataRow<DRBuilding>(id))
        ShowBuilding(row->BuildId, id);
    else
        engine::Log::Error("无法获取 DRBuilding 数据，buildingId: {0}", id);
    // From here on HideActivityMap leaves the house alone.
    m_IsActivityBuilding = false;
}

void PlayerBase::LaodActivityMap()
{
    // In a rush level one id names both the building and its DRBuilding row; InitBuild reads the
    // building's id from the row instead.
    const int id = BattleState::activitBuildId;
    ShowBuilding(id, id);
    m_IsActivityBuilding = true;

    // A rush level is lost with the first blows on the house, unless the player's collections make it stronger.
    const double points = std::trunc(PlayerAttributeManager::GetRealValue(CardAttribute::house, 1));
    // Replaces the maximum along with the current health. Fractions are cut off, so 3.7 becomes 3
    // points.
    health->SetHp(points);
}

void PlayerBase::HideActivityMap()
{
    // If the player's own house is already back, a late event must not take it away.
    if (m_IsActivityBuilding)
        m_Building.Hide();
}

void PlayerBase::ShowBuilding(int buildId, int buildingRow)
{
    const auto data = std::make_shared<BuildingData>(Entity::GenerateSerialId(), buildId, CampType::Player);
    const engine::Vec3 place = _buildPlayer->Position();
    // The marker gives x and z only; the house stands at height 0 wherever the marker hangs.
    data->Position = {place.x, 0, place.z};
    data->Scale = {HouseScale, HouseScale, HouseScale};
    EntityExtension::ShowBuilding(data);
    // Ties m_Building to the request just made; TakeOver in OnStep does the rest.
    m_Building.Await(data->Id);

    if (const auto* row = GameEntry::DataTable->GetDataRow<DRBuilding>(buildingRow))
        _healthObj->SetHeight(row->HealthPosY);
    else
        engine::Log::Error("无法获取 DRBuilding 数据，buildingId: {0}", buildingRow);
}

void PlayerBase::HandleReturnMain()
{
    HideHp();
    InitBuild();
    // Also drops the maximum that a rush level has set and calls off a pending settlement.
    health->RestHpBar();
}

void PlayerBase::ShowHp()
{
    // Not in rush levels: RestHpBar would overwrite the health that LaodActivityMap has set.
    if (BattleState::IsMainLevel())
        health->RestHpBar();
    _healthObj->Object().SetActive(true);
}

void PlayerBase::ShowProvisions()
{
    const DRBuilding* home = CurrencyManager::Instance().GetPlayerBuildingDR();
    if (BattleState::IsMainLevel() && home && home->Food > 0)
        EntityExtension::ShowFoodGain(_buildPlayer->Position() + BesideHome, home->Food, ProvisionsSize);
}

} // namespace Corvane
