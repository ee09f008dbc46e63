/*
 * Runs the enemy's side of the battlefield: its house and map, the waves, and the area effects of
 * skills. OnStarted ties it to the battle's events; from then on a level start sets
 * SpawnEnemyWaves going, and clicks or a return to the main screen ask for a stage. ShowStage only
 * notes the ids of the house and map it awaits, and OnStep takes them over. m_MapSwitch holds the
 * direction of a pending change of stage, and the stage counter moves only when the map has been
 * taken over. Waves, meteors, suns and bleeding are routines that go on across frames.
 */
#include "battle/bases/EnemyBase.h"

#include "battle/bases/BaseManager.h"
#include "battle/bases/LevelPlan.h"
#include "battle/bases/WaveForm.h"
#include "battle/buffs/SkillCast.h"
#include "battle/combat/BattleTargetLayers.h"
#include "battle/combat/Victims.h"
#include "battle/entities/Building.h"
#include "battle/entities/EntityExtension.h"
#include "battle/entities/SpawnFlash.h"
#include "battle/food/SunDropsManager.h"
#include "core/GameEntry.h"
#include "core/SoundExtension.h"
#include "core/screens/UIExtension.h"
#include "datatables/BattleTables.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/scene/Fields.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(EnemyBase);

using engine::Random;
using engine::Seconds;
using engine::Vec2;
using engine::Vec3;

namespace
{

constexpr int Sun = 91001;

constexpr int MeteorCount = 20;
constexpr float MeteorFall = 0.45f, MeteorRadius = 2;

constexpr int HeroDoubleDamage = 110103, HeroBleed = 110303, HeroLightning = 110603;

} // namespace

void EnemyBase::Describe(engine::Fields& f)
{
    f("_fixX", _fixX);
    f("_startPoint", _startPoint);
    f("_healthObj", _healthObj);
    f("_buildEnemy", _buildEnemy);
}

void EnemyBase::OnStarted()
{
    m_Events += BattleState::OnLevelStart.Subscribe(this, &EnemyBase::CanSpawn);
    m_Events += BattleState::OnRLBtnClick.Subscribe(this, &EnemyBase::HandleRLBtnClick);
    m_Events += BattleState::OnLaodActivityMap.Subscribe(this, &EnemyBase::LaodActivityMap);
    m_Events += BattleState::OnHideActivityMap.Subscribe(this, &EnemyBase::HideActivityMap);
    m_Events += BattleState::OnLevelStart.Subscribe(this, &EnemyBase::ShowHp);
    m_Events += BattleState::OnReturnMain.Subscribe(this, &EnemyBase::HandleReturnMain);
    m_Events += SkillCast::OnBattleSkillMeteors.Subscribe(this, &EnemyBase::BattleSkillMeteors);
    m_Events += BattleState::OnBattleSunDrops.Subscribe(this, &EnemyBase::SunDrops);
    m_Events += CurrencyManager::OnUpgradeCivilization.Subscribe(this, &EnemyBase::HandleReturnMain);
    InitBuild();
    HideHp();
}

void EnemyBase::OnDestroyed()
{
    SoundExtension::StopMusic();
}

// --- waves ----------------------------------------------------------------------------------------------------------

void EnemyBase::CanSpawn()
{
    // The battle is for the stage that stands there; a neighbour on its way comes too late.
    if (std::exchange(m_MapSwitch, 0) != 0) {
        // With m_MapSwitch cleared, OnStep no longer moves the stage counter for the neighbour
        // given up here.
        m_Building.StopAwaiting();
        m_Map.StopAwaiting();
    }
    StartRoutine(SpawnEnemyWaves());
}

