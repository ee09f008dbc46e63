// What a frame of a crowded battle costs, without drawing. Everybody is too tough to die, so that the crowd stays.

#include "battle/GameManager.h"
#include "battle/bases/BaseHealth.h"
#include "battle/bases/BaseManager.h"
#include "battle/buffs/BattleBuffRuntimeManager.h"
#include "battle/entities/EntityExtension.h"
#include "battle/skills/NewSkillsBattleSkill.h"
#include "battle/units/AttachedEffect.h"
#include "battle/units/Enemy.h"
#include "battle/units/Player.h"
#include "cards/CardShop.h"
#include "collection/TotalAttributeManager.h"
#include "core/GameEntry.h"
#include "datatables/BattleTables.h"
#include "driver/Driver.h"
#include "driver/Given.h"
#include "engine/FrameLoop.h"
#include "engine/Screen.h"
#include "engine/base/Random.h"
#include "engine/ui/Touch.h"
#include "heroes/HeroShop.h"
#include "heroes/equipment/HeroEquipmentShop.h"
#include "runes/RuneShop.h"
#include "skills/SkillShop.h"
#include "skills/SkillUpgradeManager.h"
#include "state/CurrencyManager.h"

#include <algorithm>
#include <benchmark/benchmark.h>
#include <chrono>
#include <ctime>
#include <thread>
#include <vector>

