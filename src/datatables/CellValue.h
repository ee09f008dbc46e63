#pragma once

#include <charconv>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>

namespace Corvane
{

// The numbers of table cells, with a decimal point in every region.
template <class T>
T ParseCellNumber(std::string_view text)
{
    T value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error == std::errc::result_out_of_range)
        throw std::runtime_error("'" + std::string(text) + "' is too large");
    if (error != std::errc() || end != text.data() + text.size())
        throw std::runtime_error("'" + std::string(text) + "' is no " +
                                 (std::is_integral_v<T> ? "whole number" : "number with a decimal point"));
    return value;
}

// Calls `visit` with what stands between the separators, empty pieces included.
template <class Visit>
void ForEachPiece(std::string_view text, char separator, Visit visit)
{
    for (;;) {
        const size_t end = text.find(separator);
        visit(text.substr(0, end));
        if (end == std::string_view::npos)
            return;
        text.remove_prefix(end + 1);
    }
}

} // namespace Corvane