// The first stretch runs while the level starts: the battle still has the result of the last one.
engine::Routine EnemyBase::SpawnEnemyWaves()
{
    // The plan lives in the routine itself, so the references to its waves and spawns hold through
    // all the waits.
    const LevelPlan plan = LevelPlan::Read(BattleState::CurLevelType);
    if (plan.Waves.empty())
        co_return;

    SoundExtension::PlayMusic(plan.MusicId);
    BattleState::difficulty = plan.Difficulty;
    if (BattleState::IsMainLevel())
        BattleState::enemyNum += plan.EnemyCount();
    else {
        BattleState::ChangeMainTitle(plan.Title);
        BattleState::defeatNeed = plan.DefeatNeed;
        BattleState::award = plan.Award;
    }

    for (const Wave& wave : plan.Waves) {
        if (BattleState::IsMainLevel())
            UIExtension::OpenUIForm(UIFormId::WaveForm, WaveFormOpenData{wave.Index, plan.AnnouncedWaves});
        for (const EnemySpawn& spawn : wave.Spawns) {
            // Delays add up within a wave and from one to the next: 2, 3 and 1 bring groups at 2,
            // 5 and 6 seconds.
            co_await Seconds(spawn.Delay);
            // Asked after the wait, since the battle can be decided meanwhile; asked before the
            // first one, the old result could end the new battle at once.
            if (BattleState::IsBattleDecided())
                co_return;
            SpawnEnemyGroupById(spawn, plan);
        }
    }
}

void EnemyBase::SpawnEnemyGroupById(const EnemySpawn& spawn, const LevelPlan& plan)
{
    const DREnemy* row = spawn.Count > 0 ? CurrencyManager::Instance().GetEnemy(spawn.EnemyId) : nullptr;
    if (!row)
        return; // the rest of the wave comes all the same

    for (int i = 0; i < spawn.Count; ++i) {
        // A boss stands exactly on the start point. Zombie levels spread their enemies 6 to 8 to
        // the right of it and up to 5 above or below, others by 0.5 aside and 1 up or down.
        Vec3 place = _startPoint->Position();
        const float up = Random::Range(-1.0f, 1.0f), aside = Random::Range(-0.5f, 0.5f);
        if (BattleState::IsZombieLevel()) {
            place.y += Random::Range(-5.0f, 5.0f);
            place.x += Random::Range(6.0f, 8.0f);
        } else if (!BattleState::IsBossLevel())
            place += Vec3(aside, up);

        double attack = spawn.Attack, health = spawn.Health;
        // An activity takes the strength written in its plan, the other levels that of the enemy's
        // own row.
        if (!BattleState::IsActivityLevel()) {
            attack = row->DamageAmount;
            health = row->MaxHealth;
            // Those who reach further than a blow get a fixed column: with _fixX at 2 they stand
            // at x 25, whatever the scatter above gave them. Their height is scattered a second
            // time, so where the first scatter was up to 1 it can end up to 2 off the start point.
            if (row->AttackRadius > MeleeReach) {
                place.x = _fixX + 23;
                place.y += Random::Range(-1.0f, 1.0f);
            }
        }

        const auto enemy =
            std::make_shared<GFEnemyData>(Entity::GenerateSerialId(), spawn.EnemyId, row, attack, health);
        enemy->BossSkill = plan.BossSkill;
        enemy->SkillInfo = plan.SkillInfo;
        enemy->Position = place;
        EntityExtension::ShowGFEnemy(enemy);
        ShowSpawnFlash(place);
    }
}

// --- house and battlefield ------------------------------------------------------------------------------------------

Building* EnemyBase::ShownBuilding() const
{
    return dynamic_cast<Building*>(Entity::GetGameEntity(m_Building.SerialId()));
}

Vec3 EnemyBase::HousePlace() const
{
    const Vec3 place = _buildEnemy->Position();
    return {place.x, 0, place.z};
}

void EnemyBase::HideBuildingAndMap()
{
    m_Building.Hide();
    m_Map.Hide();
}

