#include "server/Tokens.h"

#include "server/Secrets.h"

#include <algorithm>
#include <charconv>

namespace server
{
namespace
{

constexpr size_t LongestUserId = 254;

} // namespace

std::string Tokens::For(const std::string& userId) const
{
    const std::string ends = std::to_string(Seconds(m_Clock) + Hold);
    return ends + "." + SealOf("token " + ends + " " + userId, m_Key);
}

bool Tokens::IsFor(const std::string& userId, const std::string& token) const
{
    const size_t dot = std::min(token.find('.'), token.size());
    long long ends = 0;
    std::from_chars(token.data(), token.data() + dot, ends);
    return dot < token.size() && ends > Seconds(m_Clock) &&
           IsSealOf(token.substr(dot + 1), "token " + token.substr(0, dot) + " " + userId, m_Key);
}

bool Tokens::IsUserId(const std::string& text)
{
    return !text.empty() && text.size() <= LongestUserId &&
           std::ranges::all_of(text, [](char c) { return c > ' ' && c <= '~'; });
}

bool Tokens::IsSecret(const std::string& userId)
{
    return userId != Nobody && userId.find('@') == std::string::npos;
}

std::string Tokens::PublicIdOf(const std::string& userId) const
{
    return SealOf("public " + userId, m_Key).substr(0, 32);
}

} // namespace server
