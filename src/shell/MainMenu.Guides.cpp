// How the main screen leads to its entries when they are new.

#include "engine/ui/Touch.h"
#include "shell/MainMenu.h"
#include "state/CurrencyManager.h"

#include <algorithm>

namespace Corvane
{
namespace
{

constexpr double FreeSeconds = 0.5;

} // namespace

struct MainMenu::Guide
{
    std::string_view entry;
    bool (PlayerGates::*isDue)(bool guided);
    float arrowOffset, arrowScale;
};

const MainMenu::Guide MainMenu::Guides[] = {
    {"siginIn", &CurrencyManager::IsSignGuide, 150, -1},
    {"questButton", &CurrencyManager::IsQuestGuide, 150, -1},
    {"wheelSpin", &CurrencyManager::IsWheelSpinGuide, -150, 1},
};

void MainMenu::BeginGuiding()
{
    if (!m_Guide.IsShown() && !m_Guiding.IsRunning())
        m_Guiding = StartRoutine(GuidePlayer());
}

// One entry at a time. One that stays free for a moment has nothing above it, no other guide either.
engine::Routine MainMenu::GuidePlayer()
{
    const auto isNew = [this](const Guide& guide) {
        return Object().FindDeep(guide.entry)->IsActiveSelf() && (CurrencyManager::Instance().*guide.isDue)(false);
    };
    bool wasFree = false;
    while (true) {
        const auto* guide = std::ranges::find_if(Guides, isNew);
        if (guide == std::end(Guides))
            co_return;
        engine::SceneObject* entry = Object().FindDeep(guide->entry);
        const bool isFree = engine::Touch::CanTap(*entry);
        if (isFree && wasFree)
            m_Guide.Show({.Target = entry, .ArrowOffsetY = guide->arrowOffset, .ArrowScaleY = guide->arrowScale});
        wasFree = isFree;
        co_await engine::Seconds(FreeSeconds);
    }
}

// Whoever has found an entry needs no guide to it, whether or not one was shown.
void MainMenu::EndGuide(const engine::Button& entry)
{
    m_Guide.Hide();
    for (const Guide& guide : Guides)
        if (guide.entry == entry.Object().Name())
            (CurrencyManager::Instance().*guide.isDue)(true);
}

} // namespace Corvane