void EnemyBase::InitBuild()
{
    // The current stage is no change of stage: a direction left over would move the counter as
    // soon as its map is taken over.
    m_MapSwitch = 0;
    if (const DRBuilding* stage = CurrencyManager::Instance().GetEnemyBuildingDR())
        ShowStage(*stage);
}

int EnemyBase::ShowMap(int mapId, bool preloading)
{
    // A little wider than the view, which shakes when a house falls.
    constexpr float viewWidth = 22.5f, margin = 0.25f;
    const auto map = std::make_shared<MapData>(Entity::GenerateSerialId(), mapId, CampType::Enemy, preloading);
    // A map 22.5 wide becomes 23 and starts 0.25 further left, which leaves 0.25 on either side,
    // more than the default shake of 0.2.
    map->Position.x = -margin;
    map->Scale.x = 1 + 2 * margin / viewWidth;
    EntityExtension::ShowMap(map);
    return map->Id;
}

void EnemyBase::PreloadMapNext()
{
    PreloadNeighbour(1, "加载后一张：{0}");
}

void EnemyBase::PreloadMap()
{
    PreloadNeighbour(-1, "加载前一张：{0}");
}

void EnemyBase::PreloadNeighbour(int direction, const char* message)
{
    const int neighbour = CurrencyManager::Instance().GetEnemyBuildingDRID() + direction;
    const auto* stage = GameEntry::DataTable->GetDataRow<DRBuilding>(neighbour);
    if (!stage)
        return;
    engine::Log::Info(message, stage->MapId);
    ShowMap(stage->MapId, true);
}

// The map is asked for first: the house then comes with it, and not before it.
void EnemyBase::ShowStage(const DRBuilding& stage)
{
    m_Map.Await(ShowMap(stage.MapId));

    const auto house = std::make_shared<BuildingData>(Entity::GenerateSerialId(), stage.BuildId, CampType::Enemy);
    house->Position = HousePlace();
    house->Scale = {-HouseScale, HouseScale, HouseScale};
    EntityExtension::ShowBuilding(house);
    m_Building.Await(house->Id);
}

void EnemyBase::OnStep()
{
    m_Building.TakeOver();
    // A stage shown by InitBuild leaves m_MapSwitch at 0 and counts nothing. The exchange clears
    // the direction as it is used, so one switch moves the counter once.
    if (m_Map.TakeOver() && m_MapSwitch != 0)
        CurrencyManager::Instance().AddEnemyBuildCur(std::exchange(m_MapSwitch, 0));
}

void EnemyBase::HandleRLBtnClick(int direction)
{
    const int neighbour = CurrencyManager::Instance().GetEnemyBuildingDRID() + direction;
    const auto* stage = GameEntry::DataTable->GetDataRow<DRBuilding>(neighbour);
    if (!stage) {
        engine::Log::Error("无法获取 DRBuilding 数据，buildingId: {0}", neighbour);
        return;
    }
    // Noted only once the row is found, so a click without a neighbour changes nothing; the
    // counter itself waits for OnStep.
    m_MapSwitch = direction;
    ShowStage(*stage);
}

// The loading screen covers the change.
void EnemyBase::LaodActivityMap()
{
    // Its id is kept apart from m_Map, so that HideBuildingAndMap a second later clears the old
    // stage and not this map.
    ActivityMapId = ShowMap(BattleState::activityMapId);
    UIExtension::OpenUIForm(UIFormId::LoadingForm, true);
    CallAfter(1, [this] {
        HideBuildingAndMap();
        HideHp();
    });
}

void EnemyBase::HideActivityMap()
{
    if (ActivityMapId != 0)
        GameEntry::Entity->HideEntity(std::exchange(ActivityMapId, 0));
}

void EnemyBase::HandleReturnMain()
{
    HideHp();
    InitBuild();
}

// On the very first stage the house shows its health with the first hit.
void EnemyBase::ShowHp()
{
    const bool isFirstStage = CurrencyManager::Instance().GetBattleLevel() == 1;
    _healthObj->Object().SetActive(BattleState::IsMainLevel() && !isFirstStage);
}

