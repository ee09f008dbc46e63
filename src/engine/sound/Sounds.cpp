/*
 * Keeps one list of requested and playing sounds and steers the mixer by it. Play enters the
 * request at once; if the data is in memory the sound starts directly, else one read serves all
 * requests that wait for the same asset. Start looks for a voice, sets the times and hands a
 * source to the mixer. Step then passes on changed volumes and removes what is over. An id that is
 * not in the list counts as finished, so stopping a sound that still waits only means erasing it.
 */
#include "engine/sound/Sounds.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/platform/Assets.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/SoundData.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>
#include <set>

namespace engine
{
namespace
{

// The same sound twice in one moment is only louder, and a battle would play it twenty times.
constexpr double Together = 0.04;
constexpr int SameAtOnce = 4;
constexpr int VoicesOfGroup = 16;

// Short sounds stay in memory for the next time, the longest unheard go first.
constexpr size_t KeptBytes = 8 << 20;

struct Group
{
    float volume = 1;
    // Kept apart from the volume, which is therefore unchanged when the group is heard again.
    bool muted = false;

    float Heard() const { return muted ? 0 : volume; }
};

// One request, from its call until its end. While `playing` is false it waits for its file, and
// `start`, `end` and `told` mean nothing yet.
struct Sound
{
    int id;
    Sounds::Request request;
    bool playing = false;
    double start = 0, end = 0; // by the unscaled clock
    float told = 0;            // the volume that the mixer knows

    // The fade moves from one level to the other.
    float from = 1, to = 1;
    double fadeStart = 0, fadeSeconds = 0;

