#include "compiler/Files.h"
#include "compiler/MusicScore.h"
#include "compiler/Program.h"
#include "compiler/SoundVoice.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <iterator>
#include <map>
#include <set>
#include <sstream>
#include <stdexcept>
#include <unistd.h>

namespace content
{
namespace
{

// Tunes are kept between builds. Change this when the same score shall sound different.
constexpr std::string_view MusicEdition = "3 ";

// Music stays below everything that the player causes.
constexpr float MusicLoudness = -25, PeakLevel = -6;

// What rings past the end rings at the beginning: the loop has no seam.
Stereo Fold(const Stereo& sound, size_t length)
{
    Stereo loop;
    loop.Grow(length);
    for (size_t i = 0; i < sound.Length(); ++i) {
        loop.left[i % length] += sound.left[i];
        loop.right[i % length] += sound.right[i];
    }
    return loop;
}

Stereo Perform(const Voices& voices, const MusicScore& score, const std::string& name)
{
    const size_t length = Samples(score.seconds);
    Stereo all, toRoom;
    for (size_t p = 0; p < score.parts.size(); ++p) {
        const MusicScore::Part& part = score.parts[p];
        const Voice& voice = *voices.Find(part.play);
        Dice dice(name + part.name);
        Stereo played;
        // Two notes are never struck the same, but a third may sound like the first.
        std::map<std::array<long, 4>, Stereo> known;
        int turn = 0;
        for (const MusicScore::Note& note : score.notes) {
            if (note.part != p)
                continue;
            const float pitch = note.pitch > 0 ? note.pitch : voice.home;
            const long strength = std::lround(10 * (note.strength + dice.Either(0.06f)));
            Stereo& sound = known[{std::lround(pitch * 10), strength, std::lround(note.seconds * 50), turn++ % 2}];
            if (sound.Length() == 0)
                sound = voices.Play(voice, pitch, std::clamp(strength / 10.0f, 0.1f, 1.0f), note.seconds, dice);
            played.Add(sound, Samples(std::max(0.0f, note.start + dice.Either(0.006f))));
        }
        if (played.Length() == 0)
            continue;
        // Levels compare how loud the players are at their loudest, so that a score can be balanced on paper.
        const float gain = Gain(part.level - 20 - Loudness(played, 0.4f));
        for (size_t i = 0; i < played.Length(); ++i) {
            played.left[i] *= gain * std::min(1.0f, 1 - part.pan);
            played.right[i] *= gain * std::min(1.0f, 1 + part.pan);
        }
        all.Add(played, 0);
        toRoom.Add(played, 0, part.room);
    }
    all.Add(Room(toRoom, score.tail), 0, score.room);
    Filter(all, Pass::High, {{45}});

    Stereo tune = score.loops ? Fold(all, length) : std::move(all);
    tune.Scale(Gain(MusicLoudness - Loudness(tune)));
    if (const float peak = tune.Peak(); peak > Gain(PeakLevel))
        tune.Scale(Gain(PeakLevel) / peak);
    return tune;
}

// An encoder hears silence before and after what it gets, and blurs both ends a little. So it gets some of the loop's
// end before the beginning and the other way round, and the file's head tells players to leave that out.
std::string Encode(const Stereo& loop)
{
    constexpr size_t Before = 2304, After = 1152;
    Stereo wrapped;
    for (const auto& [from, to] : {std::pair(&loop.left, &wrapped.left), {&loop.right, &wrapped.right}}) {
        to->assign(from->end() - Before, from->end());
        to->insert(to->end(), from->begin(), from->end());
        to->insert(to->end(), from->begin(), from->begin() + After);
    }

    // Not through a pipe: the encoder goes back to write the head.
    const std::filesystem::path file = std::filesystem::temp_directory_path() /
                                       ("tune-" + std::to_string(getpid()) + "-" + std::to_string(size_t(&loop)));
    const std::filesystem::path wav = file.string() + ".wav", mp3 = file.string() + ".mp3";
    WriteFile(wav, Wav({wrapped}));
    RunProgram({"lame", "--quiet", "--noreplaygain", "-q", "5", "-b", "128", wav, mp3});
    std::string bytes = ReadFile(mp3);
    std::filesystem::remove(wav);
    std::filesystem::remove(mp3);

    // Two numbers of 12 bits: samples to skip at the start and at the end.
    const size_t head = bytes.find("LAME");
    if (head > 400)
        throw std::runtime_error("lame wrote a file without a head");
    uint8_t* const skip = reinterpret_cast<uint8_t*>(&bytes[head + 21]);
    const size_t start = (skip[0] << 4 | skip[1] >> 4) + Before, end = ((skip[1] & 15) << 8 | skip[2]) + After;
    skip[0] = start >> 4;
    skip[1] = (start & 15) << 4 | end >> 8;
    skip[2] = end & 255;
    return bytes;
}

// Every word of the sheets and films that name tunes.
std::set<std::string> Named(const Job& job)
{
    std::set<std::string> words;
    for (const std::string folder : {"tables", "films"}) {
        if (!std::filesystem::exists(job.Source(folder)))
            continue;
        for (const auto& entry : std::filesystem::directory_iterator(job.Source(folder))) {
            if (folder == "tables" && !entry.path().filename().string().starts_with("Music."))
                continue;
            std::string text = ReadFile(entry.path());
            std::ranges::replace_if(
                text, [](unsigned char letter) { return !std::isalnum(letter); }, ' ');
            std::istringstream stream(text);
            words.insert(std::istream_iterator<std::string>(stream), {});
        }
    }
    return words;
}

} // namespace

void CompileMusic(Job& job)
{
    const std::filesystem::path instruments = job.Source("sounds/instruments.yaml");
    Voices voices;
    voices.Read(job, instruments);
    if (!voices.Check(job))
        return;

    std::vector<std::filesystem::path> tunes;
    for (const std::filesystem::path& file : job.Sources())
        if (file.extension() == ".yaml" && file != instruments)
            tunes.push_back(file);
    const std::set<std::string> named = Named(job);
    job.Parallel(tunes.size(), [&](size_t i) {
        const std::filesystem::path& file = tunes[i];
        const std::string name = file.stem();
        const MusicScore score = MusicScore::Read(job, file);
        for (const MusicScore::Part& part : score.parts)
            if (!voices.Find(part.play))
                return job.Error(file, 0, "'" + part.name + "' plays '" + part.play + "', which is no instrument");
        if (score.notes.empty() || !named.contains(name)) // players need not wait for what no battle plays yet
            return;
        job.Write("Assets/GameMain/Music/" + name + ".mp3",
                  job.Cached(std::string(MusicEdition) + name + ReadFile(instruments) + ReadFile(file),
                             [&] { return Encode(Perform(voices, score, name)); }));
    });
}

} // namespace content
