/*
 * Runs the breathing pulse and the jump as scale tweens. Breathing tweens are kept in a map by
 * instance id, at most one for each object; a tween's end handler removes its entry. JumpUp stands
 * apart and is not recorded there.
 */
#include "core/visual/AnimationUtils.h"

#include "engine/scene/World.h"

namespace Corvane
{

using engine::SceneObject;

// Made on first use, and made anew if the object that carries it has been destroyed.
AnimationUtils& AnimationUtils::Instance()
{
    static engine::Ref<AnimationUtils> instance;
    if (!instance)
        instance = &SceneObject::Create("BreathingAnimationManager", &engine::World::Root()).Add<AnimationUtils>();
    return *instance;
}

void AnimationUtils::StartBreathingAnimation(SceneObject* target, float intensity, float duration, engine::Easing ease)
{
    if (!target)
        return;
    if (intensity <= 0)
        intensity = DefaultBreathIntensity;
    if (duration <= 0)
        duration = DefaultBreathDuration;

    // The old tween has to end before the new entry is stored: both use the same id, so a late end
    // handler would erase the new one. The reset below also gives each pulse the same starting
    // size.
    StopBreathingAnimation(target);
    target->SetLocalScale({1, 1, 1});
    // The end handler takes the id, not the pointer, so it need not touch the target.
    const int id = target->InstanceId();
    const engine::Tween tween = engine::Tweens::Scale(*target, {intensity, intensity}, duration)
                                    .Ease(ease)
                                    .BackAndForth()
                                    .Unscaled()
                                    .OnEnd([id] { Instance()._breathingTweens.erase(id); });
    _breathingTweens[id] = {target, tween};
}

void AnimationUtils::StopBreathingAnimation(SceneObject* target, bool resetScale)
{
    const auto found = target ? _breathingTweens.find(target->InstanceId()) : _breathingTweens.end();
    if (found == _breathingTweens.end())
        return;
    // A copy, because Kill runs the end handler, which erases the map entry that found points to.
    Breath breath = found->second;
    // Asked before Kill, after which the tween no longer runs.
    const bool active = breath.tween.IsRunning();
    breath.tween.Kill(); // which forgets it
    if (active && resetScale)
        target->SetLocalScale({1, 1, 1});
}

bool AnimationUtils::IsBreathing(const SceneObject* target) const
{
    const auto found = target ? _breathingTweens.find(target->InstanceId()) : _breathingTweens.end();
    return found != _breathingTweens.end() && found->second.tween.IsRunning();
}

void AnimationUtils::StopAllBreathingAnimations(bool resetScale)
{
    // Walks a copy, since each stop erases from the real map.
    const auto breaths = _breathingTweens;
    for (const auto& [id, breath] : breaths)
        if (breath.target)
            StopBreathingAnimation(breath.target.Get(), resetScale);
}

// Starts at 1.3 and returns to 1 in 0.4 seconds; OutBack dips a little below 1 before it settles.
void AnimationUtils::JumpUp(engine::SceneObject& target)
{
    constexpr float Largest = 1.3f, Seconds = 0.4f;
    target.SetLocalScale({Largest, Largest, 1});
    engine::Tweens::Scale(target, {1, 1}, Seconds).Ease(engine::Easing::OutBack);
}

} // namespace Corvane
