/*
 * Decodes an MP3 held in memory into stereo floats through mpg123, which fetches its bytes by two
 * callbacks over m_Reader. The constructor either leaves a decoder with an accepted format or
 * throws, so the other methods need not check for one. Read fills the caller's whole buffer, going
 * round at the end of a loop or adding silence.
 */
#include "engine/sound/PackedSource.h"

#include "engine/sound/SoundData.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <mpg123.h>
#include <stdexcept>

namespace engine
{

PackedSource::PackedSource(std::shared_ptr<const void> owner, std::string_view bytes, bool loop)
    : m_Owner(std::move(owner)), m_Reader{bytes}, m_Loop(loop)
{
    static const int s_Ready = mpg123_init();
    m_Decoder = s_Ready == MPG123_OK ? mpg123_new(nullptr, nullptr) : nullptr;
    if (!m_Decoder)
        throw std::runtime_error("there is no decoder");

    const auto read = [](void* handle, void* to, size_t size) -> ssize_t {
        Reader& reader = *static_cast<Reader*>(handle);
        // At the end this gives 0 bytes, which mpg123 takes as the end of the file. The
        // subtraction cannot wrap, as seek keeps the place within the bytes.
        size = std::min(size, reader.bytes.size() - reader.place);
        std::memcpy(to, reader.bytes.data() + reader.place, size);
        reader.place += size;
        return static_cast<ssize_t>(size);
    };
    const auto seek = [](void* handle, off_t by, int from) -> off_t {
        Reader& reader = *static_cast<Reader*>(handle);
        const size_t start = from == SEEK_CUR ? reader.place : from == SEEK_END ? reader.bytes.size() : 0;
        // A negative step works by unsigned wrap-around: from 100 by -30 gives 70.
        reader.place = std::min(start + static_cast<size_t>(by), reader.bytes.size());
        return static_cast<off_t>(reader.place);
    };
    mpg123_param(m_Decoder, MPG123_ADD_FLAGS, MPG123_QUIET | MPG123_FORCE_STEREO, 0);
    // Clears the accepted formats, so that the next line allows just one.
    mpg123_format_none(m_Decoder);
    mpg123_format(m_Decoder, SoundData::SampleRate, MPG123_STEREO, MPG123_ENC_FLOAT_32);
    mpg123_replace_reader_handle(m_Decoder, read, seek, nullptr);
    long rate = 0;
    int channels = 0, encoding = 0;
    // The decoder keeps the address of m_Reader, so this object must not move.
    if (mpg123_open_handle(m_Decoder, &m_Reader) != MPG123_OK ||
        mpg123_getformat(m_Decoder, &rate, &channels, &encoding) != MPG123_OK)
    {
        // The destructor does not run when a constructor throws.
        mpg123_delete(m_Decoder);
        throw std::runtime_error("the sound is no MP3 at 44100 Hz");
    }
}

PackedSource::~PackedSource()
{
    mpg123_delete(m_Decoder);
}

size_t PackedSource::Length() const
{
    // mpg123 reports failure as a negative number, which becomes 0 here.
    return static_cast<size_t>(std::max<off_t>(0, mpg123_length(m_Decoder)));
}

void PackedSource::Begin(size_t frame)
{
    // Wraps around: frame 2500 of 1000 is 500. An unknown length skips the division by zero.
    if (const size_t length = Length())
        mpg123_seek(m_Decoder, static_cast<off_t>(frame % length), SEEK_SET);
}

bool PackedSource::Read(float* stereo, int frames)
{
    constexpr size_t Frame = 2 * sizeof(float);
    unsigned char* to = reinterpret_cast<unsigned char*>(stereo);
    size_t left = static_cast<size_t>(frames) * Frame;
    // True from a jump back until samples arrive. A second end in that time means the loop yields
    // nothing, and Read gives up instead of circling forever.
    bool justBegun = false;
    while (left > 0) {
        size_t done = 0;
        const int result = mpg123_read(m_Decoder, to, left, &done);
        to += done;
        left -= done;
        justBegun = justBegun && done == 0;
        if (result == MPG123_OK || result == MPG123_NEW_FORMAT)
            continue;
        // At the end of a loop the head of the file has told the decoder where exactly the beginning lies.
        if (result == MPG123_DONE && m_Loop && !justBegun && mpg123_seek(m_Decoder, 0, SEEK_SET) >= 0) {
            justBegun = true;
            continue;
        }
        // The caller mixes the full buffer even when this returns false.
        std::memset(to, 0, left);
        return false;
    }
    return true;
}

} // namespace engine
