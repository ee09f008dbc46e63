#pragma once

#include "engine/anim/Animator.h"

#include <string_view>

namespace Corvane
{

// How a unit looks: what it does, the white flash of a hit, and where its shots leave. The figure is its child
// "Renderer".
class UnitAnimation : public engine::Component
{
public:
    static constexpr float MiddleHeight = 1.2f; // above its feet, where its object stands

    // When its attack lands and when it is over, at speed 1; shots land when they leave the hand.
    void SetBlow(std::string_view state, float contact, float duration)
    {
        _animator->SetBlow(state, contact, duration);
    }

    // A crowd of one kind is not all of one size, and does not move in step.
    void StandOut(int number);

    // "walk", "attack" or "skill". Its entrance is never cut short, and only a blow starts again when it is going on.
    void PlayNextAnimation(std::string_view name);
    void PlayHitAnim() { _animator->SetCanHit(true); }
    void StopHitAnim() { _animator->SetCanHit(false); } // ends an attack's movement
    void StopHitAnimJustNow() { PlayNextAnimation("walk"); }
    void PlayDeathAnim() { _animator->Stand(); } // the dead vanish in a cloud, so nobody sees more of it
    void PlayRebind();                           // as if just shown

    // Freezes the pose, or lets it go on.
    void StopAnimation(bool stop);
    bool IsAnimationStopped() const { return isManuallyStopped || _animator->Speed() == 0; }

    engine::Vec3 GetFlightBonePos() const;

    void FlashWhiteEffect();
    // As the figure was drawn, without flashes and tints.
    virtual void ResetColor();

    void Describe(engine::Fields& f) override;
    void OnCreated() override;
    void OnEnabled() override;

protected:
    engine::Skeleton& Figure() const { return *m_Skeleton; }
    void SetFigureDepth(float z); // 0 shows it

    engine::Ref<engine::Animator> _animator;
    float _aniSpeed = 1;
    bool isManuallyStopped = false;

private:
    engine::Routine Appear();
    engine::Routine Flash();

    engine::Ref<engine::Skeleton> m_Skeleton;
    engine::Vec3 m_Scale; // as the template says
    float m_Height = 0;
    engine::RoutineHandle m_Flash;
    int flashCount = 1; // flashes of one hit; below 0 counts as 1
    engine::Color flashColor;
};

} // namespace Corvane
