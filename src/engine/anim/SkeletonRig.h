#pragma once

#include "engine/anim/SkeletonClip.h"
#include "engine/base/Math.h"

#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>
#include <vector>

namespace engine
{

struct SkeletonBone
{
    std::string name;
    int parent = -1; // always an earlier bone
    float sway = 0;  // how much it lags behind its parent: 0 is stiff, 1 is loose
};

// A place for a picture on a bone.
struct SkeletonSlot
{
    std::string name;
    int bone = 0;
    bool hidden = false; // shown only by movements that say so
};

// Where a bone ended up: maps the points of its pictures into the skeleton's space.
struct BonePlace
{
    Vec2 x{1, 0}, y{0, 1}, origin;

    Vec2 Point(Vec2 p) const { return origin + x * p.x + y * p.y; }
};

// The place of a name in a list of bones or slots, or its end.
template <class T>
size_t FindNamed(const std::vector<T>& list, std::string_view name)
{
    size_t i = 0;
    while (i < list.size() && list[i].name != name)
        ++i;
    return i;
}

// Bones, drawing order and movements, shared by all figures that are built alike.
class SkeletonRig
{
public:
    explicit SkeletonRig(const nlohmann::ordered_json& source);

    const std::vector<SkeletonBone>& Bones() const { return m_Bones; }
    const std::vector<SkeletonSlot>& Slots() const { return m_Slots; } // from back to front
    const SkeletonClip* FindClip(std::string_view name) const; // none when it is missing

    const SkeletonPose& Rest() const { return m_Rest; }

    // Changes the bones that `source` names: {"head": {"y": 0.8}}.
    void Adjust(SkeletonPose& pose, const nlohmann::ordered_json& source) const;

    // Works out where the bones of a pose are; `places` has one for each of them.
    void Place(const SkeletonPose& pose, std::vector<BonePlace>& places) const;

private:
    std::vector<SkeletonBone> m_Bones;
    std::vector<SkeletonSlot> m_Slots;
    std::vector<SkeletonClip> m_Clips;
    SkeletonPose m_Rest;
};

} // namespace engine
