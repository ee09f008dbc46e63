/*
 * Turns a gain of food into a flight of icons and credits it at the end. A caller first registers
 * a place, then calls Play, which queues the request; one routine, PlayQueue, works through the
 * queue and hands each request to Fly. Fly starts a separate FlyIcon routine for each icon and
 * waits until their shared count is back at zero before it calls BattleState::AddFood. Without a
 * usable place the food is added at once, with no icons. Places, queue and routine handle are
 * shared by the whole process.
 */
#include "battle/food/SunUiFlyEffectPlayer.h"

#include "core/GameEntry.h"
#include "core/UISoundManager.h"
#include "core/utils/AssetUtility.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Tween.h"
#include "framework/Framework.h"
#include "rewards/Counters.h"
#include "state/BattleState.h"

#include <deque>
#include <map>
#include <memory>
#include <optional>

namespace Corvane
{

using engine::Random;
using engine::Ref;
using engine::SceneObject;
using engine::Vec2;
using engine::Vec3;

namespace
{

const std::string SunUiEffectAsset = "Effect/SunUiEffect";
constexpr float SunSpawnPopDuration = 0.35f, SunFlyDuration = 0.85f;
constexpr float SunFlyCurveMinRatio = 0.25f, SunFlyCurveMaxRatio = 0.45f; // of the straight way
constexpr int SunFlyEffectMaxCount = 10;
constexpr float SunSpawnStaggerInterval = 0.08f;
constexpr float SunSpawnSize = 64, SunSpawnScatterRadius = 24;

// On the canvas of the food counter.
struct SunSpawnContext
{
    Ref<SceneObject> Root;
    Vec3 BaseLocalPosition;
};

struct PlayRequest
{
    int AddNum, SourceId;
    float ScaleMultiplier;
};

std::map<int, SunSpawnContext> s_SpawnBySourceId;
std::deque<PlayRequest> s_PlayQueue;
engine::RoutineHandle s_ActiveCoroutine;

// These variables outlive a run of the framework, so its shutdown has to empty them; otherwise the
// next run would start with old requests and places.
void Forget()
{
    s_SpawnBySourceId.clear();
    s_PlayQueue.clear();
    s_ActiveCoroutine = {};
}
const auto s_ForgetWithRun = framework::Framework::OnShutdown.Subscribe(Forget);

// Extracting removes the entry, so a registered place serves one flight. A source without a living
// place falls back to the one under id 0, and uses that up as well.
std::optional<SunSpawnContext> TakeSpawn(int sourceId)
{
    for (const int id : {sourceId, 0}) {
        const auto node = s_SpawnBySourceId.extract(id);
        if (node && node.mapped().Root)
            return node.mapped();
    }
    return {};
}

// The control point sits beside the middle of the way, at a right angle to it, on a random side.
// From (0, 0) to (100, 0) it is (50, y) with y between 25 and 45 up or down; the curve itself
// swings out half as far.
Vec3 GetRandomCurveControlPoint(Vec3 start, Vec3 end)
{
    const Vec3 middle = (start + end) * 0.5f, way = end - start;
    // Start and end nearly coincide, so there is no direction to bend away from.
    if (way.Length() < 0.01f)
        return middle;
    const float flat = way.XY().Length();
    const Vec3 normal = flat > 0.00001f ? Vec3(-way.y / flat, way.x / flat) : Vec3();
    const float side = Random::Range(0.0f, 1.0f) < 0.5f ? -1.0f : 1.0f;
    return middle + normal * (side * way.Length() * Random::Range(SunFlyCurveMinRatio, SunFlyCurveMaxRatio));
}

SceneObject& MakeIcon(const engine::Template& icon, const SunSpawnContext& spawn, float scale, bool scattered)
{
    SceneObject& object = engine::Instantiate(icon, spawn.Root.Get());
    object.SetLocalScale({0.2f * scale, 0.2f * scale, 1});
    // The first icon appears exactly at the source, later ones around it. At a multiplier of 1.5
    // they scatter up to 36 units.
    const Vec2 scatter = scattered ? Random::InsideDisc() * (SunSpawnScatterRadius * scale) : Vec2();
    object.AddRect().SetSize({SunSpawnSize, SunSpawnSize});
    object.SetLocalPosition(spawn.BaseLocalPosition + Vec3(scatter));
    engine::Tweens::Scale(object, {scale, scale}, SunSpawnPopDuration).Ease(engine::Easing::OutBack).Unscaled();
    return object;
}

// `flying` counts down however the icon ends: its canvas may die before it arrives.
engine::Routine FlyIcon(Ref<SceneObject> icon, std::optional<Vec3> target, std::shared_ptr<int> flying)
{
    // The destructor runs at each co_return, and also when the routine's frame is destroyed early.
    // Fly waits for this count, so an exit that skipped it would hold up the queue for good.
    const struct Arrival
    {
        Ref<SceneObject> icon;
        std::shared_ptr<int> flying;
        ~Arrival()
        {
            if (icon)
                icon->Destroy();
            --*flying;
        }
    } arrival{icon, flying};

    co_await engine::UnscaledSeconds(SunSpawnPopDuration);
    if (!icon)
        co_return;
    // With no counter to fly to, the icon just stays a moment longer and vanishes.
    if (!target) {
        co_await engine::UnscaledSeconds(0.2);
        co_return;
    }
    const Vec3 start = icon->LocalPosition(), end = *target, bend = GetRandomCurveControlPoint(start, end);
    // A quadratic Bezier curve. InCubic makes the icon start slowly: after half the time t is only
    // 0.125. The callback holds its own reference and checks it, since the icon can vanish in
    // mid-flight.
    const engine::Tween flight =
        engine::Tweens::Value(*icon, 0, 1, SunFlyDuration,
                              [=](float t) {
                                  if (icon)
                                      icon->SetLocalPosition(start * ((1 - t) * (1 - t)) + bend * (2 * t * (1 - t)) +
                                                             end * (t * t));
                              })
            .Ease(engine::Easing::InCubic)
            .Unscaled();
    co_await engine::Until([&flight] { return !flight.IsRunning(); });
}

engine::Routine Fly(PlayRequest request, SunSpawnContext spawn)
{
    co_await engine::UnscaledSeconds(0.15);
    UISoundManager::PlaySunSound();

    // Shared ownership, because the load callbacks may still come after this routine has been
    // stopped and its locals are gone.
    const auto icon = std::make_shared<engine::Template>();
    const auto done = std::make_shared<bool>(false);
    GameEntry::Resource->LoadTemplate(
        AssetUtility::GetEntityAsset(SunUiEffectAsset),
        [icon, done](const engine::Template& loaded) {
            *icon = loaded;
            *done = true;
        },
        [done](const std::string& error) {
            engine::Log::Error("Can not load '{0}': {1}", SunUiEffectAsset, error);
            *done = true;
        });
    co_await engine::Until([&done] { return *done; });

    const auto flying = std::make_shared<int>(0);
    // The icons are only a picture of the amount: 25 food shows 10 icons but still credits 25. If
    // loading failed there are none, and the food is credited straight away.
    const int count = *icon ? std::clamp(request.AddNum, 1, SunFlyEffectMaxCount) : 0;
    const Ref<SceneObject> counter = Counters::Get(Counter::BattleFood);
    for (int i = 0; i < count && spawn.Root; ++i) {
        if (i > 0)
            co_await engine::UnscaledSeconds(SunSpawnStaggerInterval);
        // The canvas may have died during the pause above.
        if (!spawn.Root)
            break;
        // Worked out anew for each icon, in the local space of the canvas, so a counter that has
        // moved meanwhile is still met by the later icons.
        std::optional<Vec3> target;
        if (counter && counter->Rect())
            target = spawn.Root->WorldMatrix().Inverse().Point(counter->Rect()->WorldCenter());
        // Counted before its routine starts, so that the wait below cannot see zero too early.
        ++*flying;
        SceneObject& made = MakeIcon(*icon, spawn, request.ScaleMultiplier, i > 0);
        GameEntry::Base->StartRoutine(FlyIcon(&made, target, flying));
    }
    co_await engine::Until([&flying] { return *flying == 0; });
    BattleState::AddFood(request.AddNum);
}

engine::Routine PlayQueue()
{
    // Requests added during a flight are picked up here, since the queue is looked at again after
    // each one.
    while (!s_PlayQueue.empty()) {
        const PlayRequest request = s_PlayQueue.front();
        s_PlayQueue.pop_front();
        if (const auto spawn = TakeSpawn(request.SourceId))
            co_await Fly(request, *spawn);
        else
            BattleState::AddFood(request.AddNum);
    }
}

} // namespace

void SunUiFlyEffectPlayer::RegisterSpawnFromRect(int sourceId, const SceneObject* source)
{
    if (!source || !source->Rect())
        return;
    const SceneObject* counter = Counters::Get(Counter::BattleFood);
    // The counter's canvas is preferred, so that icons and goal share one space; the source's own
    // serves when there is no counter.
    engine::Canvas* canvas = engine::Canvas::Of(counter ? *counter : *source);
    if (!canvas)
        return;
    SceneObject& root = canvas->Object();
    s_SpawnBySourceId[sourceId] = {&root, root.WorldMatrix().Inverse().Point(source->Rect()->WorldCenter())};
}

void SunUiFlyEffectPlayer::ClearRegisteredSpawns()
{
    s_SpawnBySourceId.clear();
}

void SunUiFlyEffectPlayer::Play(int addNum, int sourceId, float scaleMultiplier)
{
    if (addNum <= 0)
        return;
    // No one is there to run a routine, so the food is added without a flight.
    if (!GameEntry::Base) {
        s_PlayQueue.clear();
        BattleState::AddFood(addNum);
        return;
    }
    s_PlayQueue.push_back({addNum, sourceId, std::max(scaleMultiplier, 0.1f)});
    // A running routine will reach the new request by itself; a second one would let flights
    // overlap.
    if (!s_ActiveCoroutine.IsRunning())
        s_ActiveCoroutine = GameEntry::Base->StartRoutine(PlayQueue());
}

void SunUiFlyEffectPlayer::Stop()
{
    s_PlayQueue.clear();
    // Ends the queue's routine only. Each FlyIcon was started on its own and goes on.
    if (GameEntry::Base)
        GameEntry::Base->StopRoutine(s_ActiveCoroutine);
}

} // namespace Corvane
