#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>
#include <vector>

namespace engine
{

struct SkeletonBone;
struct SkeletonSlot;

// The places of all bones relative to their parents: one row of numbers a channel, so that mixing two poses is one loop
// over all of them.
class SkeletonPose
{
public:
    enum Channel
    {
        X,
        Y,
        Turn, // radians, counter-clockwise
        Wide,
        Tall,
        Channels,
    };
    static constexpr const char* Names[] = {"x", "y", "turn", "wide", "tall"}; // in figures and rigs

    SkeletonPose() = default;
    explicit SkeletonPose(size_t bones) : m_Bones(bones), m_Values(bones * Channels) {}

    float* Row(Channel channel) { return m_Values.data() + channel * m_Bones; }
    const float* Row(Channel channel) const { return m_Values.data() + channel * m_Bones; }
    float* Values() { return m_Values.data(); }
    const float* Values() const { return m_Values.data(); }
    size_t Size() const { return m_Values.size(); }

private:
    size_t m_Bones = 0;
    std::vector<float> m_Values;
};

// A movement of all bones, as differences to the pose in which a figure stands. It is worked out frame by frame when it
// is read: hair and capes follow through, and playing it costs no curves.
class SkeletonClip
{
public:
    SkeletonClip(std::string name, const nlohmann::ordered_json& source, const std::vector<SkeletonBone>& bones,
                 const std::vector<SkeletonSlot>& slots);

    const std::string& Name() const { return m_Name; }
    float Length() const { return m_Length; }
    bool Loops() const { return m_Loops; }
    float Hit() const { return m_Hit; }       // the moment of contact or release
    float Strike() const { return m_Strike; } // the moment in which aiming turns into the blow
    float Stride() const { return m_Stride; } // the distance that one round of steps covers

    // Adds a share of the movement to a pose. Past its end a movement starts again or holds its last moment.
    void AddTo(SkeletonPose& pose, float time, float share) const;

    // How visible a slot is, 0 to 1.
    float Alpha(size_t slot, float time) const;

private:
    struct Moment
    {
        size_t from, to;
        float share;
    };
    Moment At(float time) const;
    void Sway(const std::vector<SkeletonBone>& bones);

    std::string m_Name;
    float m_Length, m_Hit, m_Strike, m_Stride;
    bool m_Loops;
    size_t m_Frames, m_Bones, m_Slots;
    std::vector<float> m_Values; // a pose a frame
    std::vector<float> m_Alphas; // a row of slots a frame
};

} // namespace engine
