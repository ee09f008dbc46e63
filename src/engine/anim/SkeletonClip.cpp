/*
 * Samples a clip from JSON into a table of evenly spaced frames and reads it back by time. The
 * constructor evaluates a KeyCurve for each moved channel and stores the difference from the
 * neutral value; Sway then adds the swinging of loose bones, for which those channels must be
 * complete. AddTo and Alpha look a time up through At and only read. The values lie by frame, then
 * channel, then bone, so one frame is a single run that AddTo can add to a pose in one loop.
 */
#include "engine/anim/SkeletonClip.h"

#include "engine/anim/SkeletonRig.h"
#include "engine/base/Math.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

namespace engine
{
namespace
{

using Json = nlohmann::ordered_json;

constexpr float FramesPerSecond = 60;

// The source gives the ease as a number that is converted straight to this enum, so the order of
// the entries belongs to the data format.
enum class Ease
{
    Smooth, // runs through its keys in one soft curve and rests at the turning points
    Linear,
    In,  // gathers speed, for blows
    Out, // loses speed
    Hold,
};

// One number over time, from a flat list: time, value, ease, time, value, ease, …
class KeyCurve
{
public:
    KeyCurve(const Json& source, float length, bool loops) : m_Loops(loops)
    {
        // Needs at least one full triple, with rising times; an incomplete one at the end is
        // ignored.
        for (size_t i = 0; i + 2 < source.size(); i += 3)
            m_Keys.push_back({source[i], source[i + 1], source[i + 2]});
        // With length 1 and keys at 0.2 and 0.8, a copy of the last goes to -0.2 and one of the
        // first to 1.2, so that every time in the round lies between two keys. The search below
        // skips the copy before 0.
        if (loops && m_Keys.front().time > 0) // the round begins in the middle of a stretch
            m_Keys.insert(m_Keys.begin(), {m_Keys.back().time - length, m_Keys.back().value, m_Keys.back().ease});
        if (loops && m_Keys.back().time < length) {
            const Key& first = *std::ranges::find_if(m_Keys, [](const Key& key) { return key.time >= 0; });
            m_Keys.push_back({first.time + length, first.value, first.ease});
        }
        // Slopes look at neighbouring keys, so they wait until the copies are in place.
        for (size_t i = 0; i < m_Keys.size(); ++i)
            m_Keys[i].slope = Slope(i);
    }

    float At(float time) const
    {
        // The first key later than the time. The one before it is not later, so the span between
        // them cannot be 0.
        const auto next = std::ranges::upper_bound(m_Keys, time, {}, &Key::time);
        if (next == m_Keys.begin())
            return next->value;
        const Key& a = *std::prev(next);
        if (next == m_Keys.end())
            return a.value;
        const Key& b = *next;
        const float span = b.time - a.time, t = (time - a.time) / span;
        switch (a.ease) {
        case Ease::Linear:
            return Lerp(a.value, b.value, t);
        case Ease::In:
            return Lerp(a.value, b.value, t * t);
        case Ease::Out:
            return Lerp(a.value, b.value, t * (2 - t));
        case Ease::Hold:
            return a.value;
        case Ease::Smooth:
            break;
        }
        // A cubic Hermite curve through both keys. The slopes are per second and are multiplied by
        // the span because t runs from 0 to 1.
        const float t2 = t * t, t3 = t2 * t;
        return a.value * (2 * t3 - 3 * t2 + 1) + b.value * (3 * t2 - 2 * t3) +
               span * (a.slope * (t3 - 2 * t2 + t) + b.slope * (t3 - t2));
    }

private:
    struct Key
    {
        float time, value;
        Ease ease;
        float slope = 0;
    };

    float Rise(size_t from) const
    {
        return (m_Keys[from + 1].value - m_Keys[from].value) / (m_Keys[from + 1].time - m_Keys[from].time);
    }

    // Flat at turning points, so that no curve runs past its keys; in between the harmonic mean of both sides.
    float Slope(size_t key) const
    {
        const bool first = key == 0, last = key + 1 == m_Keys.size();
        if ((first || last) && (!m_Loops || m_Keys.size() < 3))
            return 0;
        // In a round with keys at 0 and at its end, both are the same moment: the last stretch
        // comes before the first key, and the first stretch after the last.
        const float before = Rise(first ? m_Keys.size() - 2 : key - 1), after = Rise(last ? 0 : key);
        // Rises of 1 and 3 give 1.5, nearer to the flatter side. A change of sign or a flat side
        // gives 0, which also keeps the sum from being 0 in the division.
        return before * after <= 0 ? 0 : 2 * before * after / (before + after);
    }

