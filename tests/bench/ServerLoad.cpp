// How the server does with a million players on its boards and 2,000 connections open:
//
//   build/game/tests/ServerLoad DATABASE SECONDS ADDRESS...
//
// fills the boards of an empty database first, through the servers' own tables. Start the servers before, at these
// addresses and on this database.

#include "compression/StringCompressionHelper.h"
#include "server/Database.h"

#include <algorithm>
#include <arpa/inet.h>
#include <atomic>
#include <chrono>
#include <cstdio>
#include <nlohmann/json.hpp>
#include <random>
#include <sys/epoll.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

using Corvane::StringCompressionHelper;
using Json = nlohmann::ordered_json;
using Time = std::chrono::steady_clock;

namespace
{

constexpr int Players = 1'000'000, Connections = 2000, Threads = 4;
constexpr double SubmitsEachSecond = 1100; // a little more than asked for

std::string PlayerOf(int number)
{
    return "player-" + std::to_string(number);
}

// Most earn little, a few much: 56,000 of them stand on the commonest score.
long long ScoreOf(std::mt19937& chance)
{
    return 1 + static_cast<long long>(std::exponential_distribution(1 / 17.0)(chance));
}

void Fill(const std::string& address)
{
    server::Database database(address, [](const std::string& line) { std::puts(line.c_str()); });
    const long long week = (std::time(nullptr) + 4 * 86400) / (7 * 86400);
    database.Write("players", [week](soci::session& db) {
        long long known = 0;
        server::Find(db, "SELECT COUNT(*) FROM scores", std::tie(known));
        if (known > 0)
            return;
        std::mt19937 chance(1);
        std::string player, publicId;
        long long board = 0, score = 0, since = 0;
        soci::statement insert =
            (db.prepare << "INSERT INTO scores(board, player, public_id, name, score, since) "
                           "VALUES(:board, :player, :id, 'Somebody', :score, :since)",
             soci::use(board), soci::use(player), soci::use(publicId), soci::use(score), soci::use(since));
        for (const long long each : {0LL, week - 1, week})
            for (int i = 0; i < Players; ++i) {
                player = PlayerOf(i);
                publicId = "public-" + player;
                board = each;
                score = ScoreOf(chance);
                since = ++known;
                insert.execute(true);
            }
        db << "INSERT INTO score_counts(board, score, players) SELECT board, score, COUNT(*) FROM scores GROUP BY "
              "board, score";
    });
}

struct Connection
{
    int socket = -1;
    std::string player, answer;
    Time::time_point next, sent;
    bool hasToken = false, waits = false;
};

struct Result
{
    std::vector<double> milliseconds; // of each request
    int submits = 0, failures = 0;
};

int Connect(const std::string& address, int number)
{
    const int connection = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in from{}, to{};
    from.sin_family = to.sin_family = AF_INET;
    from.sin_addr.s_addr = htonl(0x7F010000u + static_cast<unsigned>(number) + 1); // limits count by address
    to.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    to.sin_port = htons(static_cast<uint16_t>(std::stoi(address.substr(address.rfind(':') + 1))));
    if (bind(connection, reinterpret_cast<sockaddr*>(&from), sizeof from) != 0 ||
        connect(connection, reinterpret_cast<sockaddr*>(&to), sizeof to) != 0)
    {
        std::perror("connect");
        std::exit(1);
    }
    return connection;
}

void Post(Connection& connection, const std::string& path, const std::string& headers, const Json& record)
{
    const std::string body = record.dump();
    const std::string request = "POST " + path + " HTTP/1.1\r\nHost: server\r\n" + headers +
                                "Content-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
    connection.answer.clear();
    connection.waits = true;
    connection.sent = Time::now();
    if (send(connection.socket, request.data(), request.size(), MSG_NOSIGNAL) != static_cast<ssize_t>(request.size()))
        std::perror("send");
}

void SubmitScore(Connection& connection, std::mt19937& chance)
{
    const std::string token = Json::parse(connection.answer.substr(connection.answer.find("\r\n\r\n") + 4))["token"];
    const Json record{
        {"userId", connection.player}, {"goldCup", ScoreOf(chance)}, {"userName", "Somebody"}, {"kingLv", 3}};
    const std::string packed =
        StringCompressionHelper::ToBase64(StringCompressionHelper::BrotliCompressBytes(record.dump(), 1));
    Post(connection, "/api/submit-level", "x-auth-token: " + token + "\r\nx-user-id: " + connection.player + "\r\n",
         {{"data", packed}});
}

bool IsWhole(const std::string& answer)
{
    const size_t body = answer.find("\r\n\r\n"), length = answer.find("Content-Length: ");
    return body != std::string::npos && length < body &&
           answer.size() >= body + 4 + std::stoul(answer.substr(length + 16));
}

Result Load(std::vector<Connection> connections, Time::time_point end, unsigned seed)
{
    Result result;
    std::mt19937 chance(seed);
    const int events = epoll_create1(0);
    for (size_t i = 0; i < connections.size(); ++i) {
        epoll_event event{EPOLLIN, {.u64 = i}};
        epoll_ctl(events, EPOLL_CTL_ADD, connections[i].socket, &event);
    }
    const std::chrono::duration<double> pause(Connections / SubmitsEachSecond);
    while (Time::now() < end) {
        for (Connection& connection : connections)
            if (!connection.waits && connection.next <= Time::now()) {
                connection.next += std::chrono::duration_cast<Time::duration>(pause);
                connection.player = PlayerOf(static_cast<int>(chance() % Players));
                connection.hasToken = false;
                Post(connection, "/api/token", "", {{"userId", connection.player}});
            }
        epoll_event ready[256];
        const int count = epoll_wait(events, ready, 256, 1);
        for (int i = 0; i < count; ++i) {
            Connection& connection = connections[ready[i].data.u64];
            char piece[65536];
            const ssize_t length = recv(connection.socket, piece, sizeof piece, 0);
            if (length <= 0) {
                ++result.failures;
                epoll_ctl(events, EPOLL_CTL_DEL, connection.socket, nullptr);
                continue;
            }
            connection.answer.append(piece, static_cast<size_t>(length));
            if (!IsWhole(connection.answer))
                continue;
            result.milliseconds.push_back(
                std::chrono::duration<double, std::milli>(Time::now() - connection.sent).count());
            connection.waits = false;
            if (!connection.answer.starts_with("HTTP/1.1 200"))
                ++result.failures;
            else if (connection.hasToken)
                ++result.submits;
            else {
                connection.hasToken = true;
                SubmitScore(connection, chance);
            }
        }
    }
    return result;
}

} // namespace

