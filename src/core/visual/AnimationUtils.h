#pragma once

#include <map>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Tween.h"

namespace Corvane
{

// Draws the eye: a slow pulse to whatever waits to be claimed, which goes on while the game is paused, and a jump to
// what is new.
class AnimationUtils : public engine::Component
{
public:
    static constexpr float DefaultBreathIntensity = 1.08f;
    static constexpr float DefaultBreathDuration = 0.65f;
    static constexpr engine::Easing DefaultEaseType = engine::Easing::InOutSine;

    static AnimationUtils& Instance();

    // An intensity or duration that is not above 0 means the default.
    void StartBreathingAnimation(engine::SceneObject* target, float intensity = 0, float duration = 0,
                                 engine::Easing ease = DefaultEaseType);
    void StopBreathingAnimation(engine::SceneObject* target, bool resetScale = true);
    bool IsBreathing(const engine::SceneObject* target) const;
    void StopAllBreathingAnimations(bool resetScale = true);

    static void JumpUp(engine::SceneObject& target);

private:
    struct Breath
    {
        engine::Ref<engine::SceneObject> target;
        engine::Tween tween;
    };
    std::map<int, Breath> _breathingTweens; // by the object's instance id
};

} // namespace Corvane
