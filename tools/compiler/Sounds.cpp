#include "compiler/Files.h"
#include "compiler/SoundVoice.h"

#include <algorithm>

namespace content
{

namespace
{

// All sounds come out equally loud, as far as their peaks allow, so that the volumes in the tables can be compared.
constexpr float SoundPeak = -6, LoudnessOfAll = -16;

// Sounds are kept between builds. Change this when the same recipe shall sound different.
constexpr std::string_view SoundEdition = "2 ";

// A sound made from others stands in their room if it names none.
const Voice& RoomOf(const Voices& voices, const Voice& voice)
{
    if (voice.room == 0)
        for (const Layer& layer : voice.layers)
            if (!layer.use.empty() && RoomOf(voices, *voices.Find(layer.use)).room > 0)
                return RoomOf(voices, *voices.Find(layer.use));
    return voice;
}

// From the first sample to the last that anybody hears, without a click at either end.
void Trim(Stereo& sound)
{
    const float silence = sound.Peak() * Gain(-54);
    size_t end = sound.Length();
    while (end > 0 && std::abs(sound.left[end - 1]) < silence && std::abs(sound.right[end - 1]) < silence)
        --end;
    const size_t fade = std::min<size_t>(Samples(0.04f), end);
    for (Wave* side : {&sound.left, &sound.right}) {
        side->resize(end);
        for (size_t i = 0; i < fade; ++i)
            (*side)[end - 1 - i] *= float(i) / fade;
        for (size_t i = 0; i < std::min<size_t>(32, end); ++i)
            (*side)[i] *= i / 32.0f;
    }
}

std::string Render(const Voices& voices, const std::string& name)
{
    const Voice &voice = *voices.Find(name), &room = RoomOf(voices, voice);
    std::vector<Stereo> takes;
    float peak = 0, loudness = -60;
    for (int take = 0; take < voice.takes; ++take) {
        Dice dice(name + std::to_string(take));
        const float higher = voice.takes > 1 ? voice.vary * (2.0f * take / (voice.takes - 1) - 1) : 0;
        Stereo sound = voices.Play(voice, voice.home * std::pow(2.0f, higher / 12), 1, 0.3f, dice);
        if (room.room > 0)
            sound.Add(Room(sound, room.tail), 0, room.room);
        Filter(sound, Pass::High, {{35}});
        Trim(sound);
        peak = std::max(peak, sound.Peak());
        loudness = std::max(loudness, Loudness(sound, 0.2f));
        Stereo& whole = takes.emplace_back();
        whole.Add(sound, Samples(voice.pause));
    }
    for (Stereo& take : takes)
        take.Scale(std::min(Gain(SoundPeak) / std::max(peak, 1e-6f), Gain(LoudnessOfAll - loudness)));
    return Wav(takes);
}

} // namespace

void CompileSounds(Job& job)
{
    Voices voices;
    std::string recipes;
    std::vector<std::pair<std::string, std::string>> sounds; // name, folder of the assets

    for (const std::filesystem::path& file : job.Sources()) {
        if (file.extension() != ".yaml")
            continue;
        const std::string folder = file.parent_path().filename();
        for (const std::string& name : voices.Read(job, file))
            if (folder == "effects")
                sounds.emplace_back(name, "Assets/GameMain/Sounds/");
            else if (folder == "interface")
                sounds.emplace_back(name, "Assets/GameMain/UI/UISounds/");
        recipes += ReadFile(file);
    }
    if (!voices.Check(job))
        return;

    job.Parallel(sounds.size(), [&](size_t i) {
        const auto& [name, folder] = sounds[i];
        job.Write(folder + name + ".wav",
                  job.Cached(std::string(SoundEdition) + name + recipes, [&] { return Render(voices, name); }));
    });
}

} // namespace content
