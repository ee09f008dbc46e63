#include "server/ServerTest.h"

#include <fstream>
#include <iterator>
#include <random>
#include <sqlite3.h>

namespace
{

class Protocol : public ServerTest
{
protected:
    // The rows of a table, a line each.
    std::string Rows(const std::string& query)
    {
        sqlite3* db = nullptr;
        sqlite3_open((m_Folder / "server.db").c_str(), &db);
        std::string rows;
        const auto add = [](void* text, int count, char** values, char**) {
            for (int i = 0; i < count; ++i)
                *static_cast<std::string*>(text) += std::string(i ? "|" : "") + values[i];
            *static_cast<std::string*>(text) += "\n";
            return 0;
        };
        sqlite3_exec(db, query.c_str(), add, &rows, nullptr);
        sqlite3_close(db);
        return rows;
    }

    Client m_Client{m_Server->Address()};
};

TEST_F(Protocol, EventsCountOnceAndKeepTheirParameters)
{
    const std::string first = R"({"installation":"i","first":1,"events":[
        {"name":"sys_opt","time":5,"parameters":{"player_id":"p","player_level":3,"function":null}},
        {"name":"sys_battle","time":6,"parameters":{"z":1.0,"a":2}}]})";
    const std::string second = R"({"installation":"i","first":2,"events":[
        {"name":"again","time":6,"parameters":{}}, {"name":"sys_ad","time":7,"parameters":{"x":"ä"}}]})";
    for (const std::string& batch : {first, first, second})
        EXPECT_EQ(m_Client.Send("POST", "/events", batch).status, 200);
    for (const char* broken :
         {"{}", R"({"installation":"i","first":9,"events":7})", R"({"installation":"i","first":0,"events":[]})",
          R"({"installation":"i","first":9,"events":[{"name":"a","time":1,"parameters":{"x":[]}}]})"})
        EXPECT_EQ(m_Client.Send("POST", "/events", broken).status, 400) << broken;
    EXPECT_EQ(Rows("SELECT number, at, name, parameters FROM events ORDER BY number"),
              "1|5|sys_opt|{\"player_id\":\"p\",\"player_level\":3,\"function\":null}\n"
              "2|6|sys_battle|{\"z\":1.0,\"a\":2}\n"
              "3|7|sys_ad|{\"x\":\"ä\"}\n");
}

TEST_F(Protocol, NobodyGetsMoreThanHisShare)
{
    for (int i = 0; i < 60; ++i)
        EXPECT_NE(m_Client.TokenOf("anna"), "");
    EXPECT_EQ(m_Client.Send("POST", "/api/token", R"({"userId":"anna"})").status, 429);
    for (int i = 0; i < 100; ++i)
        EXPECT_NE(m_Client.TokenOf("NotLogin"), "") << "who knows how many they are";
    for (int i = 0; i < 1200 - 161; ++i)
        m_Client.Send("POST", "/events", "{}");
    EXPECT_EQ(m_Client.Send("POST", "/events", "{}").status, 429);
    Wait(60);
    EXPECT_NE(m_Client.TokenOf("anna"), "");
}

TEST_F(Protocol, LongBodiesAreRefused)
{
    m_Client.CreateAccount("a@example.org");
    const std::string text(1'000'000, 'x');
    EXPECT_EQ(m_Client.Write("PUT", "{\"a\":\"" + text + "\"}", 1).status, 200);
    EXPECT_EQ(m_Client.Read("a").body.size(), text.size() + 2);
    const auto refused = [](const Client::Answer& answer) { return answer.status == 413 || answer.status == 0; };
    EXPECT_TRUE(refused(m_Client.Write("PUT", "{\"a\":\"" + text + text + text + "\"}", 2)));
    EXPECT_TRUE(refused(m_Client.Send("POST", "/api/token", "{\"userId\":\"" + text + "\"}")));

    const std::string bomb = Json{{"userId", "anna"}, {"userName", text + text}}.dump();
    EXPECT_EQ(m_Client
                  .Send("POST", "/api/submit-level", Json{{"data", Pack(bomb)}}.dump(),
                        {{"x-auth-token", m_Client.TokenOf("anna")}, {"x-user-id", "anna"}})
                  .status,
              400);
}

TEST_F(Protocol, WithACertificateItSpeaksNothingButTls)
{
    const std::string key = m_Folder / "key.pem", certificate = m_Folder / "certificate.pem";
    const std::string make = "openssl req -x509 -newkey rsa:2048 -nodes -days 2 -subj /CN=server -addext "
                             "subjectAltName=IP:127.0.0.1 -keyout " +
                             key + " -out " + certificate + " 2>/dev/null";
    ASSERT_EQ(std::system(make.c_str()), 0);
    const auto content = [](const std::string& file) {
        std::ifstream stream(file);
        return std::string(std::istreambuf_iterator<char>(stream), {});
    };
    m_Options.certificate = content(certificate);
    m_Options.key = content(key);
    Restart();

    const std::string address = m_Server->Address();
    EXPECT_NE(Client(address, certificate).TokenOf("anna"), "");
    EXPECT_EQ(Client(address).Send("GET", "/health").status, 0) << "nobody vouches for it";
    EXPECT_EQ(Client("http" + address.substr(5)).Send("GET", "/health").status, 0);
}

TEST_F(Protocol, DamagedRequestsHarmNothing)
{
    m_Client.CreateAccount("a@example.org");
    m_Client.Write("PUT", R"({"a":1})", 1);
    const std::string packed = Pack(R"({"userId":"anna","goldCup":5,"userName":"Anna","kingLv":1})");
    const std::string token = m_Client.TokenOf("anna");
    const std::pair<std::string, std::string> requests[] = {
        {"/api/submit-level", Json{{"data", packed}}.dump()},
        {"/api/token", R"({"userId":"anna"})"},
        {"/session", R"({"idToken":"0123456789abcdef"})"},
        {"/events", R"({"installation":"i","first":1,"events":[{"name":"a","time":1,"parameters":{"x":1}}]})"},
        {"/users/" + m_Client.userId, R"({"b":{"c":[1,"2"]},"d":"e"})"}};

    std::mt19937 chance(3);
    for (int i = 0; i < 3000; ++i) {
        auto [path, body] = requests[chance() % std::size(requests)];
        for (unsigned damages = 1 + chance() % 3; damages > 0; --damages) {
            const size_t at = chance() % (body.size() + 1);
            if (chance() % 3 == 0)
                body.erase(at, chance() % 8);
            else if (chance() % 2 == 0)
                body.insert(at, 1, static_cast<char>(chance()));
            else if (at < body.size())
                body[at] = static_cast<char>(chance());
        }
        Wait(i % 25 == 0 ? 60 : 0);
        const bool copy = path.starts_with("/users/");
        const long status = m_Client
                                .Send(copy ? "PATCH" : "POST", path, body,
                                      {{"Authorization", "Bearer " + m_Client.session},
                                       {"X-Write-Number", "2"},
                                       {"x-auth-token", token},
                                       {"x-user-id", "anna"}})
                                .status;
        EXPECT_TRUE(status == 200 || (status >= 400 && status < 500)) << status << " " << body;
    }
    EXPECT_EQ(m_Client.Read("a").body, "1");
    EXPECT_EQ(Logged(), "");
}

} // namespace