int main(int count, char** arguments)
{
    if (count < 4) {
        std::puts("ServerLoad DATABASE SECONDS ADDRESS...");
        return 2;
    }
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
    Fill(arguments[1]);

    const auto begin = Time::now();
    const int seconds = std::stoi(arguments[2]);
    std::vector<std::vector<Connection>> connections(Threads);
    std::mt19937 chance(2);
    for (int i = 0; i < Connections; ++i) {
        Connection connection;
        connection.socket = Connect(arguments[3 + i % (count - 3)], i);
        connection.next =
            begin + std::chrono::milliseconds(chance() % static_cast<int>(1000 * Connections / SubmitsEachSecond));
        connections[static_cast<size_t>(i % Threads)].push_back(connection);
    }
    std::vector<Result> results(Threads);
    std::vector<std::thread> threads;
    for (unsigned i = 0; i < Threads; ++i)
        threads.emplace_back([&, i] { results[i] = Load(connections[i], begin + std::chrono::seconds(seconds), i); });
    for (std::thread& thread : threads)
        thread.join();

    Result all;
    for (const Result& result : results) {
        all.milliseconds.insert(all.milliseconds.end(), result.milliseconds.begin(), result.milliseconds.end());
        all.submits += result.submits;
        all.failures += result.failures;
    }
    std::ranges::sort(all.milliseconds);
    const auto share = [&all](double part) {
        return all.milliseconds[static_cast<size_t>(part * static_cast<double>(all.milliseconds.size() - 1))];
    };
    std::printf(
        "%d submits a second, %d failures; answered within %.1f ms (half), %.1f ms (99 of 100), %.1f ms (all)\n",
        all.submits / seconds, all.failures, share(0.5), share(0.99), share(1));
}
