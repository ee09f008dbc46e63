#include "shell/FirstBattleGuide.h"

#include "battle/GameManager.h"
#include "core/reports/SysEventLogger.h"
#include "core/screens/UIExtension.h"
#include "engine/base/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Touch.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(FirstBattleGuide);

namespace
{

constexpr int StableFrames = 3;
constexpr float MostMovement = 2; // pixels a frame, of a button that stands still
constexpr double LongestWait = 3;

} // namespace

engine::Routine FirstBattleGuide::Guide()
{
    co_await engine::Until([] {
        return !UIExtension::HasUIForm(UIFormId::StartForm) && !CommonItemComponent::ShouldBlockGuideForIntroComic();
    });
    CurrencyManager& store = CurrencyManager::Instance();
    if (!store.IsFirstBattleOpen() || !store.IsFirstBattleGuide())
        co_return;
    co_await WaitForLayout();
    co_await m_Guide.ShowWhenPossible({.Target = &Object(), .ArrowOffsetY = 180, .IsDue = [] {
                                           return CurrencyManager::Instance().IsFirstBattleGuide();
                                       }});
}

// The main screen comes in with a movement, and earnings may still be flying.
engine::Routine FirstBattleGuide::WaitForLayout()
{
    co_await engine::Until([] { return !GameManager::Instance()->IsFlyWait; });
    const double end = engine::Clock::UnscaledTime() + LongestWait;
    engine::Vec2 last;
    for (int stable = 0; stable < StableFrames && engine::Clock::UnscaledTime() < end;) {
        engine::Canvas::UpdateAll();
        const engine::Vec2 middle = engine::Touch::MiddleOf(Object());
        stable = (middle - last).Length() <= MostMovement ? stable + 1 : 0;
        last = middle;
        co_await engine::NextFrame();
    }
}

// A tap on the button hides the main screen, and this with it.
void FirstBattleGuide::OnDisabled()
{
    if (m_Guide.Hide())
        SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::Hints, SysLogEnum::ActionType::ClickArrowBattle1});
}

} // namespace Corvane
