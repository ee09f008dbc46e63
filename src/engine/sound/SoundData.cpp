/*
 * Turns a sound's bytes into sources that can be played. Bytes that begin with RIFF are unpacked
 * into samples and cut into takes; others stay packed and count as one take of their full length.
 * Play gives each caller a new source with a place of its own, and the source shares ownership of
 * the data, so the data may be dropped elsewhere while it still sounds. Play also picks the take
 * for the next call, so the length of a take must be asked before it is played.
 */
#include "engine/sound/SoundData.h"

#include "engine/platform/Assets.h"
#include "engine/sound/PackedSource.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <random>
#include <stdexcept>

namespace engine
{
namespace
{

// Between one take and another. Not from the game's own dice: battles go the same way for who plays without sound.
constexpr float MostDecibels = 2, MostSecondsLate = 0.04f;

float Share()
{
    static std::minstd_rand s_Dice;
    return std::uniform_real_distribution<float>()(s_Dice);
}

} // namespace

// Plays one take straight from the shared samples.
class ClipSource final : public SoundSource
{
public:
    ClipSource(std::shared_ptr<const SoundData> data, size_t take, bool loop)
        : m_Data(std::move(data)), m_Take(m_Data->m_Takes[take]), m_Loop(loop)
    {
        if (m_Data->m_Takes.size() > 1) {
            // Spread evenly in decibels: a share of 0 gives -2 dB, a factor of about 0.79, and a
            // share near 1 gives +2 dB, about 1.26.
            m_Gain = std::pow(10.0f, (2 * Share() - 1) * MostDecibels / 20);
            m_Late = static_cast<int>(Share() * MostSecondsLate * SoundData::SampleRate);
        }
    }

    bool Read(float* stereo, int frames) override
    {
        const int channels = m_Data->m_Channels;
        for (int i = 0; i < frames; ++i, stereo += 2) {
            if (m_Late > 0) {
                --m_Late;
                stereo[0] = stereo[1] = 0;
                continue;
            }
            // A loop wraps before it reads, so the test below holds only for a sound that has
            // ended. ReadWav refuses empty takes, so after the wrap there is a frame to read.
            if (m_Place == m_Take.frames && m_Loop)
                m_Place = 0;
            if (m_Place == m_Take.frames) {
                stereo[0] = stereo[1] = 0;
                continue;
            }
            // Takes and places count frames, the array counts single samples: in stereo, frame 10
            // lies at 20 and 21. In mono both ears get the same sample.
            const int16_t* sample = &m_Data->m_Samples[(m_Take.start + m_Place++) * channels];
            stereo[0] = sample[0] * m_Gain / 32768;
            stereo[1] = sample[channels - 1] * m_Gain / 32768;
        }
        return m_Loop || m_Place < m_Take.frames;
    }

    bool Skip(int frames) override
    {
        m_Place += frames;
        // From place 90 in a take of 100, skipping 250 leads a loop to 340 % 100 = 40; without a
        // loop it stays at 100.
        if (m_Loop)
            m_Place %= m_Take.frames;
        m_Place = std::min(m_Place, m_Take.frames);
        return m_Loop || m_Place < m_Take.frames;
    }

private:
    const std::shared_ptr<const SoundData> m_Data;
    const SoundData::Take m_Take;
    const bool m_Loop;
    float m_Gain = 1;
    int m_Late = 0; // samples until it begins
    size_t m_Place = 0;
};

std::shared_ptr<SoundData> SoundData::Read(const std::string& asset)
{
    auto data = std::make_shared<SoundData>();
    std::string bytes = Assets::Read(asset);
    if (bytes.starts_with("RIFF"))
        data->ReadWav(bytes);
    else {
        data->m_Packed = std::move(bytes);
        // The source that only measures the length is gone after this statement, so it needs no
        // owner. The bytes must be in m_Packed first, because the source looks at them there.
        data->m_Takes = {{0, PackedSource(nullptr, data->m_Packed, false).Length()}};
    }
    return data;
}

void SoundData::ReadWav(const std::string& bytes)
{
    const auto number = [&](size_t at, size_t size) {
        uint32_t value = 0;
        if (at + size > bytes.size())
            throw std::runtime_error("the sound is cut off");
        std::memcpy(&value, &bytes[at], size);
        return value;
    };
    // Without a cue chunk the whole sound is one take.
    std::vector<size_t> cues{0};
    for (size_t at = 12; at + 8 <= bytes.size();) {
        const size_t size = number(at + 4, 4), body = at + 8;
        // Compared by subtraction, which can not wrap: the loop has made sure that `body` is
        // within the bytes.
        if (size > bytes.size() - body)
            throw std::runtime_error("the sound is cut off");
        if (bytes.compare(at, 4, "fmt ") == 0) {
            m_Channels = static_cast<int>(number(body + 2, 2));
            if (number(body, 2) != 1 || m_Channels < 1 || m_Channels > 2 || number(body + 4, 4) != SampleRate ||
                number(body + 14, 2) != 16)
                throw std::runtime_error("the sound is not 16 bits at 44100 Hz");
        } else if (bytes.compare(at, 4, "cue ") == 0) {
            cues.clear();
            // A cue point takes 24 bytes and its last four hold the frame. The chunk's size bounds
            // the count that the file claims.
            for (size_t i = 0; i < number(body, 4) && 4 + 24 * (i + 1) <= size; ++i)
                cues.push_back(number(body + 4 + 24 * i + 20, 4));
        } else if (bytes.compare(at, 4, "data") == 0) {
            m_Samples.resize(size / sizeof(int16_t));
            std::memcpy(m_Samples.data(), &bytes[body], m_Samples.size() * sizeof(int16_t));
        }
        // Chunks are padded to an even length: one of 5 bytes takes 6.
        at = body + size + size % 2;
    }
    const size_t frames = m_Samples.size() / static_cast<size_t>(m_Channels);
    // A take ends where the next cue begins, so cues must rise: 0 and 1000 in 3000 frames give
    // takes of 1000 and 2000.
    for (size_t i = 0; i < cues.size(); ++i) {
        const size_t end = i + 1 < cues.size() ? cues[i + 1] : frames;
        if (cues[i] >= end || end > frames)
            throw std::runtime_error("the sound is empty");
        m_Takes.push_back({cues[i], end - cues[i]});
    }
    if (m_Takes.empty())
        throw std::runtime_error("the sound is empty");
}

std::unique_ptr<SoundSource> SoundData::Play(bool loop, double from)
{
    if (IsStream()) {
        auto tune = std::make_unique<PackedSource>(shared_from_this(), m_Packed, loop);
        if (from > 0)
            tune->Begin(static_cast<size_t>(from * SampleRate));
        return tune;
    }
    const size_t take = m_NextTake, others = m_Takes.size() - 1;
    // Adds from 1 to `others`, so the same take can not follow itself: of 4 takes, after take 2 a
    // share of 0.5 gives (2 + 1 + 1) % 4 = 0. The minimum guards against a share that rounds up to
    // 1.
    if (others > 0)
        m_NextTake = (take + 1 + std::min(static_cast<size_t>(Share() * others), others - 1)) % m_Takes.size();
    return std::make_unique<ClipSource>(shared_from_this(), take, loop);
}

} // namespace engine
