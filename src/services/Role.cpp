/*
 * Poses an object for a given second of a film. Describe reads the curves and the list of
 * movements, OnCreated keeps the object's own scale, and Show works out place, size, turn, alpha
 * and movement from the second alone. Play picks the movement and its blend, and TimeOf says how
 * far into the clip it is.
 */
#include "services/Role.h"

#include "engine/anim/Skeleton.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <nlohmann/json.hpp>

namespace services
{

using namespace engine;

REGISTER_COMPONENT(Role);

namespace
{

constexpr float Blend = 0.14f; // seconds from one movement into the next
constexpr float UnitSize = 100;

} // namespace

void Role::Describe(Fields& f)
{
    const auto curve = [&f](const char* name, std::optional<Curve>& value) {
        Json keys;
        f(name, keys);
        if (!keys.is_null())
            value = Curve(keys, false);
    };
    curve("at", m_At);
    curve("size", m_Size);
    curve("turn", m_Turn);
    curve("fade", m_Fade);

    Json acts;
    f("does", acts);
    // The speed may be left out and is 1 then; start and name must be there, since at() throws
    // without them.
    for (const Json& act : acts)
        m_Acts.push_back({act.at(0), act.at(1), act.size() > 2 ? act[2].get<float>() : 1});
}

void Role::OnCreated()
{
    // Show overwrites the object's scale, so the first one is kept here and the size curve
    // multiplies it.
    m_OwnScale = Object().LocalScale().XY();
    const Skeleton* skeleton = Object().Get<Skeleton>();
    for (const Act& act : m_Acts)
        if (!skeleton || !skeleton->Figure() || !skeleton->Figure()->FindClip(act.movement))
            Log::Warning("'{0}' can not '{1}'.", Object().Path(), act.movement);
}

void Role::Show(float seconds)
{
    if (m_At)
        Object().Rect()->SetAnchoredPosition(m_At->At(seconds));
    if (m_Size)
        Object().SetLocalScale(Vec3(m_OwnScale * m_Size->At(seconds), 1));
    if (m_Turn)
        Object().SetLocalRotation(Quat::AboutZ(m_Turn->At(seconds).x));
    if (m_Fade)
        Object().GetOrAdd<CanvasGroup>().SetAlpha(m_Fade->At(seconds).x);
    if (!m_Acts.empty())
        Play(seconds);
}

// Each movement takes over softly from the one before.
void Role::Play(float seconds)
{
    Skeleton& skeleton = *Object().Get<Skeleton>();
    // Finds the first act that starts after this second, so the one before it is running: starts
    // of 0, 2 and 3.4 give the second act at 2.5. The acts must stand in order of start. Before
    // the first start, the first act is taken.
    auto next = std::ranges::upper_bound(m_Acts, seconds, {}, &Act::start);
    if (next == m_Acts.begin())
        ++next;
    const Act& act = next[-1];
    const auto moment = [&](const Act& which, float share) {
        return Skeleton::Moment{skeleton.Figure()->FindClip(which.movement), TimeOf(which, seconds), share};
    };
    const float share = std::clamp((seconds - act.start) / Blend, 0.0f, 1.0f);
    // The first act has none before it to blend with, so next[-2] must not be read for it. At 0.07
    // seconds into any later act both have a share of one half.
    if (next - 1 == m_Acts.begin() || share == 1) {
        const std::array now{moment(act, 1)};
        skeleton.Pose(now);
    } else {
        const std::array now{moment(next[-2], 1 - share), moment(act, share)};
        skeleton.Pose(now);
    }
}

// Feet follow the way that somebody covers; everything else follows the clock.
float Role::TimeOf(const Act& act, float seconds) const
{
    const SkeletonFigure& figure = *Object().Get<Skeleton>()->Figure();
    const SkeletonClip& clip = *figure.FindClip(act.movement);
    const float passed = std::max(seconds - act.start, 0.0f) * act.speed;
    if (clip.Stride() <= 0 || !m_At)
        return passed;
    // The distance is the straight line from where the act began, not the length of the path.
    const float way = (m_At->At(seconds) - m_At->At(act.start)).Length();
    const float stride = clip.Stride() * figure.Size() * UnitSize * std::abs(m_OwnScale.x);
    // Each stride covered plays the clip once: a way of 300 with a stride of 200 and a clip of 0.8
    // seconds gives 1.2 seconds. Who has not moved from the act's starting place follows the
    // clock.
    return way > 0 ? way / stride * clip.Length() * act.speed : passed;
}

} // namespace services
