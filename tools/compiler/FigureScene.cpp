/*
 * Merges an actor's rig into a larger scene and turns his row of acts into keys of one scene clip.
 * Bones and slots are appended with shifted indices and prefixed names, and the keys are filed
 * under the same prefixed names, so both halves must form them alike. For each channel one Track
 * runs through the acts in order, which therefore have to be sorted by their start.
 */
#include "compiler/FigureScene.h"

#include "engine/anim/SkeletonClip.h"

namespace content
{
namespace
{

using Json = nlohmann::ordered_json;

constexpr double Ground = -1.2;     // where feet stand, below the middle of whoever walks
constexpr double Transition = 0.15; // seconds in which a bone finds back to its rest
constexpr double Closest = 0.02;    // between two keys

// The keys of one channel over several acts: [time, value, ease, …]
class Track
{
public:
    Track(double rest, bool jumps) : m_Rest(rest), m_Jumps(jumps) {}

    void Add(double time, double value, int ease)
    {
        // A channel that starts late stays at rest until shortly before. A first key at 1.0 gives
        // keys at 0, 0.85 and 1.0; one at 0.2 gives just 0 and 0.2.
        if (m_Keys.empty() && time > Closest) {
            Push(0, m_Rest, 0);
            if (time > 2 * Transition)
                Push(time - Transition, m_Rest, 0);
        }
        // Where two acts or two rounds of a loop meet, the key already there wins, and one that
        // follows within 0.02 seconds is dropped.
        if (m_Keys.empty() || time >= m_Last + Closest)
            Push(time, value, ease);
    }

    // Back to rest from here on.
    void Rest(double time)
    {
        // Keys lie flat in threes, so the last value is the second entry from the end. An
        // untouched track, or one already at rest, gets no key.
        if (!m_Keys.empty() && m_Keys[m_Keys.size() - 2] != m_Rest)
            Add(m_Jumps ? time : time + Transition, m_Rest, 0);
    }

    const Json& Keys() const { return m_Keys; }

private:
    void Push(double time, double value, int ease)
    {
        m_Last = time;
        m_Keys.insert(m_Keys.end(), {time, value, m_Jumps ? Hold : ease});
    }

    double m_Rest, m_Last = 0;
    bool m_Jumps;
    Json m_Keys = Json::array();
};

// None when the movement leaves this channel alone.
const Json* FindKeys(const Json& movement, const std::string& kind, const std::string& name, const std::string& channel)
{
    const auto all = movement.find(kind);
    if (all == movement.end() || !all->contains(name))
        return nullptr;
    const Json& keys = (*all)[name];
    if (channel.empty())
        return &keys;
    return keys.contains(channel) ? &keys[channel] : nullptr;
}

void AddAct(Track& track, const Json& keys, const Act& act, double end, double length, bool loops)
{
    // With a length of 1, a speed of 2 and a start at 3, rounds begin at 3, 3.5 and 4, and a key
    // at 0.5 lands on 3.25. A looping movement needs a length above 0, or the round would not
    // advance.
    for (double round = act.from; round < end; round += length / act.speed) {
        for (size_t i = 0; i + 2 < keys.size(); i += 3) {
            const double time = round + keys[i].get<double>() / act.speed;
            if (time >= end)
                return;
            track.Add(time, keys[i + 1], keys[i + 2]);
        }
        if (!loops)
            return;
    }
}

} // namespace

void AddActor(Json& scene, const std::string& name, size_t place, const Json& rig, const Figure& actor)
{
    const size_t first = scene["bones"].size();
    for (Json bone : rig.at("bones")) {
        const std::string own = bone["name"];
        if (actor.bones.contains(own))
            bone.update(actor.bones[own]);
        // Has to run before the parent is set below, as a missing parent is what marks a root. The
        // place is where the feet are, so a root at ground height moves to 0.
        if (!bone.contains("parent") && bone.value("y", 0.0) == Ground)
            bone["y"] = 0;
        bone["parent"] = bone.contains("parent") ? bone["parent"].get<size_t>() + first : place;
        bone["name"] = name + "/" + own;
        scene["bones"].push_back(std::move(bone));
    }
    for (Json slot : rig.at("slots")) {
        slot["bone"] = slot["bone"].get<size_t>() + first;
        slot["name"] = name + "/" + slot["name"].get<std::string>();
        scene["slots"].push_back(std::move(slot));
    }
}

void AddActs(Json& clip, const std::string& name, const Json& rig, const std::vector<Act>& acts, double length)
{
    const auto add = [&](const std::string& kind, const std::string& own, const std::string& channel, double rest) {
        Track track(rest, kind == "slots");
        for (size_t i = 0; i < acts.size(); ++i) {
            const Json& movement = rig["clips"].at(acts[i].movement);
            const double end = i + 1 < acts.size() ? acts[i + 1].from : length;
            if (const Json* keys = FindKeys(movement, kind, own, channel))
                AddAct(track, *keys, acts[i], end, movement["length"], movement.value("loop", false));
            else
                track.Rest(acts[i].from);
        }
        // A channel that no act touches is left out of the clip altogether.
        if (track.Keys().empty())
            return;
        Json& target = clip[kind][name + "/" + own];
        (channel.empty() ? target : target[channel]) = track.Keys();
    };
    for (const Json& bone : rig["bones"])
        for (size_t channel = 0; channel < engine::SkeletonPose::Channels; ++channel)
            add("bones", bone["name"], engine::SkeletonPose::Names[channel],
                channel >= engine::SkeletonPose::Wide ? 1 : 0);
    for (const Json& slot : rig["slots"])
        add("slots", slot["name"], "", slot.value("hidden", false) ? 0 : 1);
}

} // namespace content