    float Fade() const
    {
        const double passed = Clock::UnscaledTime() - fadeStart;
        // The first test also keeps a fade of zero seconds from dividing by zero. From 1 to 0 in 2
        // seconds, the level after half a second is 0.75.
        return passed >= fadeSeconds ? to : from + (to - from) * static_cast<float>(passed / fadeSeconds);
    }
    void FadeTo(float level, float seconds)
    {
        // Must come first, since Fade() reads the fields that are overwritten below. A fade in
        // that is stopped at 0.3 so falls from 0.3 and does not jump.
        from = Fade();
        to = level;
        fadeStart = Clock::UnscaledTime();
        fadeSeconds = seconds;
    }
};

struct Kept
{
    std::shared_ptr<SoundData> data;
    double lastPlayed;
};

std::map<std::string, Group, std::less<>> s_Groups;
std::vector<Sound> s_Sounds; // in the order of the requests
std::map<std::string, Kept> s_Kept;
std::set<std::string> s_Reading;
int s_LastId = 0;

// The group must exist. Play lets no request into the list without one, and groups go only in
// Close, together with the sounds.
float Level(const Sound& sound)
{
    return sound.request.volume * sound.Fade() * s_Groups.find(sound.request.group)->second.Heard();
}

// Erasing moves the later sounds, so iterators and references into the list are void afterwards.
void End(std::vector<Sound>::iterator sound)
{
    if (sound->playing)
        Mixer::Stop(sound->id);
    s_Sounds.erase(sound);
}

void FadeOut(Sound& sound, float seconds)
{
    sound.FadeTo(0, seconds);
    // Only brings the end forward: a sound with 0.2 seconds left does not live longer for a fade
    // of one second. A loop, whose end is infinite, gets a real end here.
    sound.end = std::min(sound.end, Clock::UnscaledTime() + seconds);
}

// Makes room among the voices of the group, and answers whether there is any.
bool FindVoice(const Sound& sound)
{
    const auto isRival = [&](const Sound& other) {
        return other.playing && other.request.group == sound.request.group;
    };
    const auto isSame = [&](const Sound& other) { return other.playing && other.request.asset == sound.request.asset; };
    const auto weaker = [](const Sound& a, const Sound& b) { return a.request.priority < b.request.priority; };

    // Loops are free from the limits on equal sounds, but not from the limit of the group.
    if (!sound.request.loop) {
        if (std::ranges::any_of(s_Sounds, [&](const Sound& other) {
                return isSame(other) && Clock::UnscaledTime() - other.start < Together;
            }))
            return false;
        // The list is in the order of requests, so the first match is the one that was asked for
        // earliest.
        if (std::ranges::count_if(s_Sounds, isSame) >= SameAtOnce)
            End(std::ranges::find_if(s_Sounds, isSame));
    }
    if (std::ranges::count_if(s_Sounds, isRival) < VoicesOfGroup)
        return true;
    auto weakest = s_Sounds.end();
    // A strict comparison keeps the earliest among equals. With 16 voices of priority 1, a
    // newcomer of priority 0 is refused and one of priority 1 replaces the earliest.
    for (auto other = s_Sounds.begin(); other != s_Sounds.end(); ++other)
        if (isRival(*other) && (weakest == s_Sounds.end() || weaker(*other, *weakest)))
            weakest = other;
    if (weaker(sound, *weakest))
        return false;
    End(weakest);
    return true;
}

void Start(int id, SoundData& data)
{
    auto sound = std::ranges::find(s_Sounds, id, &Sound::id);
    // A copy, because FindVoice may erase from the list and a reference into it would then point
    // to another sound.
    const Sound copy = *sound;
    const bool heard = FindVoice(copy);
    sound = std::ranges::find(s_Sounds, id, &Sound::id); // others may have gone
    if (!heard) {
        s_Sounds.erase(sound);
        return;
    }
    sound->playing = true;
    sound->start = Clock::UnscaledTime();
    // Seconds() speaks of the take that plays next, so it must be asked before data.Play below
    // moves on to another.
    sound->end = sound->request.loop ? HUGE_VAL : sound->start + data.Seconds();
    if (sound->request.fadeIn > 0) {
        // Makes Fade() answer 0, from which FadeTo then starts; otherwise the fade would begin at
        // the full level.
        sound->fadeSeconds = 0;
        sound->to = 0;
        sound->FadeTo(1, sound->request.fadeIn);
    }
    sound->told = Level(*sound);
    std::unique_ptr<SoundSource> source = data.Play(sound->request.loop, sound->request.from);
    // Without a device the sound stays in the list and its time runs on all the same.
    if (Mixer::Open())
        Mixer::Play(id, std::move(source), sound->told);
}

void Keep(const std::string& asset, const std::shared_ptr<SoundData>& data)
{
    s_Kept[asset] = {data, Clock::UnscaledTime()};
    size_t bytes = 0;
    for (const auto& [name, kept] : s_Kept)
        bytes += kept.data->Bytes();
    // A single sound may stay though it is larger than the limit. What is dropped here can still
    // be playing, as its source holds the data too.
    while (bytes > KeptBytes && s_Kept.size() > 1) {
        const auto oldest =
            std::ranges::min_element(s_Kept, {}, [](const auto& kept) { return kept.second.lastPlayed; });
        bytes -= oldest->second.data->Bytes();
        s_Kept.erase(oldest);
    }
}

void Read(const std::string& asset)
{
    // Somebody is reading it already, and that read will start this request as well.
    if (!s_Reading.insert(asset).second)
        return;
    const auto data = std::make_shared<std::shared_ptr<SoundData>>();
    // Collects ids and not pointers, because Start changes the list while they are being worked
    // through. Requests stopped in the meantime are no longer found.
    const auto waiting = [asset] {
        s_Reading.erase(asset);
        std::vector<int> ids;
        for (const Sound& sound : s_Sounds)
            if (!sound.playing && sound.request.asset == asset)
                ids.push_back(sound.id);
        return ids;
    };
    // The reading function touches only the asset's name and the shared box for the result; the
    // list and the tables are left to the two functions that follow it.
    Assets::Load([asset, data] { *data = SoundData::Read(asset); },
                 [asset, data, waiting] {
                     for (const int id : waiting())
                         Start(id, **data);
                     if (!(*data)->IsStream())
                         Keep(asset, *data);
                 },
                 [asset, waiting](const std::string& error) {
                     Log::Warning("Can not play sound '{0}': {1}", asset, error);
                     for (const int id : waiting())
                         std::erase_if(s_Sounds, [id](const Sound& sound) { return sound.id == id; });
                 });
}

} // namespace

int Sounds::Play(Request request)
{
    const int id = ++s_LastId;
    if (!HasGroup(request.group)) {
        Log::Warning("Sound group '{0}' is invalid.", request.group);
        return id;
    }
    // A loop is let in even when silent, so that it can be heard once the group's volume comes
    // back.
    if (!request.loop && s_Groups.find(request.group)->second.Heard() == 0)
        return id; // it would be over before anybody could hear it
    // Copied before the request is moved away in the next line.
    const std::string asset = request.asset;
    s_Sounds.push_back({id, std::move(request)});
    if (const auto kept = s_Kept.find(asset); kept != s_Kept.end()) {
        kept->second.lastPlayed = Clock::UnscaledTime();
        Start(id, *kept->second.data);
    } else
        Read(asset);
    return id;
}

void Sounds::Stop(int id, float fadeOut)
{
    const auto sound = std::ranges::find(s_Sounds, id, &Sound::id);
    if (sound == s_Sounds.end())
        return;
    if (!sound->playing || fadeOut <= 0)
        return End(sound);
    FadeOut(*sound, fadeOut);
}

// A read under way is not broken off. It finds nobody waiting, and a short sound is still kept for
// later.
void Sounds::StopLoading()
{
    std::erase_if(s_Sounds, [](const Sound& sound) { return !sound.playing; });
}

void Sounds::StopPlaying()
{
    std::erase_if(s_Sounds, [](const Sound& sound) { return sound.playing; });
    Mixer::StopAll();
}

void Sounds::StopPlaying(std::string_view group, float fadeOut)
{
    for (Sound& sound : s_Sounds)
        if (sound.playing && sound.request.group == group)
            FadeOut(sound, fadeOut);
}

void Sounds::AddGroup(const std::string& name)
{
    s_Groups.try_emplace(name);
}

bool Sounds::HasGroup(std::string_view name)
{
    return s_Groups.contains(name);
}

// The group must have been added: neither this function nor the three below test what `find`
// returns.
bool Sounds::IsMuted(std::string_view group)
{
    return s_Groups.find(group)->second.muted;
}

void Sounds::SetMuted(std::string_view group, bool muted)
{
    s_Groups.find(group)->second.muted = muted;
}

float Sounds::Volume(std::string_view group)
{
    return s_Groups.find(group)->second.volume;
}

void Sounds::SetVolume(std::string_view group, float volume)
{
    s_Groups.find(group)->second.volume = volume;
}

void Sounds::Step()
{
    const double now = Clock::UnscaledTime();
    // A waiting sound is compared with its own `told`, so it never reaches the mixer here.
    for (Sound& sound : s_Sounds)
        if (const float level = sound.playing ? Level(sound) : sound.told; level != sound.told) {
            Mixer::SetVolume(sound.id, level);
            sound.told = level;
        }
    std::erase_if(s_Sounds, [now](const Sound& sound) {
        const bool ended = sound.playing && now >= sound.end;
        if (ended && sound.to == 0) // a sound that ends by itself may still ring in the device for a moment
            Mixer::Stop(sound.id);
        return ended;
    });
    Mixer::Tidy();
}

void Sounds::Close()
{
    s_Sounds.clear();
    s_Reading.clear();
    s_Kept.clear();
    s_Groups.clear();
    Mixer::Close();
}

std::vector<Sounds::Playing> Sounds::NowPlaying()
{
    std::vector<Playing> playing;
    for (const Sound& sound : s_Sounds)
        if (sound.playing)
            playing.push_back({sound.id, sound.request.asset, sound.request.group, Level(sound)});
    return playing;
}

bool Sounds::IsLoading(int id)
{
    const auto sound = std::ranges::find(s_Sounds, id, &Sound::id);
    return sound != s_Sounds.end() && !sound->playing;
}

double Sounds::Place(int id)
{
    const auto sound = std::ranges::find(s_Sounds, id, &Sound::id);
    if (sound == s_Sounds.end())
        return 0;
    return sound->request.from + (sound->playing ? Clock::UnscaledTime() - sound->start : 0);
}

} // namespace engine
