#pragma once

#include "engine/anim/Skeleton.h"
#include "engine/scene/Component.h"

#include <array>
#include <string>
#include <string_view>

namespace engine
{

// Moves the skeleton beside it through the states of a unit:
//
//   "initial"   appears; then "walk"
//   "walk"      the legs follow the distance that the unit covers, and at rest it breathes
//   "attack", "skill"   once, then it holds; "walk" again when it may no longer hit
//
// Any other movement of the figure can be played too; it repeats if it is made to.
class Animator : public Component
{
public:
    void Describe(Fields& f) override;
    void OnEnabled() override;
    void OnAnimate() override;

    // From its start. False when the figure has no such state.
    bool Play(std::string_view state);
    const std::string& State() const { return m_State; }
    void Cut(); // shows it at once, without the soft change from what was before

    bool CanHit() const { return m_CanHit; }
    void SetCanHit(bool canHit);

    void Stand() { Play("walk"); }
    void Rebind();   // as if just shown
    void Evaluate(); // shows the present moment at once

    // 0 freezes the pose.
    float Speed() const { return m_Speed; }
    void SetSpeed(float speed) { m_Speed = speed; }
    // A crowd that is numbered neither marches nor breathes in step.
    void SetPhase(int number);
    void SetUnscaledTime(bool unscaled) { m_Unscaled = unscaled; }

    // When a blow lands and when it is over, in seconds at speed 1. For shots it lands when it leaves the hand.
    void SetBlow(std::string_view state, float contact, float duration);

private:
    struct Blow
    {
        float contact = 0, duration = 0;
    };

    void Step(float seconds);
    void Walk(float seconds);
    float BlowTime() const; // the moment of the movement that belongs to the elapsed time
    size_t Collect(Skeleton::Moment* moments, float share) const;

    Ref<Skeleton> m_Skeleton;
    std::string m_State;
    const SkeletonClip* m_Clip = nullptr;
    const SkeletonClip* m_Idle = nullptr;
    float m_Time = 0;
    Blow m_Attack, m_Skill;
    bool m_CanHit = false;

    float m_Speed = 1;
    bool m_Unscaled = false;

    Vec2 m_Place; // where it was in the last frame
    bool m_PlaceKnown = false;
    float m_Steps = 0;   // seconds of the walk, driven by the distance
    int m_Number = 0;
    float m_Walking = 0; // 1 while it moves, 0 at rest
    float m_Breath = 0;

    // What it did before, for a soft change.
    std::array<Skeleton::Moment, 2> m_Before{};
    size_t m_BeforeCount = 0;
    float m_Change = 1;
};

} // namespace engine
