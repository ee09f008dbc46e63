/*
 * Lets an effect stand for 0.9 s, flies it to the battle's food counter in 0.5 s and hides it.
 */
#include "battle/entities/FoodGain.h"

#include "engine/ui/Tween.h"
#include "rewards/AboveScreens.h"
#include "rewards/Counters.h"

namespace Corvane
{

REGISTER_COMPONENT(FoodGain);

void FoodGain::OnShow(const framework::UserData& userData)
{
    Effect::OnShow(userData);
    StartRoutine(FlyHome());
}

engine::Routine FoodGain::FlyHome()
{
    constexpr float toRead = 0.9f, flight = 0.5f;
    co_await engine::Seconds(toRead);
    if (const engine::SceneObject* counter = Counters::Get(Counter::BattleFood)) {
        // Lifted before the move starts, so that the flight runs above the screens, where the
        // counter is.
        AboveScreens::Lift(Object());
        engine::Tweens::Move(Object(), counter->Position(), flight).Ease(engine::Easing::InCubic);
        co_await engine::Seconds(flight);
    }
    // Without a counter there is no flight, and it hides after 0.9 s instead of 1.4 s.
    ForceHide();
}

} // namespace Corvane
