/*
 * Mixes all voices into one stereo stream in a callback on SDL's audio thread, while the other
 * methods only change what that callback reads. The list of voices is shared under the device's
 * lock, and two atomics carry the voice heard alone and the news that something ended. A voice is
 * never freed by the callback: Stop lets it glide to silence, Mix marks it as ended, and Tidy
 * removes it.
 */
#include "engine/sound/Mixer.h"

#include "engine/base/Log.h"
#include "engine/sound/SoundData.h"

#include <SDL.h>
#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <cstring>
#include <string_view>
#include <utility>
#include <vector>

namespace engine
{
namespace
{

constexpr int Block = 512;
// Going from 0 to 1 takes 8 milliseconds, going to 0.5 half of that.
constexpr float Glide = 1.0f / (0.008f * SoundData::SampleRate); // change of a volume in one sample

struct Voice
{
    int id;
    std::unique_ptr<SoundSource> source;
    float wanted;
    float volume;
    bool stopping = false, ended = false;
};

SDL_AudioDeviceID s_Device = 0;
bool s_Tried = false;
bool s_Resting = true, s_Silent = false; // the device sleeps for either reason
std::atomic<bool> s_AnyEnded = false;

// Takes -1 out of the numbers that a voice can use.
constexpr int Everybody = -1;
std::atomic<int> s_Heard = Everybody;

std::vector<Voice> s_Voices; // guarded by the device's lock

// Four decibels: sounds are mixed with room for a crowd, which a phone's small loudspeaker does not have.
constexpr float Boost = 1.585f;

// Loud sums bend instead of breaking.
float Soften(float sample)
{
    // Up to the knee nothing changes; above it the curve nears 1 without passing it. A sample of
    // 1.0 becomes 0.6 + 0.4 * tanh(1), about 0.905.
    constexpr float Knee = 0.6f, Rest = 1 - Knee;
    const float size = std::abs(sample);
    return size <= Knee ? sample : std::copysign(Knee + Rest * std::tanh((size - Knee) / Rest), sample);
}

bool IsHeld(const Voice& voice)
{
    // A stopping voice is exempt, or it would stand still instead of ending.
    return s_Heard != Everybody && voice.id != s_Heard && !voice.stopping;
}

void Mix(void*, Uint8* bytes, int size)
{
    float* const out = reinterpret_cast<float*>(bytes);
    // A frame is two floats: 8192 bytes are 1024 frames, or two blocks.
    const int frames = size / static_cast<int>(2 * sizeof(float));
    std::memset(bytes, 0, static_cast<size_t>(size));
    std::array<float, Block * 2> samples;
    for (Voice& voice : s_Voices)
        for (int start = 0; start < frames && !voice.ended; start += Block) {
            const int count = std::min(Block, frames - start);
            const bool isHeld = IsHeld(voice);
            if (isHeld && voice.volume == 0)
                break; // it goes on later from here
            // A held voice reads on while it glides down, then stands still through the break
            // above.
            const float wanted = isHeld ? 0 : voice.wanted;
            // Inaudible but still running: the source moves on without its samples being mixed, so
            // that it is at the right place when the volume returns.
            if (voice.volume == 0 && voice.wanted == 0) {
                voice.ended = voice.stopping || !voice.source->Skip(count);
                continue;
            }
            voice.ended = !voice.source->Read(samples.data(), count);
            for (int i = 0; i < count; ++i) {
                // Within one Glide of the target the clamp passes the exact difference, so the
                // volume truly reaches 0, which the tests above compare against.
                voice.volume += std::clamp(wanted - voice.volume, -Glide, Glide);
                out[(start + i) * 2] += samples[i * 2] * voice.volume;
                out[(start + i) * 2 + 1] += samples[i * 2 + 1] * voice.volume;
            }
        }
    if (std::ranges::any_of(s_Voices, &Voice::ended))
        s_AnyEnded = true;
    std::transform(out, out + frames * 2, out, [](float sample) { return Soften(sample * Boost); });
}

void WakeOrSleep()
{
    SDL_PauseAudioDevice(s_Device, s_Resting || s_Silent);
}

class Lock
{
public:
    // While this is held, SDL does not run the callback.
    Lock() { SDL_LockAudioDevice(s_Device); }
    ~Lock() { SDL_UnlockAudioDevice(s_Device); }
    Lock(const Lock&) = delete;
    Lock& operator=(const Lock&) = delete;
};

Voice* Find(int id)
{
    // Call it with the lock held, and drop the pointer before the list changes.
    const auto voice = std::ranges::find(s_Voices, id, &Voice::id);
    return voice == s_Voices.end() ? nullptr : &*voice;
}

} // namespace

bool Mixer::Open()
{
    // One attempt is made until Close; later calls repeat its result.
    if (s_Tried)
        return s_Device != 0;
    s_Tried = true;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) {
        Log::Info("There is no sound: {0}", SDL_GetError());
        return false;
    }
    if (std::string_view(SDL_GetCurrentAudioDriver()) != "dummy") {
        SDL_AudioSpec wanted{};
        wanted.freq = SoundData::SampleRate;
        wanted.format = AUDIO_F32SYS;
        wanted.channels = 2;
        wanted.samples = 1024;
        wanted.callback = Mix;
        // Allowing no changes makes SDL convert to the hardware's format, so Mix can count on
        // stereo floats. The device opens paused, which matches s_Resting.
        s_Device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
        if (!s_Device)
            Log::Info("There is no sound: {0}", SDL_GetError());
    }
    if (!s_Device)
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return s_Device != 0;
}

