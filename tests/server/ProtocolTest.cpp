#include "driver/Damage.h"
#include "driver/LongRun.h"
#include "driver/OwnCertificate.h"
#include "server/ServerTest.h"

#include <netinet/in.h>
#include <poll.h>
#include <random>
#include <sys/socket.h>
#include <unistd.h>

namespace
{

using namespace std::chrono_literals;

class Protocol : public ServerTest
{
protected:
    // Sends these bytes and nothing more. 0: no answer came in time, or none at all.
    int StatusOf(const std::string& request, std::chrono::milliseconds patience)
    {
        const std::string url = m_Server->Address();
        const int connection = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        address.sin_port = htons(static_cast<uint16_t>(std::stoi(url.substr(url.rfind(':') + 1))));
        EXPECT_EQ(connect(connection, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
        send(connection, request.data(), request.size(), MSG_NOSIGNAL);
        pollfd answered{connection, POLLIN, 0};
        char answer[13] = ""; // "HTTP/1.1 200"
        if (poll(&answered, 1, static_cast<int>(patience.count())) == 1)
            recv(connection, answer, sizeof answer - 1, 0);
        close(connection);
        return std::string_view(answer).starts_with("HTTP/1.") ? std::atoi(answer + 9) : 0;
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

    // After a season they go, a portion with each batch that comes.
    const std::string third = R"({"installation":"i","first":4,"events":[{"name":"later","time":8,"parameters":{}}]})";
    const std::string other = R"({"installation":"j","first":1,"events":[{"name":"other","time":9,"parameters":{}}]})";
    Wait(50 * 86400);
    m_Client.Send("POST", "/events", third);
    EXPECT_EQ(Rows("SELECT COUNT(*) FROM events"), "4\n");
    Wait(41 * 86400);
    m_Client.Send("POST", "/events", other);
    EXPECT_EQ(Rows("SELECT name FROM events ORDER BY at"), "later\nother\n");
}

TEST_F(Protocol, ADayHasRoomForSoManyEventsOfAnAddress)
{
    const std::string event = R"({"name":"a","time":1,"parameters":{}})";
    std::string events = event;
    for (int i = 1; i < 1500; ++i)
        events += "," + event;
    int batches = 0;
    const auto send = [&](Client& client) {
        const std::string installation = std::string(96, 'i') + std::to_string(1000 + batches++);
        return client
            .Send("POST", "/events",
                  R"({"installation":")" + installation + R"(","first":1,"events":[)" + events + "]}")
            .status;
    };
    const auto kept = [this] { return std::stoi(Rows("SELECT COUNT(*) FROM events")) / 1500; };
    for (int i = 0; i < 60; ++i)
        ASSERT_EQ(send(m_Client), 200) << "or it would come again";
    const int full = kept();
    EXPECT_GT(full, 40);
    EXPECT_LT(full, 60);
    Client other(m_Server->Address(), "", "127.0.0.2");
    send(other);
    EXPECT_EQ(kept(), full + 1);
    Wait(86400);
    send(m_Client);
    EXPECT_EQ(kept(), full + 2);
}

TEST_F(Protocol, NobodyGetsMoreThanHisShare)
{
    for (int i = 0; i < 60; ++i)
        EXPECT_NE(m_Client.TokenOf("anna"), "");
    EXPECT_EQ(m_Client.Send("POST", "/api/token", R"({"userId":"anna"})").status, 429);
    for (int i = 0; i < 100; ++i)
        EXPECT_NE(m_Client.TokenOf("NotLogin"), "") << "who knows how many they are";
    for (int i = 0; i < 1200 - 161; ++i)
        m_Client.Send("GET", "/nothing");
    EXPECT_EQ(m_Client.Send("GET", "/nothing").status, 429);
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

    // A copy as a whole has no more room than one request.
    EXPECT_EQ(m_Client.Write("PATCH", "{\"b\":\"" + text + "\"}", 3).status, 200);
    EXPECT_EQ(m_Client.Write("PATCH", "{\"c\":\"" + text + "\"}", 4).status, 413);
    EXPECT_EQ(m_Client.Write("PATCH", "{\"a\":\"" + text + "\"}", 5).status, 200) << "in place of another";
    EXPECT_EQ(m_Client.Write("PATCH", R"({"a":null})", 6).status, 200);
    EXPECT_EQ(m_Client.Write("PATCH", "{\"c\":\"" + text + "\"}", 7).status, 200);
    EXPECT_EQ(m_Client.Read().body.size(), 2 * (text.size() + 7) + 1);

    const std::string bomb = Json{{"userId", "anna"}, {"userName", text + text}}.dump();
    EXPECT_EQ(m_Client
                  .Send("POST", "/api/submit-level", Json{{"data", Pack(bomb)}}.dump(),
                        {{"x-auth-token", m_Client.TokenOf("anna")}, {"x-user-id", "anna"}})
                  .status,
              400);
}

TEST_F(Protocol, WithACertificateItSpeaksNothingButTls)
{
    const OwnCertificate certificate(m_Folder);
    m_Options.certificate = certificate.text;
    m_Options.key = certificate.key;
    Restart();

    const std::string address = m_Server->Address();
    EXPECT_NE(Client(address, certificate.file).TokenOf("anna"), "");
    EXPECT_EQ(Client(address).Send("GET", "/health").status, 0) << "nobody vouches for it";
    Client old(address, certificate.file);
    old.SpeakOldTls();
    EXPECT_EQ(old.Send("GET", "/health").status, 0);
    EXPECT_EQ(Client("http" + address.substr(5)).Send("GET", "/health").status, 0);
}

// A few thousand; for a long run DAMAGED_REQUESTS tells how many, and DAMAGED_SEED which.
TEST_F(Protocol, DamagedRequestsHarmNothing)
{
    const int count = LongRun("DAMAGED_REQUESTS", 3000);
    std::mt19937 chance(static_cast<unsigned>(LongRun("DAMAGED_SEED", 3)));
    m_Client.CreateAccount("a@example.org");
    m_Client.Write("PUT", R"({"unharmed":1})", 1);

    const std::string copy = "PATCH /users/" + m_Client.userId;
    const std::string packed =
        Json{{"data", Pack(R"({"userId":"anna","goldCup":5,"userName":"Anna","kingLv":1})")}}.dump();
    const std::pair<std::string, std::string> requests[] = {
        {"POST /api/submit-level", packed},
        {"POST /api/token", R"({"userId":"anna"})"},
        {"POST /api/redeem-code", R"({"code":"ABC123"})"},
        {"GET /api/leaderboard?limit=7", ""},
        {"POST /session", R"({"idToken":"0123456789abcdef"})"},
        {"POST /events", R"({"installation":"i","first":1,"events":[{"name":"a","time":1,"parameters":{"x":1}}]})"},
        {copy, R"({"b":{"c":[1,"2"]},"d":"e"})"}};
    std::string headers;
    std::map<int, int> answers;
    for (int i = 0; i < count; ++i) {
        if (i % 50 == 0) { // before a limit or the token's end refuses everything
            Wait(60);
            headers = "Host: server\r\nAuthorization: Bearer " + m_Client.session +
                      "\r\nX-Write-Number: 2\r\nx-user-id: anna\r\nx-auth-token: " + m_Client.TokenOf("anna") + "\r\n";
        }
        auto [what, body] = requests[chance() % std::size(requests)];
        const bool onlyBody = chance() % 4 != 0;
        if (onlyBody)
            Damage(body, chance);
        std::string request =
            what + " HTTP/1.1\r\n" + headers + "Content-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
        if (!onlyBody)
            Damage(request, chance);
        const int status = StatusOf(request, onlyBody ? 10s : 20ms); // a damaged head may promise more
        ++answers[status];
        EXPECT_TRUE(status == 200 || (status >= 400 && status < 500) || (!onlyBody && (status == 0 || status == 505)))
            << status << " " << request;
    }
    EXPECT_EQ(m_Client.Read("unharmed").body, "1");
    EXPECT_EQ(Logged(), "");
    EXPECT_GT(answers[200], count / 10) << "most were refused before anybody read them";
}

} // namespace
