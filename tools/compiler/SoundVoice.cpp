/*
 * Reads sound recipes from YAML and plays them. Read turns each entry into a Voice, a list of
 * layers with exactly one source each, and stores it by name. Check must pass before Play, which
 * follows the names in `use` without looking for missing ones or circles. Play places the hits of
 * each layer in time and pitch, PlayLayer makes one hit from its source, filters, shapes and pans
 * it, and a layer that uses another voice leads back into Play. One Dice runs through all of it,
 * so the order of its draws is part of how a recipe sounds.
 */
#include "compiler/SoundVoice.h"

#include "compiler/Yaml.h"

#include <algorithm>
#include <complex>
#include <functional>
#include <stdexcept>

namespace content
{

namespace
{

constexpr float MiddleC = 261.6256f;

// Turns a distance in semitones into a factor on the frequency: 12 gives 2, -12 gives 0.5.
float Semitones(float count)
{
    return std::pow(2.0f, count / 12);
}

// --- reading
// ----------------------------------------------------------------------------------------------------------

template <class T>
T As(const YAML::Node& node)
{
    // A failed conversion becomes a Mistake tied to this node, so that the error can point at the
    // value's own line.
    try {
        return node.as<T>();
    } catch (const YAML::Exception&) {
        throw Mistake(node, "can't read '" + YAML::Dump(node) + "'");
    }
}

// A list, or one value in place of a list of one.
template <class T>
std::vector<T> AsList(const YAML::Node& node)
{
    if (!node.IsSequence())
        return {As<T>(node)};
    std::vector<T> list;
    for (const YAML::Node& item : node)
        list.push_back(As<T>(item));
    return list;
}

// Gives the level of each harmonic, the fundamental first. A saw is 1, 1/2, 1/3 and so on; hollow
// leaves out the even ones: 1, 0, 1/3. An unknown name throws on the first turn of the loop.
std::vector<float> Harmonics(const YAML::Node& node)
{
    if (node.IsSequence())
        return AsList<float>(node);
    const auto name = As<std::string>(node);
    if (name == "sine")
        return {1};
    std::vector<float> levels;
    for (int n = 1; n <= 40; ++n) {
        if (name == "saw")
            levels.push_back(1.0f / n);
        else if (name == "hollow")
            levels.push_back(n % 2 ? 1.0f / n : 0);
        else
            throw Mistake(node, "tone is 'sine', 'saw', 'hollow' or a list of levels, not '" + name + "'");
    }
    return levels;
}

Layer ReadLayer(const YAML::Node& node)
{
    Layer layer;
    layer.line = Line(node);
    // These helpers each return a reader bound to a field of `layer` by reference, so the table
    // below must not outlive it. A key that is absent leaves its field at the default.
    const auto number = [](float& to) { return [&to](const YAML::Node& value) { to = As<float>(value); }; };
    // Counts below 1 are raised to 1, which keeps later loops and divisions by the number of
    // players sound.
    const auto count = [](int& to) { return [&to](const YAML::Node& value) { to = std::max(1, As<int>(value)); }; };
    const auto text = [](std::string& to) { return [&to](const YAML::Node& value) { to = As<std::string>(value); }; };
    const auto curve = [](Curve& to) { return [&to](const YAML::Node& value) { to.points = AsList<float>(value); }; };
    // The second value may be left out and then keeps its default.
    const auto pair = [](float& first, float& second) {
        return [&](const YAML::Node& value) {
            const auto list = AsList<float>(value);
            first = list[0];
            if (list.size() > 1)
                second = list[1];
        };
    };

    const std::map<std::string, std::function<void(const YAML::Node&)>> keys{
        {"struck",
         [&](const YAML::Node& value) {
             for (const YAML::Node& partial : value) {
                 const auto list = AsList<float>(partial);
                 if (list.size() != 3)
                     throw Mistake(partial, "a struck thing rings in [ratio, level, seconds]");
                 layer.struck.push_back({list[0], list[1], list[2]});
             }
         }},
        {"plucked", number(layer.plucked)},
        {"tone", [&](const YAML::Node& value) { layer.tone = Harmonics(value); }},
        {"noise", text(layer.noise)},
        {"use", text(layer.use)},
        {"note", [&](const YAML::Node& value) { layer.note = AsList<std::string>(value); }},
        {"at", number(layer.at)},
        {"times", count(layer.times)},
        {"over", number(layer.over)},
        {"slowing", number(layer.slowing)},
        {"loose", number(layer.loose)},
        {"spread", number(layer.spread)},
        {"fade", number(layer.fade)},
        {"attack", number(layer.attack)},
        {"lasts", number(layer.lasts)},
        {"fall", number(layer.fall)},
        {"release", number(layer.release)},
        {"level", curve(layer.level)},
        {"bend", curve(layer.bend)},
        {"drop", pair(layer.dropBy, layer.dropIn)},
        {"vibrato", pair(layer.vibratoRate, layer.vibratoDepth)},
        {"players", count(layer.players)},
        {"hard", number(layer.hard)},
        {"position", number(layer.position)},
        {"breath", number(layer.breath)},
        {"drive", number(layer.drive)},
        {"below", curve(layer.below)},
        {"above", curve(layer.above)},
        {"around", curve(layer.around)},
        {"sharp", number(layer.sharp)},
        {"pan", number(layer.pan)},
        {"wide", number(layer.wide)},
    };
    for (const auto& entry : node) {
        const auto name = entry.first.as<std::string>();
        const auto key = keys.find(name);
        if (key == keys.end())
            throw Mistake(entry.first, "a layer has no '" + name + "'");
        key->second(entry.second);
    }

    // Adds up truths as 0 or 1. A `plucked` of 0 counts as no source at all.
    const int sources =
        !layer.struck.empty() + (layer.plucked > 0) + !layer.tone.empty() + !layer.noise.empty() + !layer.use.empty();
    if (sources != 1)
        throw Mistake(node, "a layer needs one of struck, plucked, tone, noise, use");
    if (!layer.noise.empty() && layer.noise != "white" && layer.noise != "pink")
        throw Mistake(node, "noise is 'white' or 'pink', not '" + layer.noise + "'");
    // A note is a name such as A4, a signed distance in semitones such as +7, or a frequency above
    // zero. Play tells them apart in the same way.
    for (const std::string& note : layer.note)
        if (!NotePitch(note) && note[0] != '+' && note[0] != '-' && std::atof(note.c_str()) <= 0)
            throw Mistake(node, "'" + note + "' is no note");
    return layer;
}

// Takes a bare list of layers, or a map with the layers under `layers` and settings for the whole
// sound beside them.
Voice ReadVoice(const YAML::Node& node)
{
    Voice voice;
    // Stands when the recipe names no note of its own.
    voice.home = MiddleC;
    const YAML::Node layers = node.IsSequence() ? node : node["layers"];
    if (!layers || !layers.IsSequence())
        throw Mistake(node, "a sound is a list of layers");
    for (const YAML::Node& layer : layers)
        voice.layers.push_back(ReadLayer(layer));
    if (node.IsSequence())
        return voice;
    for (const auto& entry : node) {
        const auto key = entry.first.as<std::string>();
        if (key == "layers")
            continue;
        else if (key == "note")
            voice.home = NotePitch(As<std::string>(entry.second));
        else if (key == "pause")
            voice.pause = As<float>(entry.second);
        else if (key == "room")
            voice.room = As<float>(entry.second);
        else if (key == "tail")
            voice.tail = As<float>(entry.second);
        else if (key == "takes")
            voice.takes = std::clamp(As<int>(entry.second), 1, 8);
        else if (key == "vary")
            voice.vary = As<float>(entry.second);
        else
            throw Mistake(entry.first, "a sound has no '" + key + "'");
    }
    // NotePitch answers 0 for a name it can't read. The default is above zero, so a `note` key
    // surely exists when this throws.
    if (voice.home <= 0)
        throw Mistake(node["note"], "'" + node["note"].as<std::string>() + "' is no note");
    return voice;
}

// --- what moves a sound while it lasts
// --------------------------------------------------------------------------------

constexpr int Control = 32; // samples between two looks at slowly moving values

// Factor on the frequency at each control step.
std::vector<float> PitchMoves(const Layer& layer, int length)
{
    // Callers look up i / Control for each sample i below `length`, and the rounding down is
    // covered by the extra entries.
    std::vector<float> moves(length / Control + 2);
    for (size_t i = 0; i < moves.size(); ++i) {
        const float t = i * Control / SampleRate;
        // The drop starts `dropBy` semitones off and fades towards the true pitch; after `dropIn`
        // seconds 37 percent of it is left.
        float shift = layer.dropBy * std::exp(-t / layer.dropIn);
        if (layer.bend)
            shift += layer.bend.At(float(i) * Control / length);
        if (layer.vibratoDepth > 0) // players begin a note straight and let it sing later
            shift += layer.vibratoDepth * std::min(1.0f, t / 0.35f) * std::sin(TwoPi * layer.vibratoRate * t);
        moves[i] = Semitones(shift);
    }
    return moves;
}

// How loud a held sound is at each sample: a soft start, an even fall to a thousandth, a release after its length.
Wave Envelope(const Layer& layer, int length, int total)
{
    // At least one sample, as the attack is divided by below, and no longer than the held part.
    const int attack = std::clamp(Samples(layer.attack), 1, std::max(1, length));
    // The factor for one sample. A fall of 0.5 seconds gives 0.001 to the power of 1/22050, about
    // 0.99969. Without a fall the level stays at 1.
    const float fall = layer.fall > 0 ? std::pow(0.001f, 1 / (layer.fall * SampleRate)) : 1;
    Wave envelope(total);
    float level = 1;
    for (int i = 0; i < total; ++i) {
        envelope[i] = level;
        // The fall waits for the attack to end, so a slow start still reaches full level.
        if (i < attack)
            envelope[i] *= 0.5f - 0.5f * std::cos(TwoPi / 2 * i / attack);
        else
            level *= fall;
        // The release comes on top of the fall and runs as a square from 1 towards 0 over the
        // samples after `length`.
        if (i >= length) {
            const float gone = float(i - length) / (total - length);
            envelope[i] *= (1 - gone) * (1 - gone);
        }
    }
    return envelope;
}

// --- sources
// ----------------------------------------------------------------------------------------------------------

// Bars, skins, tines, stones: each partial rings and dies by itself. A soft mallet touches longer and wakes fewer.
Wave Strike(const Layer& layer, float pitch, float ownPitch, float strength)
{
    // Seconds the mallet touches: 4 milliseconds at hardness 0, 0.16 at 1. A stronger blow counts
    // as a harder one.
    const float contact = 0.004f * std::pow(0.04f, std::clamp(layer.hard * (0.6f + 0.5f * strength), 0.0f, 1.0f));
    // How much of a partial the blow wakes. It is near 1 while the contact is short beside the
    // partial's period and sinks as the frequency climbs.
    const auto woken = [contact](float frequency) {
        const float reach = frequency * contact * 1.6f;
        return std::pow(1 + reach * reach, -0.75f);
    };
    // Small things fall silent sooner.
    const float ringing = std::pow(ownPitch / pitch, 0.6f);
    float longest = 0;
    for (const Layer::Partial& partial : layer.struck)
        longest = std::max(longest, partial.seconds * ringing);

    // Ends with the longest partial, already scaled for pitch, but after 6 seconds at most.
    const int length = Samples(std::min(longest, 6.0f));
    const std::vector<float> moves = PitchMoves(layer, length);
    Wave wave(length);
    for (const Layer::Partial& partial : layer.struck) {
        const float frequency = pitch * partial.ratio;
        // Partials this near half the sample rate are left out, since a bend upwards could fold
        // them back as false tones.
        if (frequency > SampleRate * 0.4f)
            continue;
        // Measured against the blow's effect at the base pitch, so a partial of ratio 1 keeps its
        // written level however soft the mallet.
        const float level = partial.level * woken(frequency) / woken(pitch);
        const float fall = std::pow(0.001f, 1 / (partial.seconds * ringing * SampleRate));
        // A number turning in the complex plane: its imaginary part is the sine, starting from 0.
        // Each multiplication by `step` turns it on and shrinks it, which saves a sine per sample
        // and lets the pitch move without a jump.
        std::complex<float> turn(level, 0), step;
        // A partial shorter than the longest goes on for a fifth beyond its time, to about 0.00025
        // of its level, so its end isn't heard.
        const int end = std::min(length, Samples(partial.seconds * ringing * 1.2f));
        for (int i = 0; i < end; ++i) {
            if (i % Control == 0)
                step = std::polar(fall, TwoPi * frequency * moves[i / Control] / SampleRate);
            wave[i] += turn.imag();
            turn *= step;
        }
    }
    // The rise lasts half the contact, 88 samples for the softest mallet, but at least 8, as the
    // hardest would have only 4 and could click.
    const int rise = std::max(8, Samples(contact / 2));
    for (int i = 0; i < std::min(rise, length); ++i)
        wave[i] *= 0.5f - 0.5f * std::cos(TwoPi / 2 * i / rise);
    return wave;
}

// A string: what it was bent to runs up and down its length, and loses its highs first.
Wave Pluck(const Layer& layer, float pitch, float strength, Dice& dice)
{
    // The loop below must take exactly one period to go round, 100 samples at 441 Hz, or the
    // string is out of tune.
    const float period = SampleRate / pitch, turn = TwoPi / period;
    const float hard = std::clamp(layer.hard * (0.7f + 0.4f * strength), 0.0f, 1.0f);

    // The loop's filter lets a tone at 3000 Hz die in `dull` seconds and the string's own in `plucked`.
    const float seconds = layer.plucked * std::pow(MiddleC / pitch, 0.4f);
    // The highs are judged at 3000 Hz, or at twice the string's own pitch when that is higher, so
    // that they stay above the fundamental.
    const float dull = 0.06f + 0.5f * hard * hard, high = std::max(TwoPi * 3000 / SampleRate, 2 * turn);
    // What is left of the fundamental after one trip. There are `pitch` trips a second, so
    // `seconds` of them leave a thousandth.
    const float keep = std::pow(10.0f, -3 / (pitch * seconds));
    // How much more the highs lose per trip than the fundamental. It stays under 1, because `lost`
    // would otherwise be 0 and is divided by.
    const float share = std::min(0.9999f, std::pow(10.0f, -3 / (pitch * dull)) / keep);
    const float lost = 1 - share * share, middle = 1 - share * share * std::cos(high);
    // The one-pole filter whose gain at `high` equals `share`: the smaller root of a quadratic
    // equation, the one below 1 that keeps the filter stable.
    const float a = (middle - std::sqrt(std::max(0.0f, middle * middle - lost * lost))) / lost;
    const float own = (1 - a) / std::sqrt(1 + a * a - 2 * a * std::cos(turn));
    // Makes up for what the filter takes at the string's own pitch. It must not pass 1, since the
    // filter lets the lowest frequencies through whole and they would grow with each trip.
    const float gain = std::min(keep / own, 1.0f);
    // The filter holds the fundamental back by this many samples, which the string must then be
    // shorter.
    const float filterDelay = std::atan2(a * std::sin(turn), 1 - a * std::cos(turn)) / turn;

    const float delay = period - filterDelay;
    // Leaves 0.2 to 1.2 samples to the all-pass. A delay of 100.5 gives 100 whole, a rest of 0.5
    // and a tune of 0.33; 100.1 gives 99, 1.1 and about -0.05.
    const int whole = std::max(2, static_cast<int>(delay - 0.2f));
    const float rest = delay - whole, tune = (1 - rest) / (1 + rest);

    Wave string(whole);
    // Fills one round of the string with its harmonics. The place of the pluck decides their
    // levels: at a position of 0.5 the even ones vanish, as the string has a node there. Harder
    // plucking leaves more of the high ones.
    for (int n = 1; n * pitch < SampleRate * 0.35f && n <= 60; ++n) {
        const float level = std::sin(TwoPi / 2 * n * layer.position) / std::pow(float(n), 2.2f - 1.3f * hard);
        // Shifts the upper harmonics by up to half a radian either way, so plucks differ while the
        // fundamental stays put.
        const float phase = n == 1 ? 0 : dice.Either(0.5f);
        for (int i = 0; i < whole; ++i)
            string[i] += level * std::sin(TwoPi * n * i / period + phase);
    }

    const int length = Samples(std::min(seconds, 5.0f));
    Wave wave(length);
    float smooth = 0, before = 0, after = 0;
    // Each value is heard, dulled, tuned and put back in its own place, to be heard again `whole`
    // samples later.
    for (int i = 0, place = 0; i < length; ++i, place = (place + 1) % whole) {
        wave[i] = string[place];
        smooth = (1 - a) * string[place] + a * smooth;
        const float in = smooth * gain;
        after = tune * in + before - tune * after; // an all-pass makes up for the part of a sample
        before = in;
        string[place] = after;
    }
    // The first sample of the string need not be 0, so 66 samples of rise take away the click.
    const int rise = Samples(0.0015f);
    for (int i = 0; i < std::min(rise, length); ++i)
        wave[i] *= 0.5f - 0.5f * std::cos(TwoPi / 2 * i / rise);
    return wave;
}

// Flutes, horns, bowed strings, whistles and thuds: a held tone. It grows brighter as it grows louder.
Wave Sing(const Layer& layer, float pitch, float strength, const Wave& envelope, Dice& dice)
{
    // One cycle is worked out once and then read at any speed. The tables have one entry more than
    // a cycle, so that `place + 1` is valid at the last place.
    constexpr int Size = 2048;
    const std::vector<float> moves = PitchMoves(layer, envelope.size());
    const float highest = pitch * *std::max_element(moves.begin(), moves.end());
    Wave bright(Size + 1), dark(Size + 1);
    // Harmonics stop below 15000 Hz at the highest pitch the moves reach, so a bend can't push
    // them past half the sample rate. The fundamental is kept in any case.
    for (size_t n = 1; n <= layer.tone.size() && (n == 1 || n * highest < 15000); ++n)
        for (int i = 0; i <= Size; ++i) {
            const float part = layer.tone[n - 1] * std::sin(TwoPi * (n * i % Size) / Size);
            bright[i] += part;
            // The dark table weakens the harmonics as they climb: the second to 0.41, the fourth
            // to 0.16.
            dark[i] += part / std::pow(float(n), 1.3f);
        }

    Wave wave(envelope.size());
    for (int player = 0; player < layer.players; ++player) {
        // Several players are up to 0.09 semitones off and start anywhere in the cycle; one player
        // is exact and starts at 0.
        const float own = layer.players == 1 ? 1 : Semitones(dice.Either(0.09f));
        const float sway = 0.3f + 0.4f * dice.Share(), swayPhase = dice.Share() * TwoPi;
        float phase = layer.players == 1 ? 0 : dice.Share() * Size;
        for (size_t i = 0; i < wave.size(); ++i) {
            // Blends from dark to bright with the loudness of the moment. At full strength the
            // bright table is reached once the envelope passes 0.91.
            const float light = std::min(1.0f, envelope[i] * (0.4f + 0.7f * strength));
            const int place = static_cast<int>(phase);
            const float between = phase - place;
            const float low = dark[place] + (dark[place + 1] - dark[place]) * between;
            const float full = bright[place] + (bright[place + 1] - bright[place]) * between;
            // Players out of step add up in power, not in height, so the root of their number
            // keeps the loudness level.
            wave[i] += (low + (full - low) * light) / std::sqrt(float(layer.players));
            // Table entries to go on per sample: 441 Hz takes 20.48.
            float step = pitch * own * moves[i / Control] * Size / SampleRate;
            if (layer.players > 1)
                step *= 1 + 0.0012f * std::sin(TwoPi * sway * i / SampleRate + swayPhase);
            phase += step;
            // Taking off a cycle keeps the fraction, where a reset to 0 would put the tone out of
            // tune.
            while (phase >= Size)
                phase -= Size;
        }
    }
    // Air is noise around the octave above the tone. It is added before the envelope, so it swells
    // and fades with the note.
    if (layer.breath > 0) {
        Wave air(wave.size());
        for (float& sample : air)
            sample = dice.Either(1);
        Filter(air, Pass::Band, {{pitch * 2}}, 2);
        for (size_t i = 0; i < wave.size(); ++i)
            wave[i] += air[i] * layer.breath * 3;
    }
    for (size_t i = 0; i < wave.size(); ++i)
        wave[i] *= envelope[i];
    return wave;
}

// Gives plain noise without a shape; PlayLayer lays the envelope on it after the filters.
Wave Rustle(const Layer& layer, int length, Dice& dice)
{
    Wave wave(length);
    float slow = 0, middle = 0, fast = 0;
    for (float& sample : wave) {
        const float white = dice.Either(1);
        if (layer.noise == "white") {
            sample = white;
            continue;
        }
        // Three low-passes of different speed and some of the raw noise add up to nearly pink
        // noise, which loses about 3 decibels an octave.
        slow = 0.99765f * slow + white * 0.0990460f;
        middle = 0.96300f * middle + white * 0.2965164f;
        fast = 0.57000f * fast + white * 1.0526913f;
        sample = (slow + middle + fast + white * 0.1848f) * 0.25f;
    }
    return wave;
}

} // namespace

// Reads a letter, any number of # or b, and one digit from 0 to 8 at the very end. Anything else
// gives 0, which callers take as no note.
float NotePitch(std::string_view name)
{
    // A letter's place is its distance from C in semitones, the gaps being the black keys: E is 4,
    // F is 5, A is 9.
    static constexpr std::string_view Letters = "C D EF G A B";
    if (name.size() < 2)
        return 0;
    const size_t step = Letters.find(name[0]);
    if (step == std::string_view::npos || name[0] == ' ')
        return 0;
    int key = static_cast<int>(step);
    size_t i = 1;
    for (; i < name.size() && (name[i] == '#' || name[i] == 'b'); ++i)
        key += name[i] == '#' ? 1 : -1;
    if (i + 1 != name.size() || name[i] < '0' || name[i] > '8')
        return 0;
    // Counted from A4: 9 + 48 - 57 = 0 gives 440 Hz, and C4 gives -9, about 261.6 Hz.
    return 440 * Semitones(key + (name[i] - '0') * 12 - 57);
}

// Each recipe is tried by itself, so a bad one is reported and the rest are still read. Only the
// names that were stored are returned.
std::vector<std::string> Voices::Read(Job& job, const std::filesystem::path& file)
{
    std::vector<std::string> names;
    for (const auto& entry : ReadYaml(job, file)) {
        const std::string& name = entry.first.Scalar();
        try {
            Voice voice = ReadVoice(entry.second);
            // Kept so that Check can name the right file later, when voices from several files may
            // use each other.
            voice.file = file;
            // The first voice of a name stays; a second is reported at its own line.
            if (!m_Voices.emplace(name, std::move(voice)).second)
                throw Mistake(entry.first, "there is another '" + name + "'");
            names.push_back(name);
        } catch (const Mistake& mistake) {
            job.Error(file, mistake.line, mistake.what());
        } catch (const YAML::Exception&) {
            job.Error(file, Line(entry.first), "'" + name + "' is no recipe");
        }
    }
    return names;
}

// Stops at the first voice that fails.
bool Voices::Check(Job& job) const
{
    return std::ranges::all_of(m_Voices, [&](const auto& voice) { return Check(job, voice.second, 0); });
}

bool Voices::Check(Job& job, const Voice& voice, int depth) const
{
    for (const Layer& layer : voice.layers) {
        if (layer.use.empty())
            continue;
        const Voice* used = Find(layer.use);
        // A circle is recognised by its depth: following `use` from a voice that sits more than
        // eight steps down counts as one. A straight chain of that depth is refused too.
        if (!used || depth > 8) {
            job.Error(voice.file, layer.line,
                      used ? "'" + layer.use + "' uses itself" : "there is no '" + layer.use + "'");
            return false;
        }
        if (!Check(job, *used, depth + 1))
            return false;
    }
    return true;
}

const Voice* Voices::Find(const std::string& name) const
{
    const auto it = m_Voices.find(name);
    return it == m_Voices.end() ? nullptr : &it->second;
}

// Plays all layers into one sound. A pitch of 0 or less means as written; otherwise everything
// shifts by its ratio to the voice's home note.
Stereo Voices::Play(const Voice& voice, float pitch, float strength, float seconds, Dice& dice) const
{
    const float shift = pitch > 0 ? pitch / voice.home : 1;
    Stereo sound;
    for (const Layer& layer : voice.layers) {
        // Each note is heard at least once: three notes with `times` 1 make three hits, and with 5
        // they go round as 1, 2, 3, 1, 2.
        const int times = std::max<int>(layer.times, layer.note.size());
        float whole = 0; // with `slowing` each pause is longer than the one before
        // Makes the last pause `slowing` times the first. Four hits with a slowing of 4 grow by 2,
        // so the pauses are 1, 2 and 4 of 7 and the hits fall at 0, 1/7, 3/7 and 1.
        const float grow = times > 2 ? std::pow(layer.slowing, 1.0f / (times - 2)) : 1;
        for (int i = 1; i < times; ++i)
            whole += std::pow(grow, i - 1);

        float place = 0;
        for (int i = 0; i < times; ++i) {
            if (i > 0)
                place += std::pow(grow, i - 1) / whole;
            // Draws the hit towards a random place: 0 keeps it exact, 1 leaves it all to chance.
            // The first hit stays at the start.
            const float when = layer.loose > 0 && i > 0 ? place + (dice.Share() - place) * layer.loose : place;

            const Voice* used = layer.use.empty() ? nullptr : Find(layer.use);
            // The pitch the hit is written at, before the shift. A used voice starts from its own
            // home note, so without a `note` it sounds as in its own recipe.
            float own = used ? used->home : voice.home;
            if (!layer.note.empty()) {
                const std::string& note = layer.note[i % layer.note.size()];
                if (note[0] == '+' || note[0] == '-')
                    own *= Semitones(std::atof(note.c_str()));
                else
                    own = NotePitch(note) ? NotePitch(note) : std::atof(note.c_str());
            }
            const float spread = Semitones(dice.Either(layer.spread));
            // Spreads the fade evenly in decibels: -12 over three hits gives 0, -6 and -12.
            const float fade = times > 1 ? Gain(layer.fade * i / (times - 1)) : 1;
            const float chance = layer.loose > 0 ? Gain(-6 * layer.loose * dice.Share()) : 1;
            const Stereo hit = PlayLayer(layer, own * shift * spread, own, strength, seconds, dice);
            // A used voice has its strength applied to its own layers already; a second time here
            // would make it too quiet.
            const float touch = used ? 1 : 0.3f + 0.7f * strength;
            sound.Add(hit, Samples(layer.at + layer.over * when), fade * chance * touch);
        }
    }
    return sound;
}

Stereo Voices::PlayLayer(const Layer& layer, float pitch, float ownPitch, float strength, float seconds,
                         Dice& dice) const
{
    // A set length wins, then the time of attack and fall, and only then what the caller asks for.
    const float held = layer.lasts > 0 ? layer.lasts : layer.fall > 0 ? layer.attack + layer.fall : seconds;
    // Even without a release the end takes 4 milliseconds, or it would click.
    const int length = Samples(held), total = length + Samples(std::max(layer.release, 0.004f));

    Stereo sound;
    std::vector<Wave*> waves;
    Wave wave;
    if (!layer.use.empty()) {
        sound = Play(*Find(layer.use), pitch, strength, held, dice);
        // These point into `sound` itself, so a used voice is shaped in place on both sides; other
        // sources have a single wave that is panned at the end.
        waves = {&sound.left, &sound.right};
    } else {
        if (!layer.struck.empty())
            wave = Strike(layer, pitch, ownPitch, strength);
        else if (layer.plucked > 0)
            wave = Pluck(layer, pitch, strength, dice);
        else if (!layer.tone.empty())
            wave = Sing(layer, pitch, strength, Envelope(layer, length, total), dice);
        else
            wave = Rustle(layer, total, dice);
        waves = {&wave};
    }

    // These sources bring their own dying away and get no envelope, unlike a tone, which had it in
    // Sing, or noise, which gets it below.
    const bool rings = !layer.struck.empty() || layer.plucked > 0 || !layer.use.empty();
    for (Wave* side : waves) {
        if (layer.above)
            Filter(*side, Pass::High, layer.above);
        if (layer.around)
            Filter(*side, Pass::Band, layer.around, layer.sharp);
        if (layer.below)
            Filter(*side, Pass::Low, layer.below, layer.sharp);
        if (!layer.noise.empty()) { // shaped after its filters, which would smear a sharp start
            const Wave envelope = Envelope(layer, length, total);
            for (size_t i = 0; i < side->size(); ++i)
                (*side)[i] *= envelope[i];
        }
        // Bends loud samples over softly. The division keeps a sample of 1 at 1, while quiet ones
        // come out louder.
        if (layer.drive > 0)
            for (float& sample : *side)
                sample = std::tanh(sample * (1 + layer.drive)) / std::tanh(1 + layer.drive);
        // What rings by itself stops when the player lets go, if the voice has a release.
        if (rings && layer.release > 0 && static_cast<int>(side->size()) > length) {
            // Cut where the release ends, then faded as a square from `length` on. A sound that
            // has died before that is left alone.
            side->resize(std::min<size_t>(side->size(), total));
            for (size_t i = length; i < side->size(); ++i) {
                const float left = 1 - float(i - length) / (total - length);
                (*side)[i] *= left * left;
            }
        }
        float gain = 1;
        for (size_t i = 0; i < side->size(); ++i) {
            // The level is a curve in decibels over the length this side has by now, so it comes
            // after the cut. It is looked up once in 32 samples and needs at least one point.
            if (i % Control == 0)
                gain = Gain(layer.level.At(float(i) / side->size()));
            (*side)[i] *= gain;
        }
    }

    // One draw for the whole hit, so both sides agree on where it stands.
    const float pan = std::clamp(layer.pan + dice.Either(layer.wide), -1.0f, 1.0f);
    if (layer.use.empty())
        sound.Add(wave, 0, 1, pan);
    else if (pan != 0)
        for (size_t i = 0; i < sound.Length(); ++i) {
            // A sound with two sides only has its far side turned down: a pan of 0.5 halves the
            // left and leaves the right as it is.
            sound.left[i] *= std::min(1.0f, 1 - pan);
            sound.right[i] *= std::min(1.0f, 1 + pan);
        }
    return sound;
}

} // namespace content
