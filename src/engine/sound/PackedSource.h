#pragma once

#include "engine/sound/SoundSource.h"

#include <memory>
#include <string_view>

struct mpg123_handle_struct;

namespace engine
{

// Decodes an MP3 while it plays: a tune takes one megabyte and not twenty.
class PackedSource final : public SoundSource
{
public:
    // `owner` keeps the bytes alive. Throws std::runtime_error when they are no MP3.
    PackedSource(std::shared_ptr<const void> owner, std::string_view bytes, bool loop);
    ~PackedSource() override;
    PackedSource(const PackedSource&) = delete;
    PackedSource& operator=(const PackedSource&) = delete;

    size_t Length() const; // in frames
    void Begin(size_t frame); // there, and not at the beginning; the loop has no end

    bool Read(float* stereo, int frames) override;

    // A tune that nobody hears waits where it is, and costs nothing.
    bool Skip(int) override { return true; }

private:
    struct Reader
    {
        std::string_view bytes;
        size_t place = 0;
    };

    const std::shared_ptr<const void> m_Owner;
    Reader m_Reader;
    const bool m_Loop;
    mpg123_handle_struct* m_Decoder = nullptr;
};

} // namespace engine
