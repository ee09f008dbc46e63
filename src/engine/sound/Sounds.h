#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine
{

// Plays sounds and tunes by asset, in named groups with a volume each. A sound has its id at once and is heard as soon
// as its file is read, beside the game. Lengths and fades follow the unscaled frame clock, with and without a device.
class Sounds
{
public:
    struct Request
    {
        std::string asset;
        std::string group;
        int priority = 0; // when its group is full the lowest gives way
        bool loop = false;
        float volume = 1;
        float fadeIn = 0; // seconds
        double from = 0;  // where a tune begins, in seconds
    };
    static int Play(Request request);

    // Also ends a sound that is still being read. An id that no longer plays is left in peace.
    static void Stop(int id, float fadeOut = 0);
    static void StopLoading();
    static void StopPlaying();
    static void StopPlaying(std::string_view group, float fadeOut);

    static void AddGroup(const std::string& name);
    static bool HasGroup(std::string_view name);
    static bool IsMuted(std::string_view group);
    static void SetMuted(std::string_view group, bool muted);
    static float Volume(std::string_view group);
    static void SetVolume(std::string_view group, float volume);

    // Once a frame.
    static void Step();

    // Silence, and the device is given back. The groups go too.
    static void Close();

    struct Playing
    {
        int id;
        std::string asset;
        std::string group;
        float volume; // with fade and group
    };
    static std::vector<Playing> NowPlaying();
    static bool IsLoading(int id);
    static double Place(int id); // how far it has come, in seconds; a tune that loops counts on
};

} // namespace engine
