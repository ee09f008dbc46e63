#include "shell/settings/SupportMail.h"

#include <cctype>
#include <fmt/format.h>

namespace Corvane
{
namespace
{

// What a player's name may contain must not end the body, or begin another field.
std::string Encoded(std::string_view text)
{
    std::string encoded;
    for (const char letter : text) {
        const auto byte = static_cast<unsigned char>(letter);
        if (byte < 0x80 && (std::isalnum(byte) || std::string_view("-._~").find(letter) != std::string_view::npos))
            encoded += letter;
        else
            encoded += fmt::format("%{:02X}", byte);
    }
    return encoded;
}

} // namespace

std::string SupportMail::Link() const
{
    const std::string body =
        fmt::format("From: {}&{}&{}&{}\r\nBugs: \r\nSuggestion: \r\n", playerId, chapter, building, version);
    return "mailto:" + address + "?subject=" + Encoded("Subject") + "&body=" + Encoded(body);
}

} // namespace Corvane
