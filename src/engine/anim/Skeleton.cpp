/*
 * Holds the present pose of a figure and draws it as textured quads. SetFigure sizes the bone
 * places and picks a skin; Pose mixes clips onto the rest pose and lets the rig place the bones,
 * either for the track in OnAnimate or for an outside caller. Draw and Bounds both walk
 * ForEachPart, which makes corners from bones and skin pictures, so they agree on what can be
 * seen. Play only sets the track; the pose follows with Apply or the next OnAnimate.
 */
#include "engine/anim/Skeleton.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"

#include <array>
#include <cmath>

namespace engine
{

REGISTER_COMPONENT(Skeleton);

// A picture of the figure in its present pose.
struct Skeleton::Part
{
    const Sprite *sprite, *copies;
    float alpha;
    std::array<Vec2, 4> corners; // in the skeleton's own space, from the bottom left against the clock
};

namespace
{

// What lies on one texture is drawn in one go.
class Quads
{
public:
    explicit Quads(DrawList& list) : m_List(list) {}
    Quads(const Quads&) = delete;
    // The last quads reach the list here, so this object has to end before the list is used
    // further.
    ~Quads() { Flush(); }

    // What is added from now on lies there.
    void Begin(const auto& part, const Matrix& place)
    {
        // Flush draws with the old texture and must come before the new one is set. At the first
        // part nothing is collected yet, so the null texture is not touched.
        if (m_Texture != part.sprite->texture)
            Flush();
        m_Texture = part.sprite->texture;
        for (size_t i = 0; i < m_At.size(); ++i)
            m_At[i] = place.Point(part.corners[i]);
    }

    // May be called several times after one Begin, to lay further pictures over the same corners.
    void Add(const Rect& uv, const Color& tint)
    {
        if (m_Count == s_Corners.size())
            Flush();
        DrawList::Corner* corner = &s_Corners[m_Count];
        // The v of a picture grows downward, so the bottom corners take max.y.
        corner[0] = {m_At[0], {uv.min.x, uv.max.y}, tint};
        corner[1] = {m_At[1], uv.max, tint};
        corner[2] = {m_At[2], {uv.max.x, uv.min.y}, tint};
        corner[3] = {m_At[3], uv.min, tint};
        m_Count += 4;
    }

private:
    static constexpr size_t Most = 96;

    void Flush()
    {
        // Two triangles for each quad, the same for every batch and therefore built once: the
        // second quad gets 4, 5, 6 and 4, 6, 7.
        static const auto s_Indices = [] {
            std::array<int, Most * 6> indices;
            for (size_t i = 0; i < indices.size(); ++i)
                indices[i] = static_cast<int>(i / 6 * 4) + std::array{0, 1, 2, 0, 2, 3}[i % 6];
            return indices;
        }();
        if (m_Count > 0)
            m_List.Triangles(*m_Texture, {s_Corners.data(), m_Count}, {s_Indices.data(), m_Count / 4 * 6});
        m_Count = 0;
    }

