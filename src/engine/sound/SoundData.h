#pragma once

#include "engine/sound/SoundSource.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine
{

// What was read from one sound's file. A WAV may hold several takes, each begun by a cue: a blow that is heard a
// hundred times a minute must not sound the same each time. So any of them plays but the last one, a little louder or
// softer, and a moment late: soldiers strike like clocks. An MP3 is decoded while it plays, and loops without a seam.
class SoundData : public std::enable_shared_from_this<SoundData>
{
public:
    // Reads an asset; throws std::runtime_error with a reason.
    static std::shared_ptr<SoundData> Read(const std::string& asset);

    // Of the take that plays next.
    double Seconds() const { return m_Takes[m_NextTake].frames / double(SampleRate); }
    size_t Bytes() const { return m_Samples.size() * sizeof(int16_t) + m_Packed.size(); }
    bool IsStream() const { return !m_Packed.empty(); }

    // A tune may begin after so many seconds; past its end it goes on from its beginning.
    std::unique_ptr<SoundSource> Play(bool loop, double from = 0);

    static constexpr int SampleRate = 44100;

private:
    struct Take
    {
        size_t start, frames;
    };

    void ReadWav(const std::string& bytes);

    std::vector<int16_t> m_Samples;
    int m_Channels = 1;
    std::vector<Take> m_Takes;
    size_t m_NextTake = 0;
    std::string m_Packed;

    friend class ClipSource;
};

} // namespace engine
