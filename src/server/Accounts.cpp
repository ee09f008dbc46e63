/*
 * Signs players in by email and password and recognizes their later requests. SignIn checks the
 * password, or creates an account, and answers with an ID token that holds for five minutes.
 * OpenSession trades that token, once, for a session, whose secret then comes along in the
 * authorization header and is looked up by FindSession. The database gets only hashes of
 * passwords, tokens and sessions; the readable values leave in the answers.
 */
#include "server/Accounts.h"

#include "server/Json.h"
#include "server/Secrets.h"

#include <algorithm>
#include <limits>
#include <stdexcept>

namespace server
{
namespace
{

constexpr size_t ShortestPassword = 8, NewPasswordLength = 12, LongestEmail = 254;
constexpr long long Minute = 60;
// A token holds for 300 seconds from its making, a session for 365 days from its last noted use.
constexpr long long TokenHolds = 5 * Minute, SessionHolds = 365 * Day;

// Somebody guesses one password, many passwords of one account, or one of many accounts. Households and whole mobile
// networks share an address.
constexpr long long FailuresCountFor = 15 * Minute, FailuresOfPair = 5, FailuresOfOne = 100;

// It travels in a header and behind a "|".
bool IsEmail(const std::string& text)
{
    // Exactly one "@" with something on both sides. Bytes outside ASCII fail the last test whether
    // char is signed or not: they are either below the space or above "~".
    const size_t at = text.find('@');
    return text.size() <= LongestEmail && at != std::string::npos && at > 0 && at + 1 < text.size() &&
           text.find('@', at + 1) == std::string::npos &&
           std::ranges::all_of(text, [](char c) { return c > ' ' && c <= '~' && c != '|'; });
}

std::string Small(std::string text)
{
    // Only A to Z change, whatever the locale. Accounts are found by the small form, so each
    // address from outside has to pass through here before it is compared or hashed.
    std::ranges::transform(text, text.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? c - 'A' + 'a' : c; });
    return text;
}

// Nothing else holds for a session that has ended; what it owns stays its own.
void EndSessions(Connection& db, const std::string& userId, long long lastUsed)
{
    // The sessions go last, because the first two statements find their rows through them. The
    // limit is inclusive: the largest number ends all sessions of the user, an older time only
    // those unused since.
    for (const char* statement :
         {"DELETE FROM writes WHERE session IN (SELECT hash FROM sessions WHERE user_id = :id AND used <= :last)",
          "DELETE FROM copy_reads WHERE session IN (SELECT hash FROM sessions WHERE user_id = :id AND used <= :last)",
          "DELETE FROM sessions WHERE user_id = :id AND used <= :last"})
        Change(db, statement, userId, lastUsed);
}

} // namespace

Response Accounts::SignIn(const Request& request)
{
    const Record record = ParseRecord(request.body);
    const std::string email = Small(TextOf(record, "email")), password = TextOf(record, "password");
    if (!IsEmail(email))
        throw Refusal(400, "email");
    if (CharactersOf(password) < ShortestPassword)
        throw Refusal(400, "password");
    if (record.value("create", Record(false)) == true)
        return Create(email, password);

    // The database needn't know who failed, only whether it is the same one.
    const std::string account = HashOf(email), address = HashOf(request.address), pair = account + address;
    // Checked before the slow password hash. After five failures of a pair the sixth try is
    // refused here; refused tries aren't recorded, so the way is free again once enough failures
    // are 15 minutes old.
    CheckFailures(pair, FailuresOfPair);
    CheckFailures(account, FailuresOfOne);
    CheckFailures(address, FailuresOfOne);

    std::string hash;
    m_Database.Read("password", [&](Connection& db) {
        Find(db, "SELECT password FROM accounts WHERE email = :email", std::tie(hash), email);
    });
    // An unknown address takes as long as a known one, and gets the same answer.
    static const std::string nobodys = HashOfPassword(NewSecret());
    // IsPassword has to stand first: with hash.empty() in front, && would skip the slow work for
    // unknown addresses.
    if (IsPassword(password, hash.empty() ? nobodys : hash) && !hash.empty())
        return TokenFor(email);

    m_Database.Write("failed sign-in", [&](Connection& db) {
        const long long now = Seconds(m_Clock), old = now - FailuresCountFor;
        for (const std::string& who : {pair, account, address})
            Change(db, "INSERT INTO failed_sign_ins(who, at) VALUES(:who, :at)", who, now);
        // Removes just what CheckFailures no longer counts: it asks for times after the limit, and
        // this takes those up to it.
        Change(db, "DELETE FROM failed_sign_ins WHERE at <= :old", old);
    });
    throw Refusal(401, "email or password");
}

void Accounts::CheckFailures(const std::string& who, long long allowed)
{
    const long long since = Seconds(m_Clock) - FailuresCountFor;
    long long failures = 0;
    m_Database.Read("failed sign-ins", [&](Connection& db) {
        Find(db, "SELECT COUNT(*) FROM failed_sign_ins WHERE who = :who AND at > :since", std::tie(failures), who,
             since);
    });
    if (failures >= allowed)
        throw Refusal(429, "too many failures");
}

Response Accounts::Create(const std::string& email, const std::string& password)
{
    const std::string hash = HashOfPassword(password), userId = NewSecret().substr(0, 32);
    // The insert itself finds out whether the address is taken. Of two simultaneous requests for
    // one address, the second changes no row and is answered with 409.
    const bool created = m_Database.Write("new account", [&](Connection& db) {
        return Change(db,
                      "INSERT INTO accounts(email, user_id, password, changes) VALUES(:email, :id, :password, 0) "
                      "ON CONFLICT(email) DO NOTHING",
                      email, userId, hash) == 1;
    });
    if (!created)
        throw Refusal(409, "account exists");
    return TokenFor(email);
}