void Mixer::Close()
{
    if (s_Device) {
        // After this the callback no longer runs, so the voices can be cleared without the lock.
        SDL_CloseAudioDevice(s_Device);
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    s_Voices.clear();
    s_Device = 0;
    s_Tried = false;
    s_Resting = true;
}

void Mixer::Play(int voice, std::unique_ptr<SoundSource> source, float volume)
{
    {
        const Lock lock;
        // Begins at full volume without a glide, unless another voice is heard alone: then it
        // begins at 0 and waits at its first sample.
        s_Voices.push_back({voice, std::move(source), volume, s_Heard != Everybody && voice != s_Heard ? 0 : volume});
    }
    if (std::exchange(s_Resting, false))
        WakeOrSleep();
}

void Mixer::SetVolume(int voice, float volume)
{
    if (!s_Device)
        return;
    const Lock lock;
    // A stopping voice ignores new volumes, or it could be raised again on its way out.
    if (Voice* found = Find(voice); found && !found->stopping)
        found->wanted = volume;
}

void Mixer::Stop(int voice)
{
    if (!s_Device)
        return;
    const Lock lock;
    if (Voice* found = Find(voice)) {
        found->wanted = 0;
        found->stopping = true;
    }
}

void Mixer::StopAll()
{
    if (!s_Device)
        return;
    const Lock lock;
    for (Voice& voice : s_Voices) {
        voice.wanted = 0;
        voice.stopping = true;
    }
}

void Mixer::PlayOnly(int voice)
{
    s_Heard = voice;
}

void Mixer::PlayAll()
{
    s_Heard = Everybody;
}

void Mixer::Tidy()
{
    if (!s_AnyEnded.exchange(false))
        return;
    // Declared outside the locked block, so the sources are destroyed after the audio thread may
    // go on.
    std::vector<Voice> ended; // released without the lock
    {
        const Lock lock;
        const auto first = std::ranges::stable_partition(s_Voices, [](const Voice& voice) { return !voice.ended; });
        std::ranges::move(first, std::back_inserter(ended));
        s_Voices.erase(first.begin(), first.end());
        s_Resting = s_Voices.empty();
    }
    if (s_Resting)
        WakeOrSleep();
}

void Mixer::SetSilent(bool isSilent)
{
    // The flag is kept even without a device, and a later Play takes it into account.
    if (std::exchange(s_Silent, isSilent) != isSilent && s_Device)
        WakeOrSleep();
}

} // namespace engine