namespace Corvane
{
namespace
{

constexpr double Health = 1e12, FrameTime = 1.0 / 60;
constexpr int Growth = 93104; // how a soldier shines who was strengthened by a card

void SendSoldier(int number, int age = 1)
{
    const DRPlayer& row = *GameEntry::DataTable->GetDataRow<DRPlayer>(100001 + age * 100 + number % 18);
    const int id = Entity::GenerateSerialId();
    auto data = std::make_shared<GFPlayerData>(id, row.AssetName, row, row.DamageAmount, Health, 1);
    data->Position = {engine::Random::Range(3.0f, 9.0f), engine::Random::Range(-6.0f, 6.0f)};
    EntityExtension::ShowGFPlayer(std::move(data));
}

void SendEnemy(int number, int age = 1, double health = Health)
{
    const DREnemy& row = *GameEntry::DataTable->GetDataRow<DREnemy>(20001 + age * 100 + number % 18);
    const int id = Entity::GenerateSerialId();
    auto data = std::make_shared<GFEnemyData>(id, row.Id, &row, row.DamageAmount, health);
    data->Position = {engine::Random::Range(12.0f, 18.0f), engine::Random::Range(-6.0f, 6.0f)};
    EntityExtension::ShowGFEnemy(std::move(data));
}

template <class Base>
void MakeTough(const Base& base)
{
    base->Object().template Get<BaseHealth>()->currentHealth = Health;
}

void BeginBattle(Driver& driver, int units, int age = 1)
{
    driver.Until([] { return GameManager::Instance() != nullptr; }, 20, "the main scene did not load");
    driver.Gone("StartForm", 20);
    GameManager::Instance()->SetCurLevelType(LevelType::MainLevel);
    GameManager::Instance()->LevelStartNow();
    MakeTough(BaseManager::Instance()->PlayerBase);
    MakeTough(BaseManager::Instance()->EnemyBase);
    for (int i = 0; i < units / 2; ++i) {
        SendSoldier(i, age);
        SendEnemy(i, age);
    }
    driver.Wait(8); // the two crowds meet
    engine::Screen::Gather(); // the first time, it reads all textures
}

void Frame()
{
    engine::FrameLoop::Run(FrameTime, false, true);
}

// Of this thread alone: a wall clock would measure the machine's other work too.
double ProcessorSeconds()
{
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

void FightingUnits(benchmark::State& state)
{
    Driver driver;
    BeginBattle(driver, static_cast<int>(state.range(0)));
    for (auto _ : state)
        Frame();
    if (GameManager::IsBattleEnd())
        state.SkipWithError("the battle is over");
    for (int i = 0; i < 30; ++i)
        engine::FrameLoop::Run(FrameTime, true, true); // the textures arrive
    engine::Screen::Gather();
    state.counters["batches"] = static_cast<double>(engine::Screen::List().BatchCount());
    state.counters["entities"] = static_cast<double>(GameEntry::Entity->GetAllLoadedEntities().size());
}
BENCHMARK(FightingUnits)->Arg(100)->Arg(200)->Arg(1000)->Unit(benchmark::kMillisecond);

// What is drawn when a battle late in an age nears its end: beside the crowd with its bars and numbers there are
// enemies who fall, coins, suns, projectiles, a hero and three skills. Each change of texture begins another batch.
void LateBattle(benchmark::State& state)
{
    constexpr int atOnce = 3, framesApart = 20;
    Driver driver({.open = {12, 14, 20, 22, 23, 26, 34, 44}});
    const Given given(driver);
    const int age = static_cast<int>(state.range(0));
    given.Stage(age, 5); // from 2-6 on an offer lies over it
    given.Camp(age, 5);
    given.Hero(5, 4, 1);
    for (int slot = 0; const int skill : {6, 11, 1}) {
        given.Skill(skill, 4);
        given.SkillSlot(slot++, skill);
    }
    BeginBattle(driver, 80, age);
    std::vector<size_t> batches;
    int frame = 0;
    for (auto _ : state) {
        if (frame++ % framesApart == 0)
            for (int i = 0; i < atOnce; ++i)
                SendEnemy(frame + i, age, 1);
        Frame();
        engine::Screen::Gather();
        batches.push_back(engine::Screen::List().BatchCount());
    }
    std::ranges::sort(batches);
    state.counters["batches"] = static_cast<double>(batches[batches.size() / 2]);
    state.counters["most"] = static_cast<double>(batches.back());
    state.counters["entities"] = static_cast<double>(GameEntry::Entity->GetAllLoadedEntities().size());
    state.counters["memory_mb"] = Driver::Megabytes();
}
BENCHMARK(LateBattle)->ArgName("age")->DenseRange(1, 10)->Iterations(600)->Unit(benchmark::kMillisecond);

// The longest frame from the first tap on "Start" on. Nothing of a battle has been shown before, and what is loaded comes
// when it is ready, as for a player.
void WorstFrameOfFirstBattle(benchmark::State& state)
{
    static constexpr int frames = 600, firstSoldier = 240, restMilliseconds = 4;
    for (auto _ : state) {
        Driver driver;
        const auto runFrame = [] {
            const double start = ProcessorSeconds();
            engine::FrameLoop::Run(FrameTime, false);
            engine::Screen::Gather();
            const double seconds = ProcessorSeconds() - start;
            std::this_thread::sleep_for(std::chrono::milliseconds(restMilliseconds));
            return seconds;
        };
        const auto canTap = [&](std::string_view name) {
            const engine::SceneObject* button = driver.Find(name);
            return button && engine::Touch::CanTap(*button);
        };
        while (!canTap("StartBtn"))
            runFrame();
        driver.Tap("StartBtn");
        double worst = 0;
        for (int frame = 0; frame < frames; ++frame) {
            if (frame >= firstSoldier && frame % 60 == 0)
                driver.TapIfPossible("spawnButton");
            worst = std::max(worst, runFrame());
        }
        state.SetIterationTime(worst);
    }
}
BENCHMARK(WorstFrameOfFirstBattle)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

// --- of a player who owns everything --------------------------------------------------------------------------------

void OwnEverything()
{
    CurrencyManager& store = CurrencyManager::Instance();
    constexpr int copies = 200, spent = 100;
    for (const auto& [id, card] : CardShop::GetAllCards()) {
        store.SaveCardBuyCount(id, copies);
        store.SaveCardUsedCount(id, spent);
    }
    for (const auto& [id, skill] : SkillShop::GetAllSkills())
        store.SaveSkillAscendCount(id, SkillUpgradeManager::MostAscensions);
    for (const auto& [id, rune] : RuneShop::GetAllRuneBOs())
        store.SaveRuneLevel(id, rune.MaxLevel);
    for (const auto& [id, hero] : HeroShop::GetAllHeros())
        store.AddHeroInfo({.id = id, .buyCount = copies, .remainBuyCount = copies - spent});
    for (const auto& [id, quality] : HeroEquipmentShop::GetAllEquipments())
        store.AddHeroEquipment({.id = id, .buyCount = copies, .remainBuyCount = copies - spent});
    store.Init(true); // all is read again
}

// To be compared with as many FightingUnits.
void CollectorsUnits(benchmark::State& state)
{
    Driver driver;
    BeginBattle(driver, 200);
    OwnEverything();
    for (auto _ : state)
        Frame();
}
BENCHMARK(CollectorsUnits)->Unit(benchmark::kMillisecond);

void TotalsOfCollections(benchmark::State& state)
{
    Driver driver;
    driver.Until("StartBtn", 30);
    if (state.range(0))
        OwnEverything();
    for (auto _ : state)
        benchmark::DoNotOptimize(TotalAttributeManager::GetBoostsByCard());
}
BENCHMARK(TotalsOfCollections)->ArgName("owned")->Arg(0)->Arg(1);

// --- under skills ---------------------------------------------------------------------------------------------------

void Cast(SkillType skill, float strength)
{
    BattleBuffRuntimeManager::ExecuteInstantSkill(skill, strength, BattleBuffQuality::Gold);
}

// Each soldier becomes somebody else, of whom there is one in all ages.
void PetrifiedCrowd(benchmark::State& state)
{
    Driver driver;
    BeginBattle(driver, 80);
    Cast(SkillType::Petrify, 1);
    driver.Wait(2);
    for (auto _ : state) {
        Frame();
        engine::Screen::Gather();
    }
    state.counters["batches"] = static_cast<double>(engine::Screen::List().BatchCount());
}
BENCHMARK(PetrifiedCrowd)->Iterations(60)->Unit(benchmark::kMillisecond);

// All that lasts a while: soldiers reflect, heal and shine, enemies hang in a black hole, four of them are charmed,
// mines lie about and shockwaves go out.
void SkilledUnits(benchmark::State& state)
{
    constexpr float longest = 1e5f;
    constexpr int frames = 180; // until the black hole lets go
    Driver driver;
    BeginBattle(driver, 200);
    for (const Player* soldier : NewSkillsBattleSkill::CollectSoldiers())
        AttachedEffect().Show(soldier->Object(), Growth, longest);
    Cast(SkillType::Morale, 1);
    Cast(SkillType::Reflect, longest);
    Cast(SkillType::Heal, longest);
    int frame = 0;
    for (auto _ : state) {
        if (frame++ % frames == 0) {
            state.PauseTiming();
            Cast(SkillType::BlackHole, 1);
            for (Enemy* enemy : NewSkillsBattleSkill::CollectChaosCandidates())
                enemy->EndCharm();
            Cast(SkillType::Chaos, longest);
            Cast(SkillType::Mine, 1);
            Cast(SkillType::Shockwave, 1);
            state.ResumeTiming();
        }
        Frame();
    }
}
BENCHMARK(SkilledUnits)->Unit(benchmark::kMillisecond);

// What a player could notice as a jerk: the longest frame until all that a cast begins has happened.
void WorstFrameOfCast(benchmark::State& state)
{
    for (auto _ : state) {
        Driver driver;
        BeginBattle(driver, 200);
        double worst = 0;
        for (int frame = 0; frame < 60; ++frame) {
            const double start = ProcessorSeconds();
            if (frame == 0)
                Cast(SkillType(state.range(0)), 1);
            Frame();
            worst = std::max(worst, ProcessorSeconds() - start);
        }
        state.SetIterationTime(worst);
    }
}
BENCHMARK(WorstFrameOfCast)
    ->ArgName("skill")
    ->Arg(static_cast<int>(SkillType::Split))
    ->Arg(static_cast<int>(SkillType::Merge))
    ->Arg(static_cast<int>(SkillType::Petrify))
    ->Iterations(3)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Corvane

BENCHMARK_MAIN();
