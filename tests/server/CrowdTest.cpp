// One address does its worst, and others come in all the same.

#include "server/Patience.h"
#include "server/ServerTest.h"

#include <array>
#include <netinet/in.h>
#include <poll.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

namespace
{

using namespace std::chrono_literals;

class Crowd : public ServerTest
{
protected:
    // So many create an account at the same moment, and then something else happens. Answers with what they got.
    std::map<long, int> CreateAccounts(int count, const std::function<void()>& meanwhile)
    {
        // Copied before the threads start, since meanwhile may end the server and m_Server would
        // then be empty.
        const std::string address = m_Server->Address();
        std::vector<std::thread> threads;
        std::mutex mutex;
        std::map<long, int> answers;
        for (int i = 0; i < count; ++i)
            threads.emplace_back([&, i] {
                // A different address for each thread, so that none is refused because the account
                // exists.
                const Json account{
                    {"email", std::to_string(i) + "@x.org"}, {"password", "a good password"}, {"create", true}};
                Client client(address);
                const long status = client.Send("POST", "/signin", account.dump()).status;
                const std::lock_guard lock(mutex);
                ++answers[status];
            });
        // Gives the requests time to arrive and queue up before something else happens. It is a
        // matter of timing, so the tests expect ranges and no exact numbers.
        std::this_thread::sleep_for(20ms);
        meanwhile();
        // All threads have to end before the return, since they write to the local variables here.
        for (std::thread& thread : threads)
            thread.join();
        return answers;
    }
};

TEST_F(Crowd, AnAddressHasSoManyConnections)
{
    // The test opens 600 sockets on top of what the process already uses, so the soft limit is
    // raised as far as allowed. It stays raised for the tests that follow.
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);

    const std::string url = m_Server->Address();
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(static_cast<uint16_t>(std::stoi(url.substr(url.rfind(':') + 1))));
    std::vector<pollfd> connections;
    for (int i = 0; i < 600; ++i) {
        connections.push_back({socket(AF_INET, SOCK_STREAM, 0), POLLIN, 0});
        ASSERT_EQ(connect(connections.back().fd, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
    }
    EXPECT_EQ(Client(url, "", "127.0.0.2").Send("GET", "/health").status, 200);
    std::this_thread::sleep_for(100ms);
    // Nothing was sent, so a socket reports an event only because the server has closed it: 100 of
    // 600 are closed, and 500 remain. The timeout of 0 makes poll count without waiting.
    EXPECT_EQ(poll(connections.data(), connections.size(), 0), 100) << "are closed";
    for (const pollfd& connection : connections)
        close(connection.fd);
}

TEST_F(Crowd, AnAddressHasSoManyPlacesInTheQueue)
{
    // Not const, because reading a status that nobody got adds it with 0.
    std::map<long, int> answers = CreateAccounts(60, [this] {
        Client elsewhere(m_Server->Address(), "", "127.0.0.2");
        EXPECT_NE(elsewhere.SignIn("anna@x.org", "a good password", true), "");
    });
    EXPECT_GE(answers[200], 10);
    EXPECT_GE(answers[503], 20);
    // Everyone gets either an account or a clear refusal, and no other status occurs.
    EXPECT_EQ(answers[200] + answers[503], 60);
}

TEST_F(Crowd, WhoStillWaitsWhenTheServerEndsGetsNothing)
{
    EXPECT_LT(CreateAccounts(10, [this] { m_Server.reset(); })[200], 8);
}

TEST_F(Crowd, AProxySaysWhoComes)
{
    m_Options.isBehindProxy = true;
    Restart();
    Client client(m_Server->Address());
    // An empty object is no valid event, so 400 means that the request got past the limit, and 429
    // that it did not.
    const auto status = [&](const std::string& forwarded) {
        return client.Send("POST", "/events", "{}", {{"X-Forwarded-For", forwarded}}).status;
    };
    for (int i = 0; i < 1200; ++i)
        status("2001:db8:0:1::1");
    // Only the first 64 bits of an IPv6 address count, here 2001:db8:0:1, so another address in
    // the same network shares the limit.
    EXPECT_EQ(status("2001:db8:0:1:2:3:4:5"), 429) << "the same home";
    // The last entry of the header decides. What stands before it can be sent by the client itself
    // and does not help him.
    EXPECT_EQ(status("10.0.0.2, 2001:db8:0:1::1"), 429) << "he says so himself";
    EXPECT_EQ(status("2001:db8:0:1::1, 10.0.0.2"), 400);
    EXPECT_EQ(status("2001:db8:0:2::1"), 400);
    EXPECT_EQ(client.Send("GET", "/health", "", {{"X-Forwarded-For", "2001:db8:0:1::1"}}).status, 200)
        << "those who fight leave the others their room";
}

TEST(Patience, EndsSoonerForStrangersAndInACrowd)
{
    std::array<std::array<int, 2>, 4> pairs{};
    for (auto& pair : pairs)
        ASSERT_EQ(socketpair(AF_UNIX, SOCK_STREAM, 0, pair.data()), 0);
    const auto [isNew, isKnown, asks, last] = std::array{pairs[0][0], pairs[1][0], pairs[2][0], pairs[3][0]};
    // Shows the state from the other end of each pair, in the order new, known, asking, last.
    // Nothing is ever written, so an event there means that the connection was cut off.
    const auto open = [&] {
        std::string all;
        for (const auto& pair : pairs) {
            pollfd other{pair[1], POLLIN, 0};
            all += poll(&other, 1, 0) == 0 ? 'o' : '-';
        }
        return all;
    };

    server::Patience patience(3);
    const auto now = server::Patience::Time::now();
    patience.Await(isNew);
    for (const int socket : {isKnown, asks}) {
        patience.Await(socket);
        patience.HasAsked(socket);
    }
    // Waits for a second request, while asks is still owed the answer to its first. That
    // difference decides who can be cut off.
    patience.Await(isKnown);
    patience.CutOff(now + 9s);
    EXPECT_EQ(open(), "oooo");
    // Twelve seconds are too long for one who has never asked, but not yet for one who has.
    patience.CutOff(now + 12s);
    EXPECT_EQ(open(), "-ooo");
    patience.Await(last);
    patience.HasAsked(last);
    // The time is the same as before, but there are four now, since a connection that was cut off
    // counts until it is forgotten. In a crowd the known one has to go as well.
    patience.CutOff(now + 12s);
    EXPECT_EQ(open(), "--oo") << "four are more than three";
    patience.CutOff(now + 1h);
    EXPECT_EQ(open(), "--oo") << "their answers are on the way";
    for (const auto& pair : pairs)
        for (const int socket : pair) {
            // Forgotten before it is closed, because the system may give the same number to the
            // next socket. The other ends were never awaited, so Forget has to accept unknown
            // sockets too.
            patience.Forget(socket);
            close(socket);
        }
}

} // namespace
