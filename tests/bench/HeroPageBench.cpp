// From the tap on the heroes' page to the frame that shows its hero, and what he costs after the page was left.

#include "core/GameEntry.h"
#include "core/screens/MapTabs.h"
#include "driver/Driver.h"
#include "engine/FrameLoop.h"
#include "engine/anim/Skeleton.h"
#include "engine/platform/Assets.h"
#include "engine/platform/Sprite.h"
#include "engine/ui/Touch.h"
#include "heroes/HeroManager.h"
#include "heroes/HeroModel.h"
#include "state/CurrencyManager.h"

#include <benchmark/benchmark.h>
#include <chrono>
#include <thread>

namespace Corvane
{
namespace
{

// Equips one hero after another, opens his page with a tap and times, by the real clock, until
// loading has ended and one more frame is shown. Only that span is handed to the library; closing
// the page and waiting stay outside. Texture counts from before, during and after the visits tell
// what the pages hold and what remains.
constexpr double FrameTime = 1.0 / 60;

// In real time, so that pictures are read beside the game, as on a player's device.
void ShowFrame()
{
    // Game time moves by the fixed step even if the frame really took longer.
    engine::FrameLoop::Run(FrameTime, true);
    Driver::ShowFrame();
}

void HeroPage(benchmark::State& state)
{
    Driver game({.width = 540, .height = 960});
    game.Until("StartBtn", 30);
    CurrencyManager& player = CurrencyManager::Instance();
    player.RestorePlayerBuild(5);
    player.IsCardTenGuide(true);
    player.IsHeroEquipmentGuide(true);
    player.IsHeroEquipmentSlotGuide(true);
    for (int id = 1; id <= 9; ++id)
        HeroManager::BuyHero4GM(id, 1);
    MapTabs::OnFeaturesChanged.Raise();
    game.Tap("_cardButton");
    game.Wait(1.5);
    ShowFrame();
    const size_t texturesBefore = engine::Sprites::TextureCount();
    size_t texturesShown = 0;
    double first = 0, longestFrame = 0;
    // Nine iterations show heroes 1 to 9 once each, so each page is opened for a hero not shown
    // before in this loop; after 9 the number would return to 1.
    for (int hero = 1; auto _ : state) {
        HeroManager::EquipHero(hero);
        hero = hero % 9 + 1;
        const auto begin = std::chrono::steady_clock::now();
        const auto passed = [&begin] {
            return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
        };
        engine::Touch::Press(1, engine::Touch::MiddleOf(*game.Find("heroToggle")));
        engine::Touch::Release(1);
        // At least two frames run even if nothing is loading yet, since the tap needs frames to
        // take effect before IsLoading can tell anything.
        for (int frame = 0; frame < 2 || engine::Assets::IsLoading(); ++frame) {
            const double start = passed();
            ShowFrame();
            longestFrame = std::max(longestFrame, passed() - start);
        }
        // One more frame after loading has ended, to show what arrived last. It counts in the
        // iteration's time but not in the longest frame.
        ShowFrame();
        const double seconds = passed();
        state.SetIterationTime(seconds);
        first = first == 0 ? seconds : first;
        texturesShown = engine::Sprites::TextureCount();
        game.Tap("cardPanelToggle");
        game.Wait(0.5);
    }
    state.counters["first_ms"] = first * 1000;
    state.counters["longest_frame_ms"] = longestFrame * 1000;
    state.counters["textures_shown"] = static_cast<double>(texturesShown - texturesBefore);
    // Taken after the last page was closed and half a second of game time has passed, unlike
    // textures_shown, which was read with the page open.
    state.counters["textures_after"] = static_cast<double>(engine::Sprites::TextureCount() - texturesBefore);
}
BENCHMARK(HeroPage)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(9);

} // namespace
} // namespace Corvane

BENCHMARK_MAIN();
