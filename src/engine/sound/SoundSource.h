#pragma once

namespace engine
{

// Where a voice gets its samples from. The device's thread asks.
class SoundSource
{
public:
    virtual ~SoundSource() = default;

    // Writes `frames` pairs of samples, silence after the end. Answers whether there is more.
    virtual bool Read(float* stereo, int frames) = 0;

    // The time passes and nobody hears it.
    virtual bool Skip(int frames) = 0;
};

} // namespace engine
