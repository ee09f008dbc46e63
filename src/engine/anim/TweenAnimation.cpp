/*
 * Plays one tween from the described values to the object's own look, or the other way round.
 * Enabling starts it, and every step goes through Show, where a share of 0 is the described look
 * and 1 the own one. Show remembers the place and scale that it set last, and takes any other
 * value it finds as a new own look.
 */
#include "engine/anim/TweenAnimation.h"

#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "engine/ui/CanvasGroup.h"

#include <algorithm>
#include <array>

namespace engine
{

REGISTER_COMPONENT(TweenAnimation);

void TweenAnimation::Describe(Fields& f)
{
    // The position in this list is cast to Easing, so the order must match that enum. Without a
    // known name the easing stays as it was.
    static constexpr std::array<std::string_view, 8> easings = {"Linear",   "OutQuad",  "InOutQuad", "InCubic",
                                                                "OutCubic", "OutQuint", "InOutSine", "OutBack"};
    std::string ease;
    f("scale", m_Scale);
    f("move", m_Move);
    f("alpha", m_Alpha);
    f("seconds", m_Seconds);
    f("delay", m_Delay);
    f("ease", ease);
    f("away", m_Away);
    f("endless", m_Endless);
    f("unscaled", m_Unscaled);
    if (ease.empty())
        return;
    if (const auto found = std::ranges::find(easings, ease); found != easings.end())
        m_Easing = static_cast<Easing>(found - easings.begin());
    else
        Log::Warning("There is no easing '{0}'.", ease);
}

void TweenAnimation::OnEnabled()
{
    Play();
}

void TweenAnimation::OnDisabled()
{
    m_Tween.Kill();
    // Whichever way it was going, a switched-off object is left with its own look.
    Show(1);
}

void TweenAnimation::SetUnscaled(bool unscaled)
{
    m_Unscaled = unscaled;
    m_Tween.Unscaled(unscaled);
}

void TweenAnimation::Rewind()
{
    m_Tween.Kill();
    Show(m_Away ? 1 : 0);
}

void TweenAnimation::Play()
{
    if (!IsActiveAndEnabled())
        return;
    // Ends the running tween and shows the first moment at once, so the object already looks right
    // during the delay.
    Rewind();
    m_Tween = Tweens::Value(Object(), 0, 1, m_Seconds, [this](float share) { Show(m_Away ? 1 - share : share); });
    m_Tween.Ease(m_Easing).Delay(m_Delay).Unscaled(m_Unscaled);
    if (m_Endless)
        m_Tween.BackAndForth();
}

void TweenAnimation::Show(float share)
{
    if (m_Move != Vec2()) {
        // With an own place of (100, 50) and a move of (0, 18), share 0 shows (100, 68). If code
        // then puts the object at (200, 50), that differs from the shown place and becomes the own
        // one.
        if (Place() != m_ShownPlace)
            m_OwnPlace = Place();
        SetPlace(m_ShownPlace = m_OwnPlace + m_Move * (1 - share));
    }
    if (m_Scale != Vec2(1, 1)) {
        const Vec3 scale = Object().LocalScale();
        if (scale.XY() != m_ShownScale)
            m_OwnScale = scale.XY();
        // The scale is a factor on the own one: an own scale of 2 with a factor of 0.7 starts at
        // 1.4. Depth keeps its scale.
        m_ShownScale = m_OwnScale * Lerp(m_Scale, {1, 1}, share);
        Object().SetLocalScale(Vec3(m_ShownScale, scale.z));
    }
    // Unlike place and scale, the own alpha is not remembered but taken as 1.
    if (m_Alpha != 1)
        Object().GetOrAdd<CanvasGroup>().SetAlpha(Lerp(m_Alpha, 1, share));
}

// A rectangle's own place is its distance from the anchors; the rest changes with its parent.
Vec2 TweenAnimation::Place() const
{
    return Object().Rect() ? Object().Rect()->AnchoredPosition() : Object().LocalPosition().XY();
}

void TweenAnimation::SetPlace(Vec2 place)
{
    if (Object().Rect())
        Object().Rect()->SetAnchoredPosition(place);
    else
        Object().SetLocalPosition(Vec3(place, Object().LocalPosition().z));
}

} // namespace engine
