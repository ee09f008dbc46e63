/*
 * Reads the texts that describe waves of enemies, splitting them level by level until single
 * numbers are left. Both readers share the same number parser but differ on a bad piece: a wave
 * stops with an exception, an enemy list reports it and goes on.
 */
#include "datatables/WavePlan.h"

#include "datatables/CellValue.h"

#include <charconv>
#include <optional>
#include <stdexcept>
#include <string>

namespace Corvane
{

namespace
{

std::vector<std::string_view> Split(std::string_view text, char separator)
{
    std::vector<std::string_view> pieces;
    ForEachPiece(text, separator, [&](std::string_view piece) { pieces.push_back(piece); });
    return pieces;
}

// White space around the number and a sign before it are accepted.
template <class T>
std::optional<T> ParseNumber(std::string_view text)
{
    constexpr std::string_view space = " \t\r\n\f\v";
    text.remove_prefix(std::min(text.find_first_not_of(space), text.size()));
    // For blank text the search finds nothing, and npos + 1 wraps to 0, which leaves an empty text
    // that fails below.
    text = text.substr(0, text.find_last_not_of(space) + 1);
    // from_chars takes a minus but no plus, so the plus is removed here; "+-5" keeps it and is
    // refused.
    if (text.size() > 1 && text[0] == '+' && text[1] != '-')
        text.remove_prefix(1);
    T value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size())
        return std::nullopt;
    return value;
}

// A number out of the pieces of an entry or group, which must be there.
int Number(const std::vector<std::string_view>& pieces, size_t index, std::string_view whole)
{
    if (index < pieces.size())
        if (const auto number = ParseNumber<int>(pieces[index]))
            return *number;
    throw std::runtime_error("'" + std::string(whole) + "' is no part of a wave, \"enemy:count,enemy:count|seconds\"");
}

} // namespace

std::vector<WaveConfigs> ParseSubWaveConfig(std::string_view config, int& totalEnemyCount)
{
    totalEnemyCount = 0;
    std::vector<WaveConfigs> groups;
    for (const std::string_view group : Split(config, ';')) {
        const auto parts = Split(group, '|');
        // Read before the entries because each of them stores it. A group without "|" throws here,
        // so parts[0] below exists.
        const int delay = Number(parts, 1, group);
        WaveConfigs& wave = groups.emplace_back();
        for (const std::string_view entry : Split(parts[0], ',')) {
            const auto pair = Split(entry, ':');
            // "3:5,4:2|10" gives {3, 5, 10} and {4, 2, 10} and adds 7 to the total.
            wave.SubWaves.push_back({Number(pair, 0, entry), Number(pair, 1, entry), delay});
            totalEnemyCount += wave.SubWaves.back().EnemyCount;
        }
    }
    return groups;
}

std::vector<double> ParseEnemyList(std::string_view input, const std::function<void(std::string_view)>& onBadPiece)
{
    std::vector<double> numbers;
    for (const std::string_view enemy : Split(input, ';'))
        for (const std::string_view piece : Split(enemy, '|')) {
            // Leaving a piece out moves the later ones forward: "7|x|9" gives 7, 9.
            if (const auto number = ParseNumber<double>(piece))
                numbers.push_back(*number);
            else
                onBadPiece(piece);
        }
    return numbers;
}

} // namespace Corvane