    // Shared by all objects of this class, so only one may collect at a time.
    static inline std::array<DrawList::Corner, Most * 4> s_Corners;
    DrawList& m_List;
    const Texture* m_Texture = nullptr;
    std::array<Vec2, 4> m_At;
    size_t m_Count = 0;
};

} // namespace

void Skeleton::Describe(Fields& f)
{
    DescribeLayer(f);
    f("figure", m_FigureName);
    f("skin", m_SkinName);
    f("animation", m_Animation);
    f("loop", m_Loop);
}

void Skeleton::OnCreated()
{
    if (m_FigureName.empty())
        return;
    if (!SetFigure(m_FigureName))
        Log::Warning("There is no figure '{0}'.", m_FigureName);
    else if (!SetSkin(m_SkinName))
        Log::Warning("Figure '{0}' has no skin '{1}'.", m_FigureName, m_SkinName);
}

void Skeleton::OnEnabled()
{
    Drawable::OnEnabled();
    // A track that is already there goes on from its time when the skeleton is enabled again.
    if (!m_Track && !m_Animation.empty())
        Play(m_Animation, m_Loop);
}

bool Skeleton::SetFigure(std::string_view name)
{
    const SkeletonFigure* figure = SkeletonFigure::Find(name);
    if (!figure)
        return false;
    m_Figure = figure;
    // Must fit the bones of the new figure before StandStill lets the rig fill it. The track goes
    // too, since its clip belongs to the figure before.
    m_Places.resize(figure->Rig().Bones().size());
    m_Track.reset();
    StandStill();
    return SetSkin("");
}

bool Skeleton::SetSkin(std::string_view name)
{
    const SkeletonFigure::Skin* skin = m_Figure ? m_Figure->FindSkin(name) : nullptr;
    if (!skin)
        return false;
    m_Skin = skin;
    m_Textures = SkeletonFigure::TexturesOf(*skin);
    return true;
}

std::shared_ptr<SkeletonTrack> Skeleton::Play(std::string_view animation, bool loop)
{
    const SkeletonClip* clip = m_Figure ? m_Figure->FindClip(animation) : nullptr;
    // An unknown name leaves the present track running.
    if (!clip)
        return nullptr;
    m_Track = std::make_shared<SkeletonTrack>(SkeletonTrack{clip, loop});
    return m_Track;
}

void Skeleton::StandStill()
{
    Pose({});
}

void Skeleton::Apply()
{
    if (!m_Track)
        return;
    const Moment now{m_Track->clip, m_Track->time, 1};
    Pose({&now, 1});
}

void Skeleton::OnAnimate()
{
    if (!m_Track)
        return;
    const std::shared_ptr<SkeletonTrack> track = m_Track; // the callback may play another one
    const float before = track->time;
    track->time += (m_Unscaled ? Clock::UnscaledDelta() : Clock::Delta()) * m_TimeScale * track->speed;
    // True only in the frame that crosses the end, so a track that does not loop reports once
    // although its time runs on. With length 1, a step of 0.1 from 0.95 ends at 1.05, and a loop
    // goes on at 0.05.
    const bool ends = before < track->Length() && track->time >= track->Length();
    if (ends && track->loop)
        track->time = std::fmod(track->time, track->Length());
    // Posed before the callback, so that a pose set there is not overwritten.
    Apply();
    if (ends && track->onComplete)
        track->onComplete();
}

void Skeleton::Pose(std::span<const Moment> moments)
{
    if (!m_Figure)
        return;
    static SkeletonPose s_Pose; // keeps its memory
    // Clips add their differences to the rest pose, so shares that sum to 1 blend them, and no
    // moments at all leave the figure at rest.
    s_Pose = m_Figure->Rest();
    for (const Moment& moment : moments)
        moment.clip->AddTo(s_Pose, moment.time, moment.share);
    m_Figure->Rig().Place(s_Pose, m_Places);
    m_Visible = moments.empty() ? Moment{} : moments.back();
}

int Skeleton::FindBone(std::string_view name) const
{
    if (!m_Figure)
        return -1;
    const std::vector<SkeletonBone>& bones = m_Figure->Rig().Bones();
    const size_t place = FindNamed(bones, name);
    return place < bones.size() ? static_cast<int>(place) : -1;
}

float Skeleton::UnitSize() const
{
    return Canvas::IsInWorld(*this) ? 1 : 100;
}

Vec3 Skeleton::BonePosition(int bone) const
{
    // Needs an index that FindBone has found, not its -1. Bone places are in figure units and must
    // be scaled before the world matrix applies.
    return Object().WorldMatrix().Point(Vec3(m_Places[bone].origin * UnitSize()));
}

float Skeleton::BoneAngle(int bone) const
{
    return std::atan2(m_Places[bone].x.y, m_Places[bone].x.x) * 180 / Pi;
}

Rect Skeleton::Bounds() const
{
    Rect bounds;
    bool isFirst = true;
    ForEachPart(0, [&](const Part& part) {
        for (const Vec2 corner : part.corners) {
            // The first corner replaces the default, so the origin is not drawn into the bounds.
            // With nothing visible the default Rect is returned.
            bounds.min = isFirst ? corner : Vec2(std::min(bounds.min.x, corner.x), std::min(bounds.min.y, corner.y));
            bounds.max = isFirst ? corner : Vec2(std::max(bounds.max.x, corner.x), std::max(bounds.max.y, corner.y));
            isFirst = false;
        }
    });
    return bounds;
}

void Skeleton::Draw(DrawList& list)
{
    // A figure that has just been shown waits far behind the field until its pose has settled.
    if (Object().LocalPosition().z <= -100)
        return;

    const Matrix& place = Object().WorldMatrix();
    Quads quads(list);
    if (m_Glow.a > 0) {
        constexpr float haloWidth = 0.2f, haloStrength = 0.3f, rimWidth = 0.1f;
        const auto shine = [&](float width, float strength) {
            ForEachPart(width, [&](const Part& part) {
                quads.Begin(part, place);
                quads.Add(part.copies->white, m_Glow.WithAlpha(m_Glow.a * part.alpha * strength));
            });
        };
        // The wide faint halo comes first, then the narrow strong rim, and the figure itself
        // covers the middle of both.
        shine(haloWidth, haloStrength);
        shine(rimWidth, 1);
    }

    constexpr float breath = 0.05f; // more would make him look ill
    const Color color = m_Figure ? m_Figure->Tint() : Color();
    ForEachPart(0, [&](const Part& part) {
        const float visible = color.a * part.alpha;
        quads.Begin(part, place);
        // Full grey hides the coloured picture, so that is left out. Below 1 the grey copy is laid
        // over it, at 0.3 with three tenths of its alpha.
        if (m_Shade.greyPhase < 1)
            quads.Add(part.sprite->uv, color.WithAlpha(visible));
        if (m_Shade.greyPhase > 0)
            quads.Add(part.copies->grey, color.WithAlpha(visible * m_Shade.greyPhase));
        if (m_Glow.a > 0)
            quads.Add(part.copies->white, m_Glow.WithAlpha(m_Glow.a * visible * breath));
        if (m_Shade.fillPhase > 0)
            quads.Add(part.copies->white, m_Shade.fill.WithAlpha(visible * m_Shade.fillPhase));
    });
}

template <class Visit>
void Skeleton::ForEachPart(float margin, const Visit& visit) const
{
    // SetSkin succeeds only with a figure, so m_Figure needs no check of its own.
    if (!m_Skin)
        return;
    const float unit = UnitSize();
    const std::vector<SkeletonSlot>& slots = m_Figure->Rig().Slots();
    for (size_t i = 0; i < slots.size(); ++i) {
        const auto [sprite, copies] = m_Skin->pictures[i];
        if (!sprite)
            continue;
        // The clip of the last moment decides about visibility; without one, the slot's own flag
        // does.
        const float alpha = m_Visible.clip ? m_Visible.clip->Alpha(i, m_Visible.time) : slots[i].hidden ? 0 : 1;
        if (alpha <= 0)
            continue;

        const BonePlace& bone = m_Places[slots[i].bone];
        const Vec2 pivot = sprite->pivot * sprite->size, beyond(margin, margin);
        // From pixels to units around the pivot: for a picture 200 wide with its pivot at 0.5 and
        // a crop from 20 to 180, x runs from -0.8 to 0.8, and a margin of 0.1 makes it -0.9 to
        // 0.9.
        const Vec2 low = (sprite->crop.min - pivot) * 0.01f - beyond,
                   high = (sprite->crop.max - pivot) * 0.01f + beyond;
        const auto at = [&](float x, float y) { return bone.Point({x, y}) * unit; };
        // The order of the corners must match the one in which Quads::Add hands out the uv.
        visit(
            Part{sprite, copies, alpha, {at(low.x, low.y), at(high.x, low.y), at(high.x, high.y), at(low.x, high.y)}});
    }
}

} // namespace engine
