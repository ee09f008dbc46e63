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

void Skeleton::Describe(Fields& f)
{
    DescribeLayer(f);
    f("figure", m_FigureName);
    f("skin", m_SkinName);
    f("animation", m_Animation);
    f("loop", m_Loop);
    f("color", m_Color);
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
    if (!m_Track && !m_Animation.empty())
        Play(m_Animation, m_Loop);
}

bool Skeleton::SetFigure(std::string_view name)
{
    const SkeletonFigure* figure = SkeletonFigure::Find(name);
    if (!figure)
        return false;
    m_Figure = figure;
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
    const bool ends = before < track->Length() && track->time >= track->Length();
    if (ends && track->loop)
        track->time = std::fmod(track->time, track->Length());
    Apply();
    if (ends && track->onComplete)
        track->onComplete();
}

void Skeleton::Pose(std::span<const Moment> moments)
{
    if (!m_Figure)
        return;
    static SkeletonPose s_Pose; // keeps its memory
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
    return Object().WorldMatrix().Point(Vec3(m_Places[bone].origin * UnitSize()));
}

float Skeleton::BoneAngle(int bone) const
{
    return std::atan2(m_Places[bone].x.y, m_Places[bone].x.x) * 180 / Pi;
}

void Skeleton::Draw(DrawList& list)
{
    // A figure that has just been shown waits far behind the field until its pose has settled.
    if (!m_Skin || Object().LocalPosition().z <= -100)
        return;

    constexpr size_t MaxParts = 32, Copies = 3;
    static std::array<DrawList::Corner, MaxParts * Copies * 4> s_Corners;
    static const auto s_Indices = [] {
        std::array<int, MaxParts * Copies * 6> indices;
        for (size_t i = 0; i < indices.size(); ++i)
            indices[i] = static_cast<int>(i / 6 * 4) + std::array{0, 1, 2, 0, 2, 3}[i % 6];
        return indices;
    }();

    const Matrix& place = Object().WorldMatrix();
    const float unit = UnitSize();
    const Color color = m_Color * m_Figure->Tint();
    const std::vector<SkeletonSlot>& slots = m_Figure->Rig().Slots();
    const Texture* texture = nullptr;
    size_t count = 0;
    const auto flush = [&] {
        if (count > 0)
            list.Triangles(*texture, {s_Corners.data(), count}, {s_Indices.data(), count / 4 * 6});
        count = 0;
    };

    for (size_t i = 0; i < slots.size(); ++i) {
        const auto [sprite, copies] = m_Skin->pictures[i];
        if (!sprite)
            continue;
        const float alpha = m_Visible.clip ? m_Visible.clip->Alpha(i, m_Visible.time) : slots[i].hidden ? 0 : 1;
        if (alpha <= 0)
            continue;
        if (sprite->texture != texture || count + Copies * 4 > s_Corners.size()) {
            flush();
            texture = sprite->texture;
        }

        const BonePlace& bone = m_Places[slots[i].bone];
        const Vec2 pivot = sprite->pivot * sprite->size;
        const Vec2 low = (sprite->crop.min - pivot) * 0.01f, high = (sprite->crop.max - pivot) * 0.01f;
        const Vec2 corners[] = {low, {high.x, low.y}, high, {low.x, high.y}};
        Vec2 at[4];
        for (int k = 0; k < 4; ++k)
            at[k] = place.Point(bone.Point(corners[k]) * unit);

        const auto add = [&](const Rect& uv, const Color& tint) {
            DrawList::Corner* corner = &s_Corners[count];
            corner[0] = {at[0], {uv.min.x, uv.max.y}, tint};
            corner[1] = {at[1], uv.max, tint};
            corner[2] = {at[2], {uv.max.x, uv.min.y}, tint};
            corner[3] = {at[3], uv.min, tint};
            count += 4;
        };
        const float visible = color.a * alpha;
        if (m_Shade.greyPhase < 1)
            add(sprite->uv, color.WithAlpha(visible));
        if (m_Shade.greyPhase > 0)
            add(copies->grey, color.WithAlpha(visible * m_Shade.greyPhase));
        if (m_Shade.fillPhase > 0)
            add(copies->white, m_Shade.fill.WithAlpha(visible * m_Shade.fillPhase));
    }
    flush();
}

} // namespace engine
