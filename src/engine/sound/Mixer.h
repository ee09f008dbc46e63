#pragma once

#include "engine/sound/SoundSource.h"

#include <memory>

namespace engine
{

// Adds up all voices for the sound device, on the device's own thread. Volumes glide, so that nothing clicks, and a
// crowd of sounds grows dense instead of harsh.
class Mixer
{
public:
    // False without a device, or with SDL's dummy one: then nothing need be decoded at all.
    static bool Open();
    static void Close();

    // Voices go by the numbers that the caller gives them.
    static void Play(int voice, std::unique_ptr<SoundSource> source, float volume);
    static void SetVolume(int voice, float volume);
    static void Stop(int voice); // within a hundredth of a second
    static void StopAll();

    // Only this voice is heard from now on, and whatever plays besides stands still where it is, until all may play again.
    static void PlayOnly(int voice);
    static void PlayAll();

    // While nobody sees the game, all of it stands still.
    static void SetSilent(bool isSilent);

    // Frees what has ended, and lets the device rest when nothing plays. Once a frame.
    static void Tidy();
};

} // namespace engine
