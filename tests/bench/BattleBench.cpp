// What a frame of a crowded battle costs, without drawing. Everybody is too tough to die, so that the crowd stays.

#include "battle/GameManager.h"
#include "battle/bases/BaseHealth.h"
#include "battle/bases/BaseManager.h"
#include "battle/entities/EntityExtension.h"
#include "core/GameEntry.h"
#include "datatables/BattleTables.h"
#include "driver/Driver.h"
#include "engine/base/Random.h"
#include "engine/draw/Screen.h"
#include "engine/platform/FrameLoop.h"

#include <benchmark/benchmark.h>

namespace Corvane
{
namespace
{

constexpr double Health = 1e12, FrameTime = 1.0 / 60;

void SendSoldier(int number)
{
    const DRPlayer& row = *GameEntry::DataTable->GetDataRow<DRPlayer>(100101 + number % 18);
    const int id = EntityExtension::GenerateSerialId();
    auto data = std::make_shared<GFPlayerData>(id, row.AssetName, row, row.DamageAmount, Health, 1);
    data->Position = {engine::Random::Range(3.0f, 9.0f), engine::Random::Range(-6.0f, 6.0f)};
    EntityExtension::ShowGFPlayer(std::move(data));
}

void SendEnemy(int number)
{
    const DREnemy& row = *GameEntry::DataTable->GetDataRow<DREnemy>(20101 + number % 18);
    const int id = EntityExtension::GenerateSerialId();
    auto data = std::make_shared<GFEnemyData>(id, row.Id, &row, row.DamageAmount, Health);
    data->Position = {engine::Random::Range(12.0f, 18.0f), engine::Random::Range(-6.0f, 6.0f)};
    EntityExtension::ShowGFEnemy(std::move(data));
}

template <class Base>
void MakeTough(const Base& base)
{
    base->Object().template Get<BaseHealth>()->currentHealth = Health;
}

void FightingUnits(benchmark::State& state)
{
    Driver driver;
    driver.Until([] { return GameManager::Instance() != nullptr; }, 20, "the main scene did not load");
    driver.Gone("StartForm", 20);
    GameManager::Instance()->CurLevelType = LevelType::MainLevel;
    GameManager::Instance()->LevelStartNow();
    MakeTough(BaseManager::Instance()->PlayerBase);
    MakeTough(BaseManager::Instance()->EnemyBase);
    for (int i = 0; i < state.range(0) / 2; ++i) {
        SendSoldier(i);
        SendEnemy(i);
    }
    driver.Wait(8); // the two crowds meet
    for (auto _ : state)
        engine::FrameLoop::Run(FrameTime, false, true);
    if (GameManager::IsBattleEnd())
        state.SkipWithError("the battle is over");
    for (int i = 0; i < 30; ++i)
        engine::FrameLoop::Run(FrameTime, true, true); // the textures arrive
    engine::Screen::Gather();
    state.counters["batches"] = static_cast<double>(engine::Screen::List().BatchCount());
    state.counters["entities"] = static_cast<double>(GameEntry::Entity->GetAllLoadedEntities().size());
}
BENCHMARK(FightingUnits)->Arg(100)->Arg(200)->Arg(1000)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Corvane

BENCHMARK_MAIN();
