/*
 * Drives a health bar made of a slider in front and an image behind it. Init shows a change by
 * letting one of the two lag behind the other, while Slide moves the front alone from the old
 * share to the new. Both stop the running routines first, since two at once would write to the
 * same bar.
 */
#include "battle/bars/HPBarItem.h"

#include "core/screens/UIExtension.h"
#include "engine/base/Clock.h"
#include "engine/scene/Fields.h"

#include <cmath>

using namespace engine;

namespace Corvane
{

REGISTER_COMPONENT(HPBarItem);

namespace
{

constexpr float TrailTime = 0.4f, SlideTime = 0.3f;
constexpr Color DamageBottomColor{1, 1, 1, 1};
constexpr Color HealBottomColor{0, 1, 0, 1};

} // namespace

void HPBarItem::Describe(Fields& f)
{
    f("m_HPBar", m_HPBar);
    f("m_HPBottom", m_HPBottom);
    f("m_CachedCanvasGroup", m_CachedCanvasGroup);
}

void HPBarItem::Init(SceneObject& owner, float fromHPRatio, float toHPRatio, float fixY, bool isBoss)
{
    if (Object().Parent() != &owner)
        Object().SetParent(&owner);
    Object().SetLocalPosition({0, fixY});
    Object().SetActive(true);
    StopAllRoutines();
    m_CachedCanvasGroup->SetAlpha(isBoss ? 0.0f : 1.0f);

    const bool heals = fromHPRatio < toHPRatio;
    m_HPBottom->SetColor(heals ? HealBottomColor : DamageBottomColor);
    // A heal from 0.4 to 0.7 holds the front at 0.4 and lights the back up to 0.7; a loss from 0.7
    // to 0.4 drops the front at once and leaves the back to shrink.
    m_HPBar->SetValue(heals ? fromHPRatio : toHPRatio);
    m_HPBottom->SetFillAmount(heals ? toHPRatio : fromHPRatio);
    if (!IsActiveAndEnabled()) { // its unit is hidden
        m_HPBar->SetValue(toHPRatio);
        m_HPBottom->SetFillAmount(toHPRatio);
    } else if (heals)
        StartRoutine(Smooth(fromHPRatio, toHPRatio, [bar = m_HPBar](float value) { bar->SetValue(value); }));
    else
        StartRoutine(
            Smooth(fromHPRatio, toHPRatio, [bottom = m_HPBottom](float value) { bottom->SetFillAmount(value); }));
}

void HPBarItem::Slide(float fromHPRatio, float toHPRatio)
{
    Object().SetActive(true);
    StopAllRoutines();
    m_CachedCanvasGroup->SetAlpha(1);
    StartRoutine(HPBarCo(fromHPRatio, toHPRatio));
}

Routine HPBarItem::HPBarCo(float from, float to)
{
    m_HPBar->SetValue(from);
    m_HPBottom->SetFillAmount(from);
    co_await UIExtension::SmoothValue(m_HPBar, to, SlideTime);
}

template <class Set>
Routine HPBarItem::Smooth(float from, float to, Set set)
{
    // The clamp makes the last step land on the target, however long the frame.
    for (float elapsed = 0; elapsed < TrailTime;) {
        elapsed += Clock::Delta();
        set(Lerp(from, to, Clamp01(elapsed / TrailTime)));
        co_await NextFrame();
    }
}

// A unit that looks to the left is mirrored; its bar still empties from the right.
void HPBarItem::OnLateStep()
{
    // Flipping the local scale turns this positive, so one flip lasts until the unit turns again.
    if (Object().WorldMatrix().x.x >= 0)
        return;
    const Vec3 scale = Object().LocalScale();
    Object().SetLocalScale({-scale.x, scale.y, scale.z});
}

} // namespace Corvane