    std::vector<Key> m_Keys;
    bool m_Loops;
};

} // namespace

// Members are initialised in the order of their declaration, and m_Hit, m_Frames and m_Values read
// others, so m_Length and the counts must be declared before them. The length must be above 0:
// that makes at least two frames, which At relies on.
SkeletonClip::SkeletonClip(std::string name, const Json& source, const std::vector<SkeletonBone>& bones,
                           const std::vector<SkeletonSlot>& slots)
    : m_Name(std::move(name)), m_Length(source.at("length")), m_Hit(source.value("hit", m_Length)),
      m_Strike(source.value("strike", 0.0f)), m_Stride(source.value("stride", 0.0f)),
      m_Loops(source.value("loop", false)), m_Frames(static_cast<size_t>(std::ceil(m_Length * FramesPerSecond)) + 1),
      m_Bones(bones.size()), m_Slots(slots.size()), m_Values(m_Frames * m_Bones * SkeletonPose::Channels)
{
    // The frames are spread so that the last one lies exactly on the end: 0.51 seconds give 32
    // frames, about 0.01645 apart.
    const auto frameTime = [&](size_t frame) {
        return m_Length * static_cast<float>(frame) / static_cast<float>(m_Frames - 1);
    };

    const Json moved = source.value("bones", Json::object()), faded = source.value("slots", Json::object());
    for (const auto& [bone, channels] : moved.items()) {
        const size_t index = FindNamed(bones, bone);
        for (size_t channel = 0; channel < SkeletonPose::Channels; ++channel) {
            const auto keys = channels.find(SkeletonPose::Names[channel]);
            if (keys == channels.end())
                continue;
            const KeyCurve curve(*keys, m_Length, m_Loops);
            // Scales are neutral at 1 and the other channels at 0, so a scale of 1.2 is stored as
            // 0.2. Turns come in degrees and are kept in radians.
            const float still = channel >= SkeletonPose::Wide ? 1 : 0,
                        unit = channel == SkeletonPose::Turn ? Pi / 180 : 1;
            for (size_t frame = 0; frame < m_Frames; ++frame)
                m_Values[(frame * SkeletonPose::Channels + channel) * m_Bones + index] =
                    (curve.At(frameTime(frame)) - still) * unit;
        }
    }
    Sway(bones);

    // Every slot starts with its own visibility, and the curves below overwrite the slots that
    // fade.
    for (size_t frame = 0; frame < m_Frames; ++frame)
        for (const SkeletonSlot& slot : slots)
            m_Alphas.push_back(slot.hidden ? 0.0f : 1.0f);
    for (const auto& [slot, keys] : faded.items()) {
        const KeyCurve curve(keys, m_Length, m_Loops);
        const size_t index = FindNamed(slots, slot);
        for (size_t frame = 0; frame < m_Frames; ++frame)
            m_Alphas[frame * m_Slots + index] = Clamp01(curve.At(frameTime(frame)));
    }
}

// Loose things are pendulums that everything above them drags along.
void SkeletonClip::Sway(const std::vector<SkeletonBone>& bones)
{
    constexpr float Stiffness = 260, Damping = 11, DragX = 5, DragY = 2.5f;
    const size_t last = m_Frames - 1;
    const size_t steps = m_Loops ? last * 4 : last; // a round needs a few repeats until its end fits its beginning
    const float seconds = m_Length / static_cast<float>(last);

    // The table is changed in place, so a bone feels the swinging of a parent only if the parent
    // has the lower index.
    for (size_t bone = 0; bone < m_Bones; ++bone) {
        if (bones[bone].sway == 0)
            continue;
        const auto pull = [&](size_t frame) {
            const float* pose = m_Values.data() + frame * m_Bones * SkeletonPose::Channels;
            float pull = 0;
            for (int above = bones[bone].parent; above >= 0; above = bones[above].parent)
                pull += pose[SkeletonPose::Turn * m_Bones + above] + DragX * pose[SkeletonPose::X * m_Bones + above] +
                        DragY * pose[SkeletonPose::Y * m_Bones + above];
            return pull;
        };
        float angle = 0, speed = 0, dragged = 0;
        std::vector<float> angles(m_Frames);
        for (size_t step = 0; step < steps; ++step) {
            const size_t frame = step % last;
            const float drag = (pull(frame + 1) - pull(frame)) / seconds;
            // Only a change of the drag pushes the pendulum; under steady movement the spring
            // brings it back to the middle. That change is already a speed and is not multiplied
            // by the time, unlike spring and damping.
            speed -= drag - dragged + (Stiffness * angle + Damping * speed) * seconds;
            dragged = drag;
            angle = std::clamp(angle + speed * seconds, -1.2f, 1.2f);
            angles[frame + 1] = angle;
            // The first and last frame of a round are the same moment and need the same angle, or
            // the loop would jump.
            if (frame + 1 == last && m_Loops)
                angles[0] = angle;
        }
        for (size_t frame = 0; frame < m_Frames; ++frame)
            m_Values[(frame * SkeletonPose::Channels + SkeletonPose::Turn) * m_Bones + bone] +=
                bones[bone].sway * angles[frame];
    }
}

SkeletonClip::Moment SkeletonClip::At(float time) const
{
    // Rounding down also brings negative times into the round: -0.25 of a 1 second clip becomes
    // 0.75. Other clips hold their first or last frame.
    if (m_Loops)
        time -= std::floor(time / m_Length) * m_Length;
    const float frame = std::clamp(time / m_Length, 0.0f, 1.0f) * static_cast<float>(m_Frames - 1);
    // At the very end of 31 frames this gives 29 and 30 with a share of 1, so the second index
    // stays inside the table.
    const size_t from = std::min(static_cast<size_t>(frame), m_Frames - 2);
    return {from, from + 1, frame - static_cast<float>(from)};
}

void SkeletonClip::AddTo(SkeletonPose& pose, float time, float share) const
{
    const Moment moment = At(time);
    const size_t size = m_Bones * SkeletonPose::Channels;
    const float* from = m_Values.data() + moment.from * size;
    const float* to = m_Values.data() + moment.to * size;
    // A share of 0.5, a quarter of the way between two frames, splits into 0.375 and 0.125.
    const float second = share * moment.share, first = share - second;
    float* values = pose.Values();
    for (size_t i = 0; i < size; ++i)
        values[i] += from[i] * first + to[i] * second;
}

float SkeletonClip::Alpha(size_t slot, float time) const
{
    return m_Alphas[At(time).from * m_Slots + slot]; // what leaves a hand is gone at once
}

} // namespace engine
