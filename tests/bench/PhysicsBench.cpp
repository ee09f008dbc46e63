// What a crowd costs the physics in one frame: two armies that meet, each unit looking for a target every third frame
// and for somebody within reach in every frame.

#include "engine/base/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"

#include <array>
#include <benchmark/benchmark.h>

namespace engine
{
namespace
{

constexpr float FrameTime = 1.0f / 60, Sight = 5, Reach = 1;

struct Unit
{
    Body* body;
    uint32_t foes;
};

// Half of them on each side, as dense as they stand in a fight.
std::vector<Unit> MakeArmies(int count)
{
    const auto unitOf = [](const std::string& side) {
        return ParseTemplate(
            R"({"name": "Unit", "components": [["Body", {}], ["CircleCollider", {"layer": ")" + side + "\"}]]}", side);
    };
    const Template soldier = unitOf("Player"), enemy = unitOf("Enemy");
    std::vector<Unit> units;
    for (int i = 0; i < count; ++i) {
        const bool isEnemy = i % 2;
        SceneObject& object = Instantiate(isEnemy ? enemy : soldier);
        const float depth = Random::Range(0.0f, 6.0f);
        object.SetLocalPosition({isEnemy ? 11 + depth : 11 - depth, Random::Range(-6.0f, 6.0f)});
        units.push_back({object.Get<Body>(), Physics::Layer(isEnemy ? "Player" : "Enemy")});
        units.back().body->SetVelocity({isEnemy ? -0.2f : 0.2f, 0});
    }
    return units;
}

void Searches(benchmark::State& state)
{
    const std::vector<Unit> units = MakeArmies(static_cast<int>(state.range(0)));
    std::array<Collider*, 64> found;
    size_t frame = 0, seen = 0;
    for (auto _ : state) {
        ++frame;
        for (size_t i = 0; i < units.size(); ++i) {
            const Vec2 place = units[i].body->Object().Position().XY();
            if ((i + frame) % 3 == 0)
                seen += Physics::OverlapCircle(place, Sight, units[i].foes, found);
            seen += Physics::OverlapCircle(place, Reach, units[i].foes, found);
        }
    }
    benchmark::DoNotOptimize(seen);
    World::Clear();
}
BENCHMARK(Searches)->Arg(200)->Arg(1000)->Unit(benchmark::kMillisecond);

void Step(benchmark::State& state)
{
    const std::vector<Unit> units = MakeArmies(static_cast<int>(state.range(0)));
    for (auto _ : state)
        Physics::Step(FrameTime);
    World::Clear();
}
BENCHMARK(Step)->Arg(200)->Arg(1000)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace engine

BENCHMARK_MAIN();