std::string Accounts::NewPassword(const std::string& address)
{
    const std::string email = Small(address), password = NewSecret().substr(0, NewPasswordLength),
                      hash = HashOfPassword(password), account = HashOf(email);
    m_Database.Write("new password", [&](Connection& db) {
        // The update doubles as the test for the account; it comes first, so nothing else has been
        // changed when it throws.
        if (Change(db, "UPDATE accounts SET password = :password WHERE email = :email", hash, email) != 1)
            throw std::runtime_error("there is no account of this address");
        std::string userId;
        Find(db, "SELECT user_id FROM accounts WHERE email = :email", std::tie(userId), email);
        EndSessions(db, userId, std::numeric_limits<long long>::max());
        // A token not yet traded in would otherwise still open a session after the change.
        Change(db, "DELETE FROM id_tokens WHERE email = :email", email);
        // The first 64 characters match both the account's own rows and its pairs with addresses.
        // Rows that count an address alone remain.
        Change(db, "DELETE FROM failed_sign_ins WHERE SUBSTR(who, 1, 64) = :account", account); // from everywhere
    });
    return password;
}

Response Accounts::TokenFor(const std::string& email)
{
    const std::string token = NewSecret(), hash = HashOf(token);
    const long long now = Seconds(m_Clock), ends = now + TokenHolds;
    m_Database.Write("new ID token", [&](Connection& db) {
        Change(db, "INSERT INTO id_tokens(hash, email, ends) VALUES(:hash, :email, :ends)", hash, email, ends);
        // Tokens that nobody traded in are cleared away whenever a new one is made.
        Change(db, "DELETE FROM id_tokens WHERE ends <= :now", now);
    });
    return {200, Json{{"idToken", token}}.dump()};
}

Response Accounts::OpenSession(const Request& request)
{
    const std::string token = HashOf(TextOf(ParseRecord(request.body), "idToken"));
    const std::string session = NewSecret(), hash = HashOf(session);
    const long long now = Seconds(m_Clock), tooOld = now - SessionHolds;
    std::string email, userId;
    m_Database.Write("new session", [&](Connection& db) {
        // Whoever changes the row first has used the token.
        if (Change(db, "UPDATE id_tokens SET ends = 0 WHERE hash = :hash AND ends > :now", token, now) != 1)
            throw Refusal(401, "ID token");
        // The used token's row must still be there, as it leads to the account; it is deleted only
        // afterwards.
        Find(db,
             "SELECT accounts.email, user_id FROM accounts, id_tokens WHERE accounts.email = id_tokens.email AND hash "
             "= :hash",
             std::tie(email, userId), token);
        Change(db, "DELETE FROM id_tokens WHERE hash = :hash", token);
        // Only sessions past their year go; those on the user's other devices stay.
        EndSessions(db, userId, tooOld);
        Change(db, "INSERT INTO sessions(hash, user_id, used) VALUES(:hash, :id, :now)", hash, userId, now);
    });
    const std::string name = email.substr(0, email.find('@'));
    return {200, Json{{"userId", userId}, {"displayName", name}, {"email", email}, {"session", session}}.dump()};
}

Response Accounts::CloseSession(const Request& request)
{
    // Refuses with 401 if there is no session to close.
    const Session session = SessionOf(request);
    m_Database.Write("sign-out", [&](Connection& db) {
        for (const char* statement :
             {"DELETE FROM writes WHERE session = :hash", "DELETE FROM copy_reads WHERE session = :hash",
              "DELETE FROM sessions WHERE hash = :hash"})
            Change(db, statement, session.hash);
    });
    return {200, "{}"};
}

Session Accounts::SessionOf(const Request& request)
{
    std::optional<Session> session = FindSession(request);
    if (!session)
        throw Refusal(401, "session");
    return *std::move(session);
}

std::string Accounts::EmailOf(const Request& request)
{
    std::string email;
    // Unlike SessionOf it doesn't refuse: a request without a valid session gets the empty text.
    if (const std::optional<Session> session = FindSession(request))
        m_Database.Read("account", [&](Connection& db) {
            Find(db, "SELECT email FROM accounts WHERE user_id = :id", std::tie(email), session->userId);
        });
    return email;
}

std::optional<Session> Accounts::FindSession(const Request& request)
{
    constexpr std::string_view Scheme = "Bearer ";
    const std::string header = request.Header("authorization");
    if (!header.starts_with(Scheme))
        return {};

    Session session{HashOf(header.substr(Scheme.size())), ""};
    const long long now = Seconds(m_Clock), oldest = now - SessionHolds;
    long long used = 0;
    const bool known = m_Database.Read("session", [&](Connection& db) {
        return Find(db, "SELECT user_id, used FROM sessions WHERE hash = :hash AND used > :oldest",
                    std::tie(session.userId, used), session.hash, oldest);
    });
    if (!known)
        return {};
    // Noted at most once a day, which spares a write on most requests of a busy session. A use 23
    // hours after the noted one leaves no trace, so the year may end up to a day early.
    if (now - used >= Day)
        m_Database.Write("session in use", [&](Connection& db) {
            Change(db, "UPDATE sessions SET used = :now WHERE hash = :hash", now, session.hash);
        });
    return session;
}

} // namespace server
