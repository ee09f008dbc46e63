#pragma once

#include "engine/base/Json.h"
#include "state/PlayerRecords.h"

#include <cmath>
#include <cstdint>
#include <fmt/format.h>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <utility>

namespace Corvane
{

// What a member of the player's copy in the cloud holds. Copies may be years old, so whatever means the same is taken:
// 7, 7.0 and "7", a record as an object or as its text.
struct CloudValue
{
    using Json = engine::Json;

    static std::string Text(const Json& value)
    {
        return value.is_string() ? value.get<std::string>() : engine::JsonText(value);
    }

    // Throws when the value is none of that type.
    template <class T>
    static T Read(const Json& value)
    {
        if constexpr (std::is_same_v<T, std::string>)
            return Text(value);
        else if constexpr (std::is_same_v<T, bool>)
            return Number(value).template get<double>() != 0;
        else if constexpr (std::is_floating_point_v<T>)
            return static_cast<T>(Number(value).template get<double>());
        else
            return Whole<T>(Number(value));
    }

private:
    static Json Number(const Json& value)
    {
        const Json number = value.is_string() ? engine::ParseJson(value.get<std::string>()) : value;
        if (number.is_boolean())
            return number.get<bool>() ? 1 : 0;
        if (!number.is_number())
            throw std::runtime_error(fmt::format("'{}' is no number", engine::JsonText(value)));
        return number;
    }

    template <class T>
    static T Whole(const Json& value)
    {
        constexpr double Beyond = 0x1p63;
        const double rounded = std::nearbyint(value.get<double>()); // halves go to the even neighbour
        if (std::abs(rounded) < Beyond) {
            const int64_t number = value.is_number_float() ? static_cast<int64_t>(rounded) : value.get<int64_t>();
            if (std::in_range<T>(number))
                return static_cast<T>(number);
        }
        throw std::out_of_range(fmt::format("{} is too large", engine::JsonText(value)));
    }
};

} // namespace Corvane
