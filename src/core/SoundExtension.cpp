/*
 * Starts and stops sounds by table id and passes mute and volume changes to the sound groups and
 * the settings. A request looks up its row, warns and returns nothing if there is none, and
 * otherwise hands the asset to the sound component. Music alone has state: the serial id of the
 * running tune, its table id, and the second at which each tune was last stopped.
 */
#include "core/SoundExtension.h"

#include "core/GameEntry.h"
#include "core/utils/AssetUtility.h"
#include "datatables/AssetTables.h"
#include "engine/base/Log.h"

using engine::Log;
using engine::Sounds;

namespace Corvane
{
namespace
{

constexpr int MusicPriority = 64;

// Warns about an unknown group and reports whether it exists; the callers decide what an unknown
// group means.
bool IsGroup(const std::string& name)
{
    if (name.empty())
        Log::Warning("Sound group is invalid.");
    else if (!Sounds::HasGroup(name))
        Log::Warning("Sound group '{0}' is invalid.", name);
    return Sounds::HasGroup(name);
}

} // namespace

std::optional<int> SoundExtension::PlayMusic(int musicId, double from)
{
    // This must come before s_MusicId changes, because the position of the old tune is filed under
    // that id. It also comes before the lookup, so an unknown id leaves silence.
    StopMusic();
    const DRMusic* row = GameEntry::DataTable->GetDataRow<DRMusic>(musicId);
    if (!row) {
        Log::Warning("Can not load music '{0}' from data table.", musicId);
        return {};
    }
    s_MusicSerialId = GameEntry::Sound->PlaySound({.asset = AssetUtility::GetMusicAsset(row->AssetName),
                                                   .group = "Music",
                                                   .priority = MusicPriority,
                                                   .loop = true,
                                                   .fadeIn = FadeVolumeDuration,
                                                   .from = from});
    s_MusicId = musicId;
    return s_MusicSerialId;
}

std::optional<int> SoundExtension::Music()
{
    // s_MusicId keeps the last tune even after a stop, so the serial id decides whether anything
    // plays.
    return s_MusicSerialId ? std::optional(s_MusicId) : std::nullopt;
}

std::optional<int> SoundExtension::ContinueMusic(int musicId)
{
    // Stopping first stores the current position, so asking for the running tune resumes it where
    // it was. A tune not heard before gets 0 from the map and starts at its beginning.
    StopMusic();
    return PlayMusic(musicId, s_Heard[musicId]);
}

void SoundExtension::StopMusic(float fadeSeconds)
{
    // Emptying the serial id makes a second stop do nothing, as when ContinueMusic and then
    // PlayMusic both call this.
    if (const std::optional<int> music = std::exchange(s_MusicSerialId, {})) {
        s_Heard[s_MusicId] = Sounds::Place(*music);
        GameEntry::Sound->StopSound(*music, fadeSeconds);
    }
}

std::optional<int> SoundExtension::PlaySound(int soundId)
{
    const DRSound* row = GameEntry::DataTable->GetDataRow<DRSound>(soundId);
    if (!row) {
        Log::Warning("Can not load sound '{0}' from data table.", soundId);
        return {};
    }
    return GameEntry::Sound->PlaySound({.asset = AssetUtility::GetSoundAsset(row->AssetName),
                                        .group = "Sound",
                                        .priority = row->Priority,
                                        .loop = row->Loop,
                                        .volume = row->Volume});
}

std::optional<int> SoundExtension::PlayUISound(int uiSoundId)
{
    const DRUISound* row = GameEntry::DataTable->GetDataRow<DRUISound>(uiSoundId);
    if (!row) {
        Log::Warning("Can not load UI sound '{0}' from data table.", uiSoundId);
        return {};
    }
    return GameEntry::Sound->PlaySound({.asset = AssetUtility::GetUISoundAsset(row->AssetName),
                                        .group = "UISound",
                                        .priority = row->Priority,
                                        .volume = row->Volume});
}

bool SoundExtension::IsMuted(const std::string& group)
{
    // An unknown group counts as muted, just as GetVolume gives 0 for it.
    return !IsGroup(group) || Sounds::IsMuted(group);
}

void SoundExtension::Mute(const std::string& group, bool mute)
{
    if (!IsGroup(group))
        return;
    Sounds::SetMuted(group, mute);
    // For the group "Music" the key is "Setting.MusicMuted".
    GameEntry::Setting->SetBool("Setting." + group + "Muted", mute);
    GameEntry::Setting->Save();
}

float SoundExtension::GetVolume(const std::string& group)
{
    return IsGroup(group) ? Sounds::Volume(group) : 0;
}

void SoundExtension::SetVolume(const std::string& group, float volume)
{
    if (!IsGroup(group))
        return;
    Sounds::SetVolume(group, volume);
    GameEntry::Setting->SetFloat("Setting." + group + "Volume", volume);
    GameEntry::Setting->Save();
}

} // namespace Corvane