// --- battle effects -------------------------------------------------------------------------------------------------

void EnemyBase::BattleSkillMeteors(const SkillCast& cast)
{
    // Fixed at the moment of the cast: an attack of 200 at strength 50 gives every meteor 100.
    StartRoutine(MeteorShower(cast, SkillCast::GetSkillAttack() * cast.strength / 100));
}

engine::Routine EnemyBase::MeteorShower(SkillCast cast, double damage)
{
    for (int i = 0; i < MeteorCount; ++i) {
        Vec3 place = BaseManager::Instance()->PlayerBase->Object().Position();
        place.x += Random::Range(6.0f, 18.0f);
        place.y += Random::Range(-2.0f, 2.0f);
        EntityExtension::ShowEffect(cast.effect, place, 4);
        // Each fall has a routine of its own, so the next meteor need not wait for this one to
        // land; all twenty take about 9 to 14 seconds.
        StartRoutine(DelayedSkillAtk(place.XY(), damage, cast.sound));
        co_await Seconds(Random::Range(0.45f, 0.7f));
    }
}

engine::Routine EnemyBase::DelayedSkillAtk(Vec2 place, double damage, int soundId)
{
    // Victims are sought only after the fall, so whoever has left the circle by then is spared and
    // whoever has walked in is hit.
    co_await Seconds(MeteorFall);
    DamageData hit;
    hit.AttackerName = Object().Name();
    hit.BaseDamage = damage;
    hit.PositionZ = Object().Position().z;
    ForEachVictim(place, MeteorRadius, BattleTargetLayers::PlayerSideEnemyMask,
                  [&](IDamageable& victim) { victim.TakeDamage(hit); });
    SoundExtension::PlaySound(soundId);
}

void EnemyBase::SunDrops()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    const SunDropsBO* schedule = SunDropsManager::GetSunDropsBO(store.enemyChapter, store.enemyBuildingCur);
    if (store.IsSunDropOpen() && schedule)
        StartRoutine(FallingSuns(schedule->DropIntervalTime));
}

engine::Routine EnemyBase::FallingSuns(std::vector<float> waits)
{
    for (const float wait : waits) {
        // Each wait counts from the sun before: 5 and 10 drop them at 5 and 15 seconds.
        co_await Seconds(wait);
        const auto sun = std::make_shared<SunDropsData>(Entity::GenerateSerialId(), Sun);
        const Vec3 base = BaseManager::Instance()->PlayerBase->Object().Position();
        sun->Position = base + Vec3(Random::Range(4.0f, 17.0f), 17, -10);
        EntityExtension::ShowSun(sun);
    }
}

void EnemyBase::HeroSkill_BleedArea(float keepTime, int hitTimes, const DamageData& hit)
{
    EntityExtension::ShowEffect(HeroBleed, HousePlace(), keepTime);
    // Three seconds and 6 hits make a blow every 0.5 seconds, the first of them at once.
    StartRoutine(Bleed(keepTime / static_cast<float>(hitTimes), hitTimes, hit));
}

engine::Routine EnemyBase::Bleed(float wait, int hitTimes, DamageData hit)
{
    // The health must sit on the same object as this component, as the result is dereferenced
    // straight away.
    auto& health = *Object().Get<IDamageable>();
    for (int i = 0; i < hitTimes; ++i) {
        if (!health.IsDead())
            health.TakeDamage(hit);
        co_await Seconds(wait);
    }
}

void EnemyBase::HeroSkill_LightningStrikeRange(float keepTime)
{
    EntityExtension::ShowEffect(HeroLightning, HousePlace(), keepTime);
}

void EnemyBase::HeroSkill_DoubleDamage()
{
    EntityExtension::ShowEffect(HeroDoubleDamage, HousePlace(), 0.2f);
}

} // namespace Corvane
