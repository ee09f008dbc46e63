/*
 * Keeps the signed-in user and his session in the installation's store and sends requests to the
 * server in his name. Enter trades an address and a password for an ID token, SignIn trades that
 * for a session, and Ask uses the session until a 401 or SignOut drops it. A stored session that
 * is not empty is what counts as being signed in. Sessions that were signed out wait in a list of
 * their own until the server has confirmed their end.
 */
#include "services/ServerAccounts.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/platform/Store.h"
#include "services/AccountPicker.h"
#include "services/GameServer.h"

#include <algorithm>
#include <stdexcept>

using engine::HttpRequest;
using engine::Json;
using engine::JsonText;
using engine::ParseJson;
using engine::Store;

namespace services
{
namespace
{

ServerAccounts s_ServerAccounts;

constexpr const char *IdKey = "Account.Id", *NameKey = "Account.Name", *EmailKey = "Account.Email",
                     *SessionKey = "Account.Session", *WritesKey = "Account.Writes",
                     *ConfirmedKey = "Account.Confirmed", *EndedKey = "Account.Ended", *KnownKey = "Account.Known";
constexpr double SignInSeconds = 30; // the player waits behind an overlay

std::string TextOf(const char* key)
{
    const std::string* text = Store::Installation().Get<std::string>(key);
    return text ? *text : "";
}

std::vector<std::string> ListOf(const char* key)
{
    // Whatever parses to something other than an array counts as an empty list, so callers need no
    // check of their own.
    const Json list = ParseJson(TextOf(key), false);
    return list.is_array() ? list.get<std::vector<std::string>>() : std::vector<std::string>();
}

void SaveList(const char* key, const std::vector<std::string>& list)
{
    Store::Installation().Set(key, JsonText(list));
    Store::Save();
}

std::string BearerOf(const std::string& session)
{
    return "Authorization: Bearer " + session;
}

HttpRequest::Message MessageOf(std::string method, const std::string& path, std::string body)
{
    // Throws before anything is sent. SignOut and EndOldSessions look at the address first,
    // because they start EndSession without waiting for it.
    if (GameServer::Address().empty())
        throw std::runtime_error("there is no server");
    return {std::move(method), GameServer::Address() + path, {"Content-Type: application/json"}, std::move(body)};
}

Json RecordOf(const HttpRequest::Reply& reply)
{
    const Json record = ParseJson(reply.body, false);
    // A refusal is thrown with the server's own message if its body has one, otherwise with the
    // error of the request. A success without a JSON object counts as a failure too, so callers
    // can read fields at once.
    if (!reply.IsSuccess()) {
        const bool isExplained = record.is_object() && record.value("message", Json()).is_string();
        throw std::runtime_error(isExplained ? record["message"].get<std::string>() : reply.error);
    }
    if (!record.is_object())
        throw std::runtime_error("the server's answer is none");
    return record;
}

// Numbers rise over restarts too. Only the end of each hundred is saved; a killed game leaves out the rest of it.
int64_t NextWriteNumber()
{
    constexpr int64_t Block = 100;
    static std::string s_Session;
    static int64_t s_Next = 0, s_End = 0;
    // The first call of a session saves 101 and hands out 1; if the game is killed after 5, the
    // next start goes on at 101. The end is saved before any number of its block is used, so none
    // comes twice. Another session reads the store anew, where SignIn has removed the number, and
    // begins at 1.
    if (s_Session != TextOf(SessionKey) || s_Next == s_End) {
        s_Session = TextOf(SessionKey);
        const int64_t* saved = Store::Installation().Get<int64_t>(WritesKey);
        s_Next = saved ? *saved : 1;
        s_End = s_Next + Block;
        Store::Installation().Set(WritesKey, s_End);
        Store::Save();
    }
    return s_Next++;
}

// The last write that the server has confirmed. A server that no longer knows it was put back to a backup.
int64_t ConfirmedWrite()
{
    const int64_t* saved = Store::Installation().Get<int64_t>(ConfirmedKey);
    // 0 stands for none yet, and Ask sends its header only for a number above it.
    return saved ? *saved : 0;
}

void ForgetUser()
{
    // The known addresses and the ended sessions are left out on purpose: both must outlast the
    // user who signs out.
    for (const char* key : {IdKey, NameKey, EmailKey, SessionKey, WritesKey, ConfirmedKey})
        Store::Installation().Remove(key);
    Store::Save();
}

engine::Task<> EndSession(std::string session)
{
    HttpRequest::Message message = MessageOf("DELETE", "/session", "");
    message.headers.push_back(BearerOf(session));
    const HttpRequest::Reply reply = co_await HttpRequest::Send(message);
    // After any other failure the session stays in the list, and EndOldSessions tries it again.
    if (!reply.IsSuccess() && reply.status != 401) // then it had ended anyway
        co_return;
    // Read only now, after the wait, since other sign-outs may have changed the list in the
    // meantime.
    std::vector<std::string> ended = ListOf(EndedKey);
    std::erase(ended, session);
    SaveList(EndedKey, ended);
}

} // namespace

AccountService* AccountService::Current = &s_ServerAccounts;

engine::Task<std::string> ServerAccounts::CheckDependencies()
{
    co_return Available;
}

std::optional<User> ServerAccounts::CurrentUser() const
{
    if (TextOf(SessionKey).empty())
        return {};
    return User{TextOf(IdKey), TextOf(NameKey), TextOf(EmailKey)};
}

void ServerAccounts::LaunchSignIn(std::function<void(std::string)> success, std::function<void(std::string)> failure)
{
    AccountPicker::Open(std::move(success), std::move(failure));
}

engine::Task<ServerAccounts::Entered> ServerAccounts::Enter(Entry entry)
{
    // The empty result has status 0, the same as for a request without an answer.
    if (GameServer::Address().empty())
        co_return Entered();
    const Json asked = {{"email", entry.email}, {"password", entry.password}, {"create", entry.create}};
    HttpRequest::Message message = MessageOf("POST", "/signin", JsonText(asked));
    message.seconds = SignInSeconds;
    const HttpRequest::Reply reply = co_await HttpRequest::Send(message);
    Entered entered;
    entered.status = reply.status;
    const Json record = ParseJson(reply.body, false);
    const bool hasToken = record.is_object() && record.value("idToken", Json()).is_string();
    if (!reply.IsSuccess() || !hasToken) // who waits must hear of it, whatever came
        co_return entered;
    entered.idToken = record["idToken"].get<std::string>();

    // The address moves to the front and stands there once: with a and b known, entering b gives
    // b, a.
    std::vector<std::string> known = KnownAddresses();
    std::erase(known, entry.email);
    known.insert(known.begin(), entry.email);
    SaveList(KnownKey, known);
    co_return entered;
}

std::vector<std::string> ServerAccounts::KnownAddresses()
{
    return ListOf(KnownKey);
}

engine::Task<std::optional<User>> ServerAccounts::SignIn(std::string idToken)
{
    const Json asked = {{"idToken", idToken}};
    HttpRequest::Message message = MessageOf("POST", "/session", JsonText(asked));
    message.seconds = SignInSeconds;
    const HttpRequest::Reply reply = co_await HttpRequest::Send(message);
    const Json record = RecordOf(reply);
    // All fields are read before anything stored is touched. A field that is missing throws here
    // and leaves the present user signed in.
    const User user{record.at("userId"), record.at("displayName"), record.at("email")};
    const std::string session = record.at("session");

    // This must come before the new values are set, because SignOut forgets the stored user. It
    // also puts the old session in the list of those to end.
    if (!TextOf(SessionKey).empty())
        SignOut();
    Store& store = Store::Installation();
    store.Set(IdKey, user.id);
    store.Set(NameKey, user.displayName);
    store.Set(EmailKey, user.email);
    store.Set(SessionKey, session);
    // Write numbers belong to one session, so the new one must not inherit them.
    store.Remove(WritesKey);
    store.Remove(ConfirmedKey);
    Store::Save();
    co_return user;
}

void ServerAccounts::SignOut()
{
    // Copied first, since ForgetUser removes it from the store while the list and the request
    // still need it. Without an address the session just waits in the list.
    const std::string session = TextOf(SessionKey);
    if (session.empty())
        return;
    std::vector<std::string> ended = ListOf(EndedKey);
    ended.push_back(session);
    const Store::Hold together;
    SaveList(EndedKey, ended);
    ForgetUser();
    if (!GameServer::Address().empty())
        EndSession(session);
}

void ServerAccounts::EndOldSessions()
{
    if (GameServer::Address().empty())
        return;
    for (const std::string& session : ListOf(EndedKey))
        EndSession(session);
}

std::vector<std::string> ServerAccounts::SessionHeader()
{
    const std::string session = TextOf(SessionKey);
    return session.empty() ? std::vector<std::string>() : std::vector{BearerOf(session)};
}

engine::Task<HttpRequest::Reply> ServerAccounts::Ask(std::string method, std::string path, std::string body)
{
    // This copy is compared with the store after the wait, for the user may have changed by then.
    const std::string session = TextOf(SessionKey);
    if (session.empty())
        throw std::runtime_error("nobody is signed in");
    // A write of {} takes a number like any other, but it changes nothing and so never becomes the
    // confirmed write.
    const bool writes = method != "GET", changes = writes && body != "{}";
    // True for a path of two parts: in /a/b both searches find the second slash, in /a/b/c they
    // find different ones, and in /a the first finds none.
    const bool isWhole = path.find('/', 1) == path.rfind('/');
    const int64_t number = writes ? NextWriteNumber() : 0;
    HttpRequest::Message message = MessageOf(std::move(method), path, std::move(body));
    message.headers.push_back(BearerOf(session));
    if (writes)
        message.headers.push_back("X-Write-Number: " + std::to_string(number));
    if (writes && ConfirmedWrite() > 0)
        message.headers.push_back("X-Confirmed-Write: " + std::to_string(ConfirmedWrite()));
    message.seconds = SignInSeconds; // callers have limits of their own
    const HttpRequest::Reply reply = co_await HttpRequest::Send(message);
    // A late 401 for an earlier session must not sign out whoever has signed in since.
    if (reply.status == 401 && session == TextOf(SessionKey)) {
        engine::Log::Info("The server has ended the session.");
        ForgetUser();
    }
    // Both are saved with whatever follows from the answer.
    if (reply.IsSuccess() && session == TextOf(SessionKey)) {
        // The answer {} is the server's confirmation; ServerDatabase's Write goes by the same
        // mark. Reading a whole copy drops the number instead, so that the next write does not
        // claim one which this copy may lack.
        if (changes && reply.body == "{}")
            Store::Installation().Set(ConfirmedKey, number);
        else if (!writes && isWhole) // whatever that copy lacks, he goes on from it
            Store::Installation().Remove(ConfirmedKey);
    }
    co_return reply;
}

} // namespace services
