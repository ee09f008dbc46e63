#include "server/GiftCodes.h"

#include "server/Http.h"
#include "server/Tokens.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <stdexcept>

namespace server
{
namespace
{

constexpr size_t CodeLength = 6;
constexpr std::array<long long, 8> Types = {2, 5, 10, 20, 50, 80, 100, 200}; // what the game knows a gift for

bool IsCode(const std::string& code)
{
    return code.size() == CodeLength && std::ranges::all_of(code, [](unsigned char c) { return std::isalnum(c); });
}

Json Refused(const char* error)
{
    return {{"success", false}, {"rewardType", 0}, {"error", error}};
}

} // namespace

void GiftCodes::Add(const std::string& code, long long type, long long uses)
{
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
    if (added == 0)
        throw std::invalid_argument("this code exists already");
}

Json GiftCodes::Redeem(const std::string& account, const std::string& code)
{
    if (!IsCode(code))
        return Refused(code.empty() ? "GiftEmptyCode" : "GiftInvalidCode");

    const bool hasAccount = Tokens::IsAccount(account);
    long long type = 0, before = 0;
    const char* refused = nullptr;
    m_Database.Write("gift code", [&](Connection& db) {
        // Holds the code: whoever changes it first takes the last use.
        const bool left = Change(db, "UPDATE codes SET uses = uses - 1 WHERE code = :code AND uses > 0", code) == 1;
        if (!Find(db, "SELECT type FROM codes WHERE code = :code", std::tie(type), code)) {
            refused = "GiftInvalidCode";
            return;
        }
        Find(db, "SELECT COUNT(*) FROM code_uses WHERE code = :code AND account = :account", std::tie(before), code,
             account);
        if (before > 0)
            refused = "GiftAlreadyUsed";
        else if (!left)
            refused = "GiftTheAlreadyUsed";
        else if (hasAccount)
            Change(db, "INSERT INTO code_uses(code, account) VALUES(:code, :account)", code, account);
        if (refused && left)
            Change(db, "UPDATE codes SET uses = uses + 1 WHERE code = :code", code);
    });
    return refused ? Refused(refused) : Json{{"success", true}, {"rewardType", type}, {"error", ""}};
}

} // namespace server
