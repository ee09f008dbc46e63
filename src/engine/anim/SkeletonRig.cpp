/*
 * Builds a rig from JSON and turns a pose, in which each bone is relative to its parent, into
 * places in the skeleton's space. The rest pose is filled by the same method that figures use to
 * change their copy of it. Bones have to be listed after their parents, since placing them is a
 * single pass.
 */
#include "engine/anim/SkeletonRig.h"

#include <cmath>
#include <nlohmann/json.hpp>

namespace engine
{

SkeletonRig::SkeletonRig(const nlohmann::ordered_json& source)
{
    for (const auto& bone : source.at("bones"))
        m_Bones.push_back({bone.at("name"), bone.value("parent", -1), bone.value("sway", 0.0f)});
    for (const auto& slot : source.at("slots"))
        m_Slots.push_back({slot.at("name"), slot.at("bone"), slot.value("hidden", false)});

    m_Rest = SkeletonPose(m_Bones.size());
    // A new pose is all zeros, which would shrink each bone to nothing, so both scales become 1
    // before the bone's own values are laid over them. Adjust looks only for channel names and
    // ignores the bone's other entries, such as its parent.
    for (size_t i = 0; i < m_Bones.size(); ++i) {
        m_Rest.Row(SkeletonPose::Wide)[i] = m_Rest.Row(SkeletonPose::Tall)[i] = 1;
        Adjust(m_Rest, {{m_Bones[i].name, source["bones"][i]}});
    }

    m_Clips.reserve(source.at("clips").size());
    // The clips are built from the finished lists of bones and slots, so they come last.
    for (const auto& [name, clip] : source["clips"].items())
        m_Clips.emplace_back(name, clip, m_Bones, m_Slots);
}

const SkeletonClip* SkeletonRig::FindClip(std::string_view name) const
{
    for (const SkeletonClip& clip : m_Clips)
        if (clip.Name() == name)
            return &clip;
    return nullptr;
}

void SkeletonRig::Adjust(SkeletonPose& pose, const nlohmann::ordered_json& source) const
{
    for (const auto& [bone, values] : source.items()) {
        const size_t index = FindNamed(m_Bones, bone);
        for (size_t channel = 0; channel < SkeletonPose::Channels; ++channel) {
            if (!values.contains(SkeletonPose::Names[channel]))
                continue;
            const float value = values[SkeletonPose::Names[channel]];
            // Files give degrees, poses hold radians: 90 is stored as about 1.571.
            pose.Row(static_cast<SkeletonPose::Channel>(channel))[index] =
                channel == SkeletonPose::Turn ? value * Pi / 180 : value;
        }
    }
}

void SkeletonRig::Place(const SkeletonPose& pose, std::vector<BonePlace>& places) const
{
    const float* x = pose.Row(SkeletonPose::X);
    const float* y = pose.Row(SkeletonPose::Y);
    const float* turn = pose.Row(SkeletonPose::Turn);
    const float* wide = pose.Row(SkeletonPose::Wide);
    const float* tall = pose.Row(SkeletonPose::Tall);
    for (size_t i = 0; i < m_Bones.size(); ++i) {
        const float sine = std::sin(turn[i]), cosine = std::cos(turn[i]);
        // The two axes are the turned unit vectors, each stretched by its own scale.
        const BonePlace own{Vec2(cosine, sine) * wide[i], Vec2(-sine, cosine) * tall[i], {x[i], y[i]}};
        if (m_Bones[i].parent < 0) {
            places[i] = own;
            continue;
        }
        const BonePlace& parent = places[m_Bones[i].parent];
        // The axes are only turned and scaled by the parent, while the origin also moves with it.
        // For a parent at (10, 0) turned by 90 degrees with scales of 1, a child at (5, 0) ends up
        // at (10, 5).
        places[i] = {parent.x * own.x.x + parent.y * own.x.y, parent.x * own.y.x + parent.y * own.y.y,
                     parent.Point(own.origin)};
    }
}

} // namespace engine
