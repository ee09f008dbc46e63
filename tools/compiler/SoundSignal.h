#pragma once

#include <array>
#include <cmath>
#include <cstdint>
#include <string>
#include <vector>

namespace content
{

constexpr float SampleRate = 44100;
constexpr float TwoPi = 6.2831853f;

inline int Samples(float seconds)
{
    return static_cast<int>(std::lround(seconds * SampleRate));
}
inline float Gain(float decibels)
{
    return std::pow(10.0f, decibels / 20);
}

// One channel of sound, one float a sample.
using Wave = std::vector<float>;

// The same sound each time a recipe is compiled, and yet no two hits alike.
class Dice
{
public:
    explicit Dice(std::string_view seed);

    float Share();                                                // 0 to 1
    float Either(float size) { return (Share() * 2 - 1) * size; } // −size to size

private:
    uint64_t m_State;
};

// Values spread evenly over the length of a sound: one is constant, two are a slide, more bend on the way.
struct Curve
{
    std::vector<float> points;

    explicit operator bool() const { return !points.empty(); }
    float At(float share) const;
    float AtPitch(float share) const; // slides evenly for the ear: frequencies
};

struct Stereo
{
    Wave left, right;

    size_t Length() const { return left.size(); }
    void Grow(size_t length);
    void Add(const Stereo& other, int at, float gain = 1);
    // `pan` −1 is left, 1 right.
    void Add(const Wave& wave, int at, float gain, float pan);
    void Scale(float gain);
    float Peak() const;
};

enum class Pass
{
    Low,
    Band,
    High,
};

// Filters a wave; the frequency may move on the way. `sharpness` is 0.7 for no ringing, more for a whistle.
void Filter(Wave& wave, Pass pass, const Curve& frequency, float sharpness = 0.7f);
void Filter(Stereo& sound, Pass pass, const Curve& frequency, float sharpness = 0.7f);

// What a room of wooden walls answers, without the sound itself.
Stereo Room(const Stereo& dry, float seconds);

// How loud a listener finds it, in decibels below full scale: the power after the ear's own filter. Over the whole
// length, or in the loudest stretch of `window` seconds.
float Loudness(const Stereo& sound, float window = 0);

// A WAV of 16 bits. Several takes of one sound stand one after another, with a cue at the start of each.
std::string Wav(const std::vector<Stereo>& takes);

} // namespace content
