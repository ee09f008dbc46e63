/*
 * Makes and measures sound as plain float samples: repeatable chance, curves over time, mixing,
 * filters, a reverb, a loudness meter and a WAV writer. Sounds are added into a Stereo, which
 * grows as needed and keeps both sides equally long; filters then work on it in place. The filter
 * and the meter use the same two-state recurrence, in which each sample depends on the one before,
 * so samples must be taken in order.
 */
#include "compiler/SoundSignal.h"

#include <algorithm>
#include <array>
#include <cstring>

namespace content
{

// Hashes the seed byte by byte with 64-bit FNV-1a, so equal seeds give equal rows of numbers.
Dice::Dice(std::string_view seed) : m_State(0xcbf29ce484222325)
{
    for (const char c : seed)
        m_State = (m_State ^ static_cast<uint8_t>(c)) * 0x100000001b3;
    // The generator would stay at zero for ever, so one bit is set. The four draws after it stir
    // the state before the first number is used.
    m_State |= 1;
    for (int i = 0; i < 4; ++i)
        Share();
}

// A xorshift step with a multiplied output. The top 24 bits are kept, as many as a float holds
// exactly, so the result can be 0 but stays below 1.
float Dice::Share()
{
    m_State ^= m_State >> 12;
    m_State ^= m_State << 25;
    m_State ^= m_State >> 27;
    return static_cast<float>((m_State * 0x2545f4914f6cdd1d) >> 40) / (1 << 24);
}

// Finds the share's place among the points and goes straight between its neighbours. With three
// points, 0.75 gives place 1.5, halfway from the second to the third. Needs at least one point.
float Curve::At(float share) const
{
    const float place = std::clamp(share, 0.0f, 1.0f) * (points.size() - 1);
    const size_t from = static_cast<size_t>(place);
    if (from + 1 >= points.size())
        return points.back();
    return points[from] + (points[from + 1] - points[from]) * (place - from);
}

// Goes by equal ratios instead of equal steps: halfway from 100 to 400 is 200, not 250. The points
// must be above zero.
float Curve::AtPitch(float share) const
{
    const float place = std::clamp(share, 0.0f, 1.0f) * (points.size() - 1);
    const size_t from = static_cast<size_t>(place);
    if (from + 1 >= points.size())
        return points.back();
    return points[from] * std::pow(points[from + 1] / points[from], place - from);
}

// Only lengthens, and the new samples are silent, so what is there already stays.
void Stereo::Grow(size_t length)
{
    if (length > left.size()) {
        left.resize(length);
        right.resize(length);
    }
}

// `at` is the sample where the other sound starts and must not be negative.
void Stereo::Add(const Stereo& other, int at, float gain)
{
    Grow(at + other.Length());
    for (size_t i = 0; i < other.Length(); ++i) {
        left[at + i] += other.left[i] * gain;
        right[at + i] += other.right[i] * gain;
    }
}

// Pans with equal power: the middle gives an angle of an eighth turn and a factor of 1 on both
// sides, while fully left gives about 1.41 and 0. The squares of the factors add up to 2 at gain
// 1.
void Stereo::Add(const Wave& wave, int at, float gain, float pan)
{
    Grow(at + wave.size());
    const float angle = (std::clamp(pan, -1.0f, 1.0f) + 1) * TwoPi / 8;
    const float toLeft = gain * std::cos(angle) * std::sqrt(2.0f), toRight = gain * std::sin(angle) * std::sqrt(2.0f);
    for (size_t i = 0; i < wave.size(); ++i) {
        left[at + i] += wave[i] * toLeft;
        right[at + i] += wave[i] * toRight;
    }
}

void Stereo::Scale(float gain)
{
    for (Wave* side : {&left, &right})
        for (float& sample : *side)
            sample *= gain;
}

float Stereo::Peak() const
{
    float peak = 0;
    for (const Wave* side : {&left, &right})
        for (const float sample : *side)
            peak = std::max(peak, std::abs(sample));
    return peak;
}

namespace
{

// Each sample waits for the one before it, so that a second wave costs the processor hardly more than one.
template <size_t Waves>
void FilterTogether(const std::array<float*, Waves>& waves, size_t length, Pass pass, const Curve& frequency,
                    float sharpness)
{
    // A state-variable filter keeps its sound while its frequency moves.
    constexpr size_t Step = 32;
    const float damping = 1 / sharpness;
    std::array<float, Waves> first{}, second{};
    float g = 0, a1 = 0;
    for (size_t i = 0; i < length; ++i) {
        // The tangent is costly, so a moving frequency is looked up once in 32 samples, and a
        // constant one only at the start.
        if (i % Step == 0 && (i == 0 || frequency.points.size() > 1)) {
            // The tangent runs to infinity at half the sample rate, so the frequency is held below
            // that.
            const float f = std::clamp(frequency.AtPitch(float(i) / length), 10.0f, SampleRate * 0.45f);
            g = std::tan(TwoPi / 2 * f / SampleRate);
            a1 = 1 / (1 + g * (g + damping));
        }
        for (size_t w = 0; w < Waves; ++w) {
            // Never quite silent: numbers next to zero would take a hundred times as long.
            const float high = (waves[w][i] + 1e-15f - (g + damping) * first[w] - second[w]) * a1;
            const float band = first[w] + g * high;
            const float low = second[w] + g * band;
            first[w] = band + g * high;
            second[w] = low + g * band;
            // The band output peaks at 1 / damping in its middle; the factor brings that peak back
            // to 1 whatever the sharpness.
            waves[w][i] = pass == Pass::Low ? low : pass == Pass::High ? high : band * damping;
        }
    }
}

} // namespace

void Filter(Wave& wave, Pass pass, const Curve& frequency, float sharpness)
{
    FilterTogether<1>({wave.data()}, wave.size(), pass, frequency, sharpness);
}

void Filter(Stereo& sound, Pass pass, const Curve& frequency, float sharpness)
{
    FilterTogether<2>({sound.left.data(), sound.right.data()}, sound.Length(), pass, frequency, sharpness);
}

Stereo Room(const Stereo& dry, float seconds)
{
    // Eight paths of unlike length that feed each other; every round trip loses highs first, as wood does.
    constexpr std::array<int, 8> Paths{1103, 1327, 1559, 1801, 2069, 2311, 2593, 2861};
    constexpr float Absorbed = 0.35f;
    constexpr int Delay = 350;

    std::array<Wave, 8> lines;
    std::array<float, 8> keep, dull{};
    for (size_t p = 0; p < Paths.size(); ++p) {
        lines[p].resize(Paths[p]);
        // Loss of one round trip, chosen so that a path is down to a thousandth after `seconds`,
        // which must be above zero. For 1103 samples and 2 seconds that is 0.917 a trip, and 80
        // trips make 0.001.
        keep[p] = std::pow(10.0f, -3 * Paths[p] / (seconds * SampleRate));
    }

    Stereo wet;
    wet.Grow(dry.Length() + Samples(seconds) + Delay);
    std::array<size_t, 8> place{};
    for (size_t i = 0; i + Delay < wet.Length(); ++i) {
        std::array<float, 8> out;
        float sum = 0;
        for (size_t p = 0; p < 8; ++p) {
            // Moves 65 percent of the way to the new value, a low-pass that takes some of the
            // highs on each trip.
            dull[p] += (lines[p][place[p]] * keep[p] - dull[p]) * (1 - Absorbed);
            sum += out[p] = dull[p];
        }
        const float left = i < dry.Length() ? dry.left[i] : 0, right = i < dry.Length() ? dry.right[i] : 0;
        for (size_t p = 0; p < 8; ++p) {
            // Taking a quarter of the sum from each of eight paths passes energy around without
            // adding or losing any, so only `keep` and the absorption make the room die away. Even
            // paths take in the left side, odd ones the right.
            lines[p][place[p]] = out[p] - sum / 4 + (p % 2 ? right : left) * (p & 2 ? -0.5f : 0.5f);
            place[p] = (place[p] + 1) % lines[p].size();
        }
        wet.left[i + Delay] = (out[0] - out[2] + out[4] - out[6] + (out[1] - out[5]) / 2) / 2;
        wet.right[i + Delay] = (out[1] - out[3] + out[5] - out[7] + (out[2] - out[6]) / 2) / 2;
    }
    Filter(wet, Pass::High, {{150}});
    return wet;
}

float Loudness(const Stereo& sound, float window)
{
    // Each sample waits for the one before it. So four stretches of both sides are heard side by side, each from a
    // tenth of a second before its start.
    constexpr int Stretches = 4, Before = static_cast<int>(SampleRate / 10);
    using Ears = float __attribute__((vector_size(2 * Stretches * sizeof(float))));

    // The ear hears little below 100 Hz, and what lies above 1500 Hz four decibels louder.
    struct HighPass
    {
        // The same coefficients as in FilterTogether, fixed for the whole sound.
        const float g, damping, a = 1 / (1 + g * (g + damping));
        Ears first{}, second{};

        void Hear(Ears& sound)
        {
            sound = (sound - (g + damping) * first - second) * a;
            const Ears band = first + g * sound;
            first = band + g * sound;
            second += 2 * g * band;
        }
    };
    HighPass deep{std::tan(TwoPi / 2 * 60 / SampleRate), 2};
    HighPass bright{std::tan(TwoPi / 2 * 1500 / SampleRate), 1 / 0.7f};

    // Rounded up, so the last stretch may run past the end: 10 samples make stretches of 3, and
    // the fourth holds just one. The `at < length` tests catch the rest.
    const int length = static_cast<int>(sound.Length()), stretch = (length + Stretches - 1) / Stretches;
    Wave power(length);
    std::array<float, 2 * Stretches> place{};
    // The negative steps only settle the filters; their power is not stored.
    for (int i = -Before; i < stretch; ++i) {
        for (int s = 0; s < Stretches; ++s) {
            const int at = s * stretch + i;
            const bool isThere = at >= 0 && at < length;
            place[2 * s] = isThere ? sound.left[at] : 0;
            place[2 * s + 1] = isThere ? sound.right[at] : 0;
        }
        Ears heard;
        std::memcpy(&heard, &place, sizeof(heard));
        heard += 1e-15f; // numbers next to zero would take a hundred times as long
        deep.Hear(heard);
        Ears loud = heard;
        bright.Hear(loud);
        heard += 0.58f * loud;
        heard *= heard;
        std::memcpy(&place, &heard, sizeof(heard));
        for (int s = 0; s < Stretches; ++s)
            if (const int at = s * stretch + i; i >= 0 && at < length)
                power[at] = place[2 * s] + place[2 * s + 1];
    }
    // A running sum over the span finds the loudest stretch; without a window the span is the
    // whole sound. A sound shorter than its window is still divided by the full window, so 0.1
    // seconds in a window of 0.4 counts 6 decibels less.
    const size_t span = window > 0 ? std::min<size_t>(Samples(window), power.size()) : power.size();
    double sum = 0, most = 0;
    for (size_t i = 0; i < power.size(); ++i) {
        sum += power[i];
        if (i >= span)
            sum -= power[i - span];
        most = std::max(most, sum);
    }
    return static_cast<float>(10 * std::log10(most / (window > 0 ? Samples(window) : span) + 1e-10));
}

std::string Wav(const std::vector<Stereo>& takes)
{
    size_t length = 0;
    bool wide = false;
    for (const Stereo& take : takes) {
        length += take.Length();
        // One take with unlike sides makes the whole file stereo; otherwise one channel is
        // written.
        wide |= take.left != take.right;
    }
    const uint32_t channels = wide ? 2 : 1, dataSize = length * channels * 2;
    const uint32_t cueSize = takes.size() > 1 ? 4 + 24 * takes.size() : 0;

    std::string bytes;
    const auto text = [&](const char* tag) { bytes.append(tag, 4); };
    // Copies bytes as they lie in memory, which fits WAV on a little-endian machine.
    const auto u32 = [&](uint32_t value) { bytes.append(reinterpret_cast<const char*>(&value), 4); };
    const auto u16 = [&](uint16_t value) { bytes.append(reinterpret_cast<const char*>(&value), 2); };

    text("RIFF");
    // Counts all that follows this field: one mono take of 100 samples gives 4 + 24 + 8 + 200 =
    // 236.
    u32(4 + 24 + (cueSize ? 8 + cueSize : 0) + 8 + dataSize);
    text("WAVE");
    text("fmt ");
    u32(16);
    u16(1);
    u16(channels);
    u32(static_cast<uint32_t>(SampleRate));
    u32(static_cast<uint32_t>(SampleRate) * channels * 2);
    u16(channels * 2);
    u16(16);
    if (cueSize) {
        text("cue ");
        u32(cueSize);
        u32(takes.size());
        // Cues count samples per channel, not bytes, so the channels don't enter here.
        uint32_t start = 0;
        for (size_t i = 0; i < takes.size(); ++i) {
            u32(i + 1);
            u32(start);
            text("data");
            u32(0);
            u32(0);
            u32(start);
            start += takes[i].Length();
        }
    }
    text("data");
    u32(dataSize);
    for (const Stereo& take : takes)
        for (size_t i = 0; i < take.Length(); ++i) {
            // Clamped first, since a louder sample would wrap round to the opposite sign in 16
            // bits.
            u16(static_cast<int16_t>(std::lround(std::clamp(take.left[i], -1.0f, 1.0f) * 32767)));
            if (wide)
                u16(static_cast<int16_t>(std::lround(std::clamp(take.right[i], -1.0f, 1.0f) * 32767)));
        }
    return bytes;
}

} // namespace content
