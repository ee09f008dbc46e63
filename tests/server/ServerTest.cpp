/*
 * Runs a real server inside the test process and talks to it over HTTP, as a device would. Each
 * request ends in Send; the account calls build on it and keep the user and session that
 * OpenSession got, which Write and Read need, so a session must be opened first. Ask adds the
 * game's wrapping: a token, a packed record, an unpacked answer. The fixture fills its options
 * once and builds each server from them, so database and clock outlive a Restart.
 */
#include "server/ServerTest.h"

#include <curl/curl.h>
#include <sqlite3.h>
#include <unistd.h>

using Corvane::StringCompressionHelper;

namespace
{

// Parses without exceptions: broken or empty text gives an empty object, so callers can ask for a
// value with a default.
Json RecordOf(const std::string& text)
{
    Json record = Json::parse(text, nullptr, false);
    return record.is_discarded() ? Json::object() : record;
}

} // namespace

Json Client::Answer::Record() const
{
    return RecordOf(body);
}

Client::Client(std::string address, std::string authority, std::string from)
    : m_Address(std::move(address)), m_Authority(std::move(authority)), m_From(std::move(from)),
      m_Curl(curl_easy_init())
{
}

Client::~Client()
{
    curl_easy_cleanup(m_Curl);
}

Client::Answer Client::Send(const std::string& method, const std::string& path, const std::string& body,
                            const Headers& headers)
{
    const std::string url = m_Address + path;
    Answer answer;
    const auto take = +[](char* data, size_t one, size_t count, void* text) {
        static_cast<std::string*>(text)->append(data, one * count);
        return one * count;
    };
    // An empty "Expect:" takes away the header curl may add to larger bodies, which would make it
    // wait for a go-ahead.
    curl_slist* lines = curl_slist_append(nullptr, "Expect:");
    for (const auto& [name, value] : headers)
        lines = curl_slist_append(lines, (name + ": " + value).c_str());
    // Forgets the options of the last request but keeps the connection open, so every option has
    // to be set again below.
    curl_easy_reset(m_Curl);
    curl_easy_setopt(m_Curl, CURLOPT_URL, url.c_str());
    // Otherwise curl would fold "/../" before the server sees it.
    curl_easy_setopt(m_Curl, CURLOPT_PATH_AS_IS, 1L);
    curl_easy_setopt(m_Curl, CURLOPT_CUSTOMREQUEST, method.c_str());
    // curl keeps only a pointer to the body, which must live until the request is done. The
    // explicit size lets zero bytes through. A body given with GET or DELETE is dropped.
    if (method != "GET" && method != "DELETE") {
        curl_easy_setopt(m_Curl, CURLOPT_POSTFIELDS, body.data());
        curl_easy_setopt(m_Curl, CURLOPT_POSTFIELDSIZE, static_cast<long>(body.size()));
    }
    curl_easy_setopt(m_Curl, CURLOPT_HTTPHEADER, lines);
    curl_easy_setopt(m_Curl, CURLOPT_TIMEOUT, 20L);
    curl_easy_setopt(m_Curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(m_Curl, CURLOPT_INTERFACE, m_From.c_str());
    if (!m_Authority.empty())
        curl_easy_setopt(m_Curl, CURLOPT_CAINFO, m_Authority.c_str());
    // Sets the lowest and the highest version in one value. OpenSSL refuses versions this old
    // above security level 0.
    if (m_SpeaksOldTls) {
        curl_easy_setopt(m_Curl, CURLOPT_SSLVERSION, 0L | CURL_SSLVERSION_TLSv1_0 | CURL_SSLVERSION_MAX_TLSv1_1);
        curl_easy_setopt(m_Curl, CURLOPT_SSL_CIPHER_LIST, "DEFAULT@SECLEVEL=0");
    }
    curl_easy_setopt(m_Curl, CURLOPT_WRITEFUNCTION, take);
    curl_easy_setopt(m_Curl, CURLOPT_WRITEDATA, &answer.body);
    // When the transfer fails the status stays 0, though part of a body may have come.
    if (curl_easy_perform(m_Curl) == CURLE_OK)
        curl_easy_getinfo(m_Curl, CURLINFO_RESPONSE_CODE, &answer.status);
    curl_slist_free_all(lines);
    return answer;
}

std::string Client::SignIn(const std::string& address, const std::string& password, bool create)
{
    const Json record{{"email", address}, {"password", password}, {"create", create}};
    return Send("POST", "/signin", record.dump()).Record().value("idToken", "");
}

// A refused sign-in blanks all three fields, so no earlier session stays in use.
void Client::OpenSession(const std::string& idToken)
{
    const Json opened = Send("POST", "/session", Json{{"idToken", idToken}}.dump()).Record();
    userId = opened.value("userId", "");
    session = opened.value("session", "");
    email = opened.value("email", "");
}

void Client::CreateAccount(const std::string& address)
{
    OpenSession(SignIn(address, "a good password", true));
}

Client::Answer Client::Write(const std::string& method, const std::string& copy, long long number)
{
    return Send(method, "/users/" + userId, copy,
                {{"Authorization", "Bearer " + session}, {"X-Write-Number", std::to_string(number)}});
}

Client::Answer Client::Read(const std::string& member)
{
    return Send("GET", "/users/" + userId + (member.empty() ? "" : "/" + member), "",
                {{"Authorization", "Bearer " + session}});
}

std::string Client::TokenOf(const std::string& player)
{
    return Send("POST", "/api/token", Json{{"userId", player}}.dump()).Record().value("token", "");
}

// Only a 200 is unpacked, and put back as plain JSON for Record(). Other answers keep their body
// as it came.
Client::Answer Client::Ask(const std::string& player, const std::string& path, const Json& record)
{
    Answer answer = Send("POST", path, Json{{"data", Pack(record.dump())}}.dump(),
                         {{"x-auth-token", TokenOf(player)}, {"x-user-id", player}});
    if (answer.status == 200)
        answer.body = Unpack(answer.body).dump();
    return answer;
}

Client::Answer Client::Submit(const std::string& player, long long trophies, long long kingLevel,
                              const std::string& name)
{
    return Ask(player, "/api/submit-level",
               {{"userId", player}, {"goldCup", trophies}, {"userName", name}, {"kingLv", kingLevel}});
}

std::string Pack(const std::string& text)
{
    return StringCompressionHelper::CompressStringFast(text);
}

Json Unpack(const std::string& envelope)
{
    return RecordOf(StringCompressionHelper::DecompressStringFast(RecordOf(envelope).value("data", "")));
}

ServerTest::ServerTest()
{
    // mkdtemp writes the folder's real name over the X's, so it needs a string it may change.
    std::string folder = (std::filesystem::temp_directory_path() / "corvane-server-XXXXXX").string();
    m_Folder = mkdtemp(folder.data());
    m_Options.database = "sqlite3://" + (m_Folder / "server.db").string();
    // Reads m_Now at each call, so Wait also moves the clock of a running server.
    m_Options.now = [this] { return std::chrono::system_clock::time_point(std::chrono::seconds(m_Now)); };
    m_Options.log = [this](const std::string& line) {
        const std::lock_guard lock(m_Mutex);
        m_Log += line + "\n";
    };
    Restart();
}

ServerTest::~ServerTest()
{
    // The server goes first: its log callback uses m_Mutex and m_Log, which are declared after it
    // and would be destroyed before it.
    m_Server.reset();
    std::filesystem::remove_all(m_Folder);
}

void ServerTest::Restart()
{
    // The old server must be gone before the new one opens the same database.
    m_Server.reset();
    m_Server = std::make_unique<server::Server>(m_Options);
}

std::string ServerTest::Logged()
{
    const std::lock_guard lock(m_Mutex);
    return m_Log;
}

// Opens a second connection to the server's file. Two rows of two columns come back as
// "a|b\nc|d\n".
std::string ServerTest::Rows(const std::string& statements)
{
    sqlite3* db = nullptr;
    sqlite3_open((m_Folder / "server.db").c_str(), &db);
    std::string rows;
    const auto add = [](void* text, int count, char** values, char**) {
        for (int i = 0; i < count; ++i)
            *static_cast<std::string*>(text) += std::string(i ? "|" : "") + values[i];
        *static_cast<std::string*>(text) += "\n";
        // Anything but 0 would make sqlite3_exec stop.
        return 0;
    };
    EXPECT_EQ(sqlite3_exec(db, statements.c_str(), add, &rows, nullptr), SQLITE_OK) << statements;
    sqlite3_close(db);
    return rows;
}
