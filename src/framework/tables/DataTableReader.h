#pragma once

#include <bit>
#include <cstdint>
#include <cstring>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace framework
{

static_assert(std::endian::native == std::endian::little, "tables hold little-endian numbers");

// Reads the values of a table asset one after the other. Data that ends too early is an error.
class DataTableReader
{
public:
    explicit DataTableReader(std::string_view bytes) : m_Bytes(bytes) {}

    bool AtEnd() const { return m_Bytes.empty(); }

    // The next bytes, or those that are left of them.
    std::string_view Ahead(uint32_t count) const { return m_Bytes.substr(0, count); }

    std::string_view Bytes(uint32_t count)
    {
        if (count > m_Bytes.size())
            throw std::runtime_error("the data ends too early");
        const std::string_view bytes = m_Bytes.substr(0, count);
        m_Bytes.remove_prefix(count);
        return bytes;
    }

    // Seven bits a byte, low ones first; the highest bit says that another byte follows.
    int32_t Int()
    {
        uint32_t value = 0;
        for (int shift = 0; shift < 35; shift += 7) {
            const auto byte = static_cast<uint8_t>(Bytes(1)[0]);
            value |= static_cast<uint32_t>(byte & 0x7Fu) << shift;
            if (!(byte & 0x80u))
                return static_cast<int32_t>(value);
        }
        throw std::runtime_error("7 bit encoded int is invalid.");
    }

    float Float() { return Raw<float>(); }
    double Double() { return Raw<double>(); }
    int64_t Int64() { return Raw<int64_t>(); }
    bool Bool() { return Bytes(1)[0] != 0; }
    std::string Text() { return std::string(Bytes(Count())); }

    std::vector<float> Floats()
    {
        const uint32_t count = Count();
        if (count > m_Bytes.size() / sizeof(float))
            throw std::runtime_error("the data ends too early");
        std::vector<float> values(count);
        for (float& value : values)
            value = Float();
        return values;
    }

private:
    uint32_t Count() { return static_cast<uint32_t>(Int()); }

    template <class T>
    T Raw()
    {
        T value;
        std::memcpy(&value, Bytes(sizeof value).data(), sizeof value);
        return value;
    }

    std::string_view m_Bytes;
};

} // namespace framework
