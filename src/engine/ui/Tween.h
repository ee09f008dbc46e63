#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <functional>

namespace engine
{

class CanvasGroup;
class Image;
class SceneObject;

enum class Easing : uint8_t
{
    Linear,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    OutQuint,
    InOutSine,
    OutBack,
};

// The eased share of a movement at a share of its time, both 0 to 1; OutBack goes a little beyond.
float Ease(Easing easing, float time);

// A movement under way. This only refers to it: copy it freely, and use it after the end without harm.
//
//   Tweens::Scale(card, {1.1f, 1.1f}, 0.3f).Ease(Easing::OutBack).Unscaled().OnComplete([this] { Open(); });
//
// It starts in this frame, from where its object then is. It ends with its object and then completes nothing.
class Tween
{
public:
    Tween& Ease(Easing easing); // OutQuad unless told otherwise
    Tween& Delay(float seconds);
    Tween& Unscaled(bool unscaled = true); // goes on while the game is paused
    Tween& BackAndForth();                 // without end

    Tween& OnComplete(std::function<void()> call); // when it has arrived
    Tween& OnEnd(std::function<void()> call);      // however it ends: arrived, killed, replaced or without its object

    // Goes on until it arrives, is killed or loses its object.
    bool IsRunning() const;

    // Stops where it is.
    void Kill();
    // Arrives at once. An endless one stops where it is.
    void Complete();

protected:
    friend class Tweens;
    friend class TweenSequence;
    uint32_t m_Place = 0, m_Life = 0;
};

// Several tweens in one, each at its time. They run by the sequence's clock.
//
//   Tweens::Sequence(coin)
//       .Append(Tweens::Jump(coin, target, 1, 2, 0.5f).Ease(Easing::Linear))
//       .Join(Tweens::Scale(coin, {1, 1}, 0.5f))
//       .Interval(2)
//       .Call([this] { FlyToCounter(); });
class TweenSequence : public Tween
{
public:
    TweenSequence& Append(Tween tween); // after everything before
    TweenSequence& Join(Tween tween);   // together with the last one appended
    TweenSequence& Interval(float seconds);
    TweenSequence& Call(std::function<void()> call);
};

// Starts and steps all tweens. A tween that begins ends the one that moves the same property of the same object.
class Tweens
{
public:
    static Tween Scale(SceneObject& object, Vec2 to, float seconds);
    static Tween Slide(SceneObject& object, Vec2 to, float seconds); // the anchored position of a rectangle
    static Tween Move(SceneObject& object, Vec3 to, float seconds);  // in the world
    // To a local position, in arcs of this height.
    static Tween Jump(SceneObject& object, Vec3 to, float height, int jumps, float seconds);
    static Tween Fade(Image& image, float alpha, float seconds);
    static Tween Fade(CanvasGroup& group, float alpha, float seconds);
    // Anything else: calls back with the value at each step, as long as the object lives. It replaces nothing.
    static Tween Value(SceneObject& object, float from, float to, float seconds, std::function<void(float)> set);
    static TweenSequence Sequence(SceneObject& object);

    // All tweens of an object, those of its images and groups included.
    static void Kill(const SceneObject& object);
    static void Complete(const SceneObject& object);
    // The same for everything below it too, when a pooled thing is put away.
    static void KillBelow(const SceneObject& object);
    static bool IsRunning(const SceneObject& object);

    static void Step(); // once a frame
    static void KillAll();
    static size_t Count();

private:
    friend class TweenSequence;
    static Tween Refer(uint32_t place);
};

} // namespace engine
