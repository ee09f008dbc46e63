/*
 * Reads colors, vectors, rectangles and times from a table's binary form by taking their parts
 * from the reader one after another. The calls move the reader on, so they must follow the order
 * in which the parts were written.
 */
#pragma once

#include "engine/base/Math.h"
#include "framework/tables/DataTableReader.h"

#include <array>

namespace Corvane
{

// Values made of several numbers, in the binary form.
class BinaryReaderExtension
{
public:
    using Reader = framework::DataTableReader;

    static engine::Color ReadColor32(Reader& reader)
    {
        // The cast to uint8_t keeps bytes above 127 from turning negative where char is signed. A
        // byte of 255 gives 1.0.
        const auto part = [&] { return static_cast<uint8_t>(reader.Bytes(1)[0]) / 255.0f; };
        // Braces evaluate from left to right, which the arguments of an ordinary call need not do.
        return {part(), part(), part(), part()};
    }
    static engine::Color ReadColor(Reader& reader)
    {
        return {reader.Float(), reader.Float(), reader.Float(), reader.Float()};
    }
    static engine::Quat ReadQuaternion(Reader& reader)
    {
        return {reader.Float(), reader.Float(), reader.Float(), reader.Float()};
    }
    static engine::Rect ReadRect(Reader& reader)
    {
        const engine::Vec2 corner = ReadVector2(reader);
        // Stored as corner and size, but kept as two corners. The corner has to be read first.
        return {corner, corner + ReadVector2(reader)};
    }
    static engine::Vec2 ReadVector2(Reader& reader) { return {reader.Float(), reader.Float()}; }
    static engine::Vec3 ReadVector3(Reader& reader)
    {
        const engine::Vec2 xy = ReadVector2(reader);
        return {xy, reader.Float()};
    }
    static std::array<float, 4> ReadVector4(Reader& reader)
    {
        return {reader.Float(), reader.Float(), reader.Float(), reader.Float()};
    }

    // Ticks of 100 nanoseconds since the start of the year 1.
    static int64_t ReadDateTime(Reader& reader) { return reader.Int64(); }
};

} // namespace Corvane
