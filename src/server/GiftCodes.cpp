/*
 * Stores gift codes in capitals and opens them for players. Adding checks everything before a
 * single insert. Redeeming checks the texts first, then reads and changes the tables in one Write,
 * whose result is the name of the refusal, or null when the gift is opened; the type of the gift
 * comes out through a variable beside it. Within that Write the code's row is held before its
 * count is read, so that two players can't both take the last use.
 */
#include "server/GiftCodes.h"

#include "server/Http.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <stdexcept>

namespace server
{
namespace
{

constexpr size_t CodeLength = 6, LongestAttempt = 64;
constexpr std::array<long long, 8> Types = {2, 5, 10, 20, 50, 80, 100, 200}; // what the game knows a gift for

bool IsCode(const std::string& code)
{
    // Bytes go in as unsigned char, since std::isalnum is undefined for negative values.
    return code.size() == CodeLength && std::ranges::all_of(code, [](unsigned char c) { return std::isalnum(c); });
}

bool IsAttempt(const std::string& text)
{
    // An empty attempt passes, but Redeem never stores it, so it can't be repeated.
    return text.size() <= LongestAttempt &&
           std::ranges::all_of(text, [](unsigned char c) { return std::isalnum(c) || c == '-'; });
}

std::string Capitals(std::string code)
{
    std::ranges::transform(code, code.begin(), [](unsigned char c) { return std::toupper(c); });
    return code;
}

Json Refused(const char* error)
{
    return {{"success", false}, {"rewardType", 0}, {"error", error}};
}

} // namespace

void GiftCodes::Add(const std::string& written, long long type, long long uses)
{
    // Capitals come before the check and the insert: "ab12cd" is stored as "AB12CD".
    const std::string code = Capitals(written);
    if (!IsCode(code))
        throw std::invalid_argument("a code has six letters and digits");
    if (std::ranges::find(Types, type) == Types.end())
        throw std::invalid_argument("the game knows no gift of this type");
    if (uses < 1)
        throw std::invalid_argument("a code can be used once at least");
    const long long added = m_Database.Write("new code", [&](Connection& db) {
        return Change(db,
                      "INSERT INTO codes(code, type, uses) VALUES(:code, :type, :uses) ON CONFLICT(code) DO NOTHING",
                      code, type, uses);
    });
    // The conflict clause turns a duplicate into zero changed rows instead of a database error.
    if (added == 0)
        throw std::invalid_argument("this code exists already");
}

Json GiftCodes::Redeem(const std::string& account, const std::string& typed, const std::string& attempt,
                       const std::string& address)
{
    if (!IsCode(typed))
        return Refused(typed.empty() ? "GiftEmptyCode" : "GiftInvalidCode");
    if (!IsAttempt(attempt))
        throw Refusal(400, "attempt");

    long long type = 0;
    const char* refused = m_Database.Write("gift code", [&](Connection& db) -> const char* {
        // Older codes have small letters, and may differ in nothing else: then it is the one that was typed.
        const std::string capitals = Capitals(typed);
        std::string code;
        Find(db, "SELECT code FROM codes WHERE UPPER(code) = :capitals ORDER BY code = :typed", std::tie(code),
             capitals, typed);
        // Holds the code: who comes next sees what is left.
        if (Change(db, "UPDATE codes SET uses = uses WHERE code = :code", code) == 0)
            return "GiftInvalidCode";
        // A repeated attempt is answered before the account, the uses and the limit are looked at,
        // so it works even when the code has no uses left.
        if (Find(db, "SELECT type FROM code_attempts WHERE attempt = :attempt AND code = :code", std::tie(type),
                 attempt, code))
            return nullptr;
        long long uses = 0, own = 0;
        Find(db, "SELECT type, uses FROM codes WHERE code = :code", std::tie(type, uses), code);
        if (Find(db, "SELECT 1 FROM code_uses WHERE code = :code AND account = :account", std::tie(own), code, account))
            return "GiftAlreadyUsed";
        if (uses == 0)
            return "GiftTheAlreadyUsed";
        // Asked last, so who is refused for another reason doesn't reach the limit. A code has no
        // space in it, so the joined key is unambiguous.
        if (!(account.empty() ? m_Opened : m_OpenedWithAccount).Allows(code + " " + address))
            return "GiftTooManyHere";

        Change(db, "UPDATE codes SET uses = uses - 1 WHERE code = :code", code);
        // Without an account there is nothing to remember the player by, and only the count goes
        // down.
        if (!account.empty())
            Change(db, "INSERT INTO code_uses(code, account) VALUES(:code, :account)", code, account);
        if (!attempt.empty())
            Change(db, "INSERT INTO code_attempts(attempt, code, type) VALUES(:attempt, :code, :type)", attempt, code,
                   type);
        return nullptr;
    });
    return refused ? Refused(refused) : Json{{"success", true}, {"rewardType", type}, {"error", ""}};
}

} // namespace server
