/*
 * Drives the figure of a unit through its animator and skeleton. OnCreated notes the skeleton and
 * the figure's own scale and height, from which StandOut later works out a size. Each time the
 * unit is enabled, freeze and tints are lifted and the figure is kept out of sight for a moment.
 * Hits flash by changing the skeleton's shade for a short while.
 */
#include "battle/units/UnitAnimation.h"

#include "engine/base/Log.h"
#include "engine/scene/Fields.h"

using namespace engine;

namespace Corvane
{
namespace
{

constexpr float HiddenTime = 0.1f; // until the pose has settled and the spawn flash covers it
constexpr float HiddenDepth = -100;
constexpr float FlashPhase = 0.6f;
constexpr float IntervalTime = 0.1f; // of each half of a flash
constexpr float OwnSize = 0.08f;     // how far one differs from the next

} // namespace

void UnitAnimation::Describe(Fields& f)
{
    f("_animator", _animator);
    f("flashCount", flashCount);
    f("flashColor", flashColor);
}

void UnitAnimation::OnCreated()
{
    m_Skeleton = _animator->Object().Get<Skeleton>();
    if (!m_Skeleton)
        Log::Error("'{0}' has no skeleton.", Object().Path());
    m_Scale = _animator->Object().LocalScale();
    m_Height = _animator->Object().LocalPosition().y;
}

void UnitAnimation::StandOut(int number)
{
    // Sizes repeat after seven numbers and run from 0.92 to 1.08: number 0 gives 0.92, number 1
    // gives 1, and number 2 gives 6 / 3 - 1 = 1, so 1.08.
    const float size = 1 + OwnSize * (static_cast<float>(number * 3 % 7) / 3 - 1);
    SceneObject& figure = _animator->Object();
    const Vec3 place = figure.LocalPosition();
    figure.SetLocalScale(m_Scale * size);
    // A figure grown about its middle would sink its feet, so it is lifted by the difference: 1.2
    // * 0.08 = 0.096 at size 1.08. Counting from the noted scale and height keeps repeated calls
    // from adding up.
    figure.SetLocalPosition({place.x, m_Height + MiddleHeight * (size - 1), place.z});
    _animator->SetPhase(number);
}

void UnitAnimation::OnEnabled()
{
    StopAnimation(false); // it may have died as a stone
    ResetColor();
    StartRoutine(Appear());
}

Routine UnitAnimation::Appear()
{
    SetFigureDepth(HiddenDepth);
    co_await Seconds(HiddenTime);
    SetFigureDepth(0);
}

void UnitAnimation::SetFigureDepth(float z)
{
    SceneObject& figure = _animator->Object();
    // Only the depth changes, so the height that StandOut gave stays.
    figure.SetLocalPosition({figure.LocalPosition().XY(), z});
}

void UnitAnimation::PlayNextAnimation(std::string_view name)
{
    const std::string& state = _animator->State();
    if (state != "initial" && (name != "walk" || state != name))
        _animator->Play(name);
}

void UnitAnimation::PlayRebind()
{
    _animator->Rebind();
    _animator->Evaluate();
}

void UnitAnimation::StopAnimation(bool stop)
{
    isManuallyStopped = stop;
    _animator->SetSpeed(stop ? 0 : _aniSpeed);
}

Vec3 UnitAnimation::GetFlightBonePos() const
{
    const int bone = m_Skeleton->FindBone("flight");
    if (bone < 0) {
        Log::Error("Flight bone not found!");
        // Callers get a default vector when the bone is lacking, not the unit's own place.
        return {};
    }
    return m_Skeleton->BonePosition(bone);
}

void UnitAnimation::FlashWhiteEffect()
{
    // A hit during a flash does not start another, so quick hits cannot pile up routines that
    // fight over the shade.
    if (!m_Flash.IsRunning())
        m_Flash = StartRoutine(Flash());
}

Routine UnitAnimation::Flash()
{
    const auto fill = [this](float phase) {
        // The present shade is read anew for each step, so that its other settings survive the
        // flash.
        Skeleton::Shade shade = m_Skeleton->GetShade();
        shade.fill = flashColor;
        shade.fillPhase = phase;
        m_Skeleton->SetShade(shade);
    };
    // A count of 0 gives no flash at all. Two flashes take 4 * 0.1 = 0.4 seconds.
    for (int flashes = flashCount < 0 ? 1 : flashCount; flashes > 0; --flashes) {
        fill(FlashPhase);
        co_await Seconds(IntervalTime);
        fill(0);
        co_await Seconds(IntervalTime);
    }
}

void UnitAnimation::ResetColor()
{
    m_Skeleton->SetGlow(Skeleton::NoGlow);
    m_Skeleton->SetShade({});
}

} // namespace Corvane
