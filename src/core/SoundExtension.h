#pragma once

#include <map>
#include <optional>
#include <string>

namespace Corvane
{

enum class UISoundId : int;

// Plays what the tables Music, Sound and UISound name, and keeps the player's volumes. The groups are "Music", "Sound"
// and "UISound".
class SoundExtension
{
public:
    // One tune at a time: the old one fades out while the new one fades in.
    static std::optional<int> PlayMusic(int musicId) { return PlayMusic(musicId, 0); }
    static std::optional<int> ContinueMusic(int musicId); // from where it last gave way to another one
    static void StopMusic() { StopMusic(FadeVolumeDuration); }
    static void HushMusic() { StopMusic(FadeVolumeDuration / 2); } // something is decided
    static std::optional<int> Music(); // what plays

    static std::optional<int> PlaySound(int soundId);
    static std::optional<int> PlayUISound(int uiSoundId);
    static std::optional<int> PlayUISound(UISoundId id) { return PlayUISound(static_cast<int>(id)); }

    static bool IsMuted(const std::string& group);
    static void Mute(const std::string& group, bool mute);
    static float GetVolume(const std::string& group);
    static void SetVolume(const std::string& group, float volume);

private:
    static constexpr float FadeVolumeDuration = 1;

    static std::optional<int> PlayMusic(int musicId, double from);
    static void StopMusic(float fadeSeconds);

    static inline std::optional<int> s_MusicSerialId;
    static inline int s_MusicId = 0;
    static inline std::map<int, double> s_Heard; // seconds of each tune
};

} // namespace Corvane
