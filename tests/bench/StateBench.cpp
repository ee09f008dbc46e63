// What it costs to save one entry of the player's state, beside the bare write of the same entry to such a database.
// Battles save several times for each enemy that dies.

#include "core/GameEntry.h"
#include "engine/platform/Saving.h"
#include "engine/platform/Store.h"
#include "events/seasons/SeasonQuestManager.h"
#include "shop/packs/BuildingPackManager.h"
#include "state/CurrencyManager.h"

#include <benchmark/benchmark.h>
#include <filesystem>
#include <sqlite3.h>

namespace Corvane
{
namespace
{

struct Folder
{
    Folder() { std::filesystem::create_directories(path); }
    ~Folder() { std::filesystem::remove_all(path); }
    const std::filesystem::path path = std::filesystem::temp_directory_path() / ("bench-" + std::to_string(getpid()));
};

// The state of a player who has come far.
class State
{
public:
    State()
    {
        engine::Store::Open(m_Folder.path / "state.db");
        GameEntry::Setting = &engine::SceneObject::Create("settings").Add<framework::SettingComponent>();
        for (int i = 0; i < 300; ++i)
            GameEntry::Setting->SetInt("cardBuyCount" + std::to_string(i), i);
    }
    State(const State&) = delete;
    ~State() { engine::Store::Close(); }

private:
    const Folder m_Folder;
};

void SaveBattleCoins(benchmark::State& state)
{
    const State player;
    CurrencyManager& store = CurrencyManager::Instance();
    for (auto _ : state)
        store.AddBattleCoins(1);
}
BENCHMARK(SaveBattleCoins)->Unit(benchmark::kMicrosecond);

// An entry that also goes to the cloud, of somebody without an account: he pays nothing for it.
void SaveBottles(benchmark::State& state)
{
    const State player;
    CurrencyManager& store = CurrencyManager::Instance();
    for (auto _ : state)
        store.AddBottles(1);
}
BENCHMARK(SaveBottles)->Unit(benchmark::kMicrosecond);

// One enemy for all three boxes of the stage, with the save that follows.
void CountKillForStageBoxes(benchmark::State& state)
{
    const State player;
    int saves = 0;
    const auto count = engine::Saving::OnBegin.Subscribe([&saves] { ++saves; });
    for (auto _ : state)
        BuildingPackManager::ProcessCount(1);
    state.counters["saves"] = benchmark::Counter(saves, benchmark::Counter::kAvgIterations);
}
BENCHMARK(CountKillForStageBoxes)->Unit(benchmark::kMicrosecond);

// The same for the quests of a season, five of which count enemies.
void CountKillForSeason(benchmark::State& state)
{
    const State player;
    CurrencyManager& store = CurrencyManager::Instance();
    store.SaveSeasonStartTime();
    for (int slot = 0; slot < SeasonQuestManager::QuestCount; ++slot)
        store.SaveSeasonQuestBO({.indexId = slot,
                                 .type = slot % 5 == 0 ? "enemies" : "battles",
                                 .totalNum = INT32_MAX,
                                 .processStart = true});
    int saves = 0;
    const auto count = engine::Saving::OnBegin.Subscribe([&saves] { ++saves; });
    for (auto _ : state)
        SeasonQuestManager::ProcessQuest(SeasonQuestType::enemies, 1);
    state.counters["saves"] = benchmark::Counter(saves, benchmark::Counter::kAvgIterations);
}
BENCHMARK(CountKillForSeason)->Unit(benchmark::kMicrosecond);

void BareWrite(benchmark::State& state)
{
    const Folder folder;
    sqlite3* database = nullptr;
    sqlite3_stmt* put = nullptr;
    sqlite3_open((folder.path / "bare.db").c_str(), &database);
    sqlite3_exec(database,
                 "PRAGMA journal_mode=WAL; PRAGMA synchronous=NORMAL; PRAGMA locking_mode=EXCLUSIVE;"
                 "CREATE TABLE settings (key TEXT PRIMARY KEY, value) WITHOUT ROWID",
                 nullptr, nullptr, nullptr);
    sqlite3_prepare_v2(database, "INSERT OR REPLACE INTO settings VALUES ('Setting.BattleCoins', ?)", -1, &put,
                       nullptr);
    int coins = 0;
    for (auto _ : state) {
        const std::string text = std::to_string(++coins);
        sqlite3_bind_text(put, 1, text.data(), static_cast<int>(text.size()), SQLITE_STATIC);
        if (sqlite3_step(put) != SQLITE_DONE)
            state.SkipWithError(sqlite3_errmsg(database));
        sqlite3_reset(put);
    }
    sqlite3_finalize(put);
    sqlite3_close(database);
}
BENCHMARK(BareWrite)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace Corvane

BENCHMARK_MAIN();
