// How the server does with a million players on its boards and 2,000 connections open:
//
//   build/game/tests/ServerLoad DATABASE SECONDS submits|updates EACH_SECOND ADDRESS...
//
// A submit is a token and a score, an update changes a member of a cloud copy. Each begins at a fixed time whether
// or not the servers keep up, and its answer is late by all that it has waited since; so with more each second than
// they manage, the figures tell their throughput. The first two seconds don't count. Fills the boards of an empty
// database first, through the servers' own tables. Start the servers before, at these addresses and on this database.

#include "compression/StringCompressionHelper.h"
#include "server/Database.h"
#include "server/Secrets.h"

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

// Fills the database, opens 2,000 connections and drives HTTP requests over them at a fixed rate
// from four threads. Fill comes first because updates name sessions that it writes. Each thread
// owns its connections and runs Load, an epoll loop that begins what is due, collects answers and
// follows a token with its score. The threads write to separate results, which main merges after
// joining them; the only other thing they change together is the atomic number in Update.
constexpr int Players = 1'000'000, Connections = 2000, Threads = 4;
constexpr std::chrono::seconds WarmUp(2);

std::string PlayerOf(int number)
{
    return "player-" + std::to_string(number);
}

// Most earn little, a few much: 56,000 of them stand on the commonest score.
long long ScoreOf(std::mt19937& chance)
{
    // The distribution has a mean of 17, and cutting off the fraction and adding 1 keeps each
    // score at 1 or more: a draw of 0.4 gives 1, a draw of 17.9 gives 18.
    return 1 + static_cast<long long>(std::exponential_distribution(1 / 17.0)(chance));
}

// A player's king level seldom changes, his trophies with each battle.
long long KingLevelOf(int number)
{
    // Depends on the number alone, so that Fill and SubmitScore agree on a player's level without
    // storing it. Each of the 40 levels has 25,000 players.
    return 1 + number % 40;
}

std::string SessionOf(int account)
{
    return "session-" + std::to_string(account);
}

void Fill(const std::string& address)
{
    server::Database database(address, [](const std::string& line) { std::puts(line.c_str()); });
    // Numbers the weeks so that they change at midnight UTC between Saturday and Sunday. The epoch
    // was a Thursday, so the first Sunday began at 259,200 seconds; with four days added that
    // makes exactly one week.
    const long long now = std::time(nullptr), week = (now + 4 * 86400) / (7 * 86400);
    // Runs at each start, also on a filled database; the conflict clauses leave existing rows as
    // they are. Only the hash of a session is stored, while Update sends the session itself.
    database.Write("accounts", [now](server::Connection& db) {
        for (int i = 0; i < Connections; ++i) {
            const std::string user = PlayerOf(i), hash = server::HashOf(SessionOf(i));
            server::Change(db,
                           "INSERT INTO accounts(email, user_id, password, changes) VALUES(:email, :id, '', 0) "
                           "ON CONFLICT(email) DO NOTHING",
                           user, user);
            server::Change(db,
                           "INSERT INTO sessions(hash, user_id, used) VALUES(:hash, :id, :used) ON CONFLICT(hash) DO "
                           "NOTHING",
                           hash, user, now);
        }
    });
    database.Write("players", [week](server::Connection& db) {
        // The counts are written after all scores, so rows in them mean that the boards have been
        // filled, and the three million inserts are skipped.
        long long known = 0;
        server::Find(db, "SELECT COUNT(*) FROM score_counts", std::tie(known));
        if (known > 0)
            return;
        // The fixed seed gives the same scores whenever the boards are filled with the same
        // library.
        std::mt19937 chance(1);
        // Board 0 holds king levels; the other two hold random scores for last week and this week.
        for (const long long board : {0LL, week - 1, week})
            for (int i = 0; i < Players; ++i) {
                const std::string player = PlayerOf(i), publicId = "public-" + player;
                // The counter starts at zero here and goes on across the boards, so since differs
                // in every row, from 1 to 3,000,000, and equal scores still have an order.
                server::Change(db,
                               "INSERT INTO scores(board, player, public_id, name, score, since) "
                               "VALUES(:board, :player, :id, 'Somebody', :score, :since)",
                               board, player, publicId, board == 0 ? KingLevelOf(i) : ScoreOf(chance), ++known);
            }
        server::Change(db, "INSERT INTO score_counts(board, score, players) SELECT board, score, COUNT(*) FROM scores "
                           "GROUP BY board, score");
    });
}

// Carries at most one request at a time, and waits is true from its sending until the whole answer
// is there. The number stays for the run and picks the source address and the account for updates,
// while player is drawn anew for each submit. The answer's time is measured from asked; next is
// when the following round is due.
struct Connection
{
    int socket = -1, number = 0, player = 0;
    std::string answer;
    Time::time_point next, asked;
    bool waits = false, isLast = false; // a submit's first answer is its token
};

// A submit adds two times, one for its token and one for its score, but raises done only once.
// Failures count from the start, the warm-up included.
struct Result
{
    std::vector<double> milliseconds; // of each request
    int done = 0, failures = 0;
};

int Connect(const std::string& address, int number)
{
    const int connection = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in from{}, to{};
    from.sin_family = to.sin_family = AF_INET;
    // The whole 127 block is loopback on Linux, so each connection can bind an address of its own
    // without any set-up. The source port stays zero and the system picks one.
    from.sin_addr.s_addr = htonl(0x7F010000u + static_cast<unsigned>(number) + 1); // limits count by address
    to.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    // Only the port is used, from behind the last colon. Without a colon, rfind returns npos,
    // adding 1 wraps to 0, and the whole text is read as the port.
    to.sin_port = htons(static_cast<uint16_t>(std::stoi(address.substr(address.rfind(':') + 1))));
    if (bind(connection, reinterpret_cast<sockaddr*>(&from), sizeof from) != 0 ||
        connect(connection, reinterpret_cast<sockaddr*>(&to), sizeof to) != 0)
    {
        std::perror("connect");
        std::exit(1);
    }
    return connection;
}

// Clears the old answer, so whatever the caller needs from it must be copied before.
void Send(Connection& connection, const std::string& what, const std::string& headers, const Json& record)
{
    const std::string body = record.dump();
    const std::string request = what + " HTTP/1.1\r\nHost: server\r\n" + headers +
                                "Content-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
    connection.answer.clear();
    connection.waits = true;
    // MSG_NOSIGNAL turns a connection closed by the server into an error here; otherwise SIGPIPE
    // would end the process.
    if (send(connection.socket, request.data(), request.size(), MSG_NOSIGNAL) != static_cast<ssize_t>(request.size()))
        std::perror("send");
}

// Second half of a submit, called while the token's answer is still in the connection. The score
// is new each time, but the king level rises by one in only about one of 20 submits, so board 0
// seldom has to change.
void SubmitScore(Connection& connection, std::mt19937& chance)
{
    const std::string token = Json::parse(connection.answer.substr(connection.answer.find("\r\n\r\n") + 4))["token"];
    const std::string player = PlayerOf(connection.player);
    const long long kingLevel = KingLevelOf(connection.player) + (chance() % 20 == 0);
    const Json record{
        {"userId", player}, {"goldCup", ScoreOf(chance)}, {"userName", "Somebody"}, {"kingLv", kingLevel}};
    const std::string packed =
        StringCompressionHelper::ToBase64(StringCompressionHelper::BrotliCompressBytes(record.dump(), 1));
    // Measured from now and not from the scheduled time, because the wait before the token already
    // counts in the token's own time.
    connection.asked = Time::now();
    connection.isLast = true;
    Send(connection, "POST /api/submit-level", "x-auth-token: " + token + "\r\nx-user-id: " + player + "\r\n",
         {{"data", packed}});
}

void Update(Connection& connection, std::mt19937& chance)
{
    // Shared by all threads, so no number is used twice in a run. Starting at the time in
    // millionths of a second puts a later run above an earlier one, as long as that made fewer
    // than a million updates a second.
    static std::atomic<long long> s_Number = std::time(nullptr) * 1'000'000;
    const std::string headers = "Authorization: Bearer " + SessionOf(connection.number) +
                                "\r\nX-Write-Number: " + std::to_string(++s_Number) + "\r\n";
    connection.isLast = true;
    // The half keeps the value a fraction: a score of 12 is sent as 12.5.
    Send(connection, "PATCH /users/" + PlayerOf(connection.number), headers,
         {{"SettingCoins", 0.5 + static_cast<double>(ScoreOf(chance))}});
}

// An answer may arrive in pieces, so this is asked after each. The 16 skips the name of the
// header, and the 4 the blank line: with the headers ending at 80 and a length of 25, the answer
// is whole at 109 bytes. Without a length before the body it is never whole.
bool IsWhole(const std::string& answer)
{
    const size_t body = answer.find("\r\n\r\n"), length = answer.find("Content-Length: ");
    return body != std::string::npos && length < body &&
           answer.size() >= body + 4 + std::stoul(answer.substr(length + 16));
}

// Each connection begins something after each pause, as soon as it is free.
Result Load(std::vector<Connection> connections, bool updates, Time::duration pause, Time::time_point end,
            unsigned seed)
{
    Result result;
    std::mt19937 chance(seed);
    const int events = epoll_create1(0);
    for (size_t i = 0; i < connections.size(); ++i) {
        // The event carries the index into the vector, so connections must not be added, removed
        // or reordered while the loop runs.
        epoll_event event{EPOLLIN, {.u64 = i}};
        epoll_ctl(events, EPOLL_CTL_ADD, connections[i].socket, &event);
    }
    const Time::time_point begin = connections.front().next + WarmUp;
    while (Time::now() < end) {
        for (Connection& connection : connections) {
            if (connection.waits || connection.next > Time::now())
                continue;
            // The scheduled time, not the present one, so a delay caused by a slow server counts
            // in the answer's time. Adding the pause to the schedule also keeps the backlog: a
            // connection three rounds behind begins them one after another without a pause.
            connection.asked = connection.next;
            connection.next += pause;
            if (updates) {
                Update(connection, chance);
                continue;
            }
            connection.player = static_cast<int>(chance() % Players);
            connection.isLast = false;
            Send(connection, "POST /api/token", "", {{"userId", PlayerOf(connection.player)}});
        }
        epoll_event ready[256];
        // Waits for at most a millisecond, so that connections which fall due are begun in time
        // even when no answer arrives.
        const int count = epoll_wait(events, ready, 256, 1);
        for (int i = 0; i < count; ++i) {
            Connection& connection = connections[ready[i].data.u64];
            char piece[65536];
            // One read for each event is enough: epoll reports the socket again while bytes are
            // left.
            const ssize_t length = recv(connection.socket, piece, sizeof piece, 0);
            if (length <= 0) {
                ++result.failures;
                // A closed socket would be reported as readable forever and keep the loop
                // spinning. Because waits stays true, the connection begins nothing more.
                epoll_ctl(events, EPOLL_CTL_DEL, connection.socket, nullptr);
                continue;
            }
            connection.answer.append(piece, static_cast<size_t>(length));
            if (!IsWhole(connection.answer))
                continue;
            connection.waits = false;
            const bool counts = Time::now() >= begin;
            if (counts)
                result.milliseconds.push_back(
                    std::chrono::duration<double, std::milli>(Time::now() - connection.asked).count());
            // After a failure the connection is free again, and its next round starts anew; a
            // failed token request leads to no submit.
            if (!connection.answer.starts_with("HTTP/1.1 200"))
                ++result.failures;
            else if (connection.isLast)
                result.done += counts;
            else
                SubmitScore(connection, chance);
        }
    }
    return result;
}

} // namespace

int main(int count, char** arguments)
{
    const std::string what = count < 6 ? "" : arguments[3];
    if (what != "submits" && what != "updates") {
        std::puts("ServerLoad DATABASE SECONDS submits|updates EACH_SECOND ADDRESS...");
        return 2;
    }
    // The usual soft limit on open files is below 2,000 sockets, so it is raised to the hard
    // limit, which needs no privileges.
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
    Fill(arguments[1]);

    const int seconds = std::stoi(arguments[2]);
    // All connections together must reach the wanted rate: at 4,000 each second, each of the 2,000
    // begins something every half second.
    const auto pause = std::chrono::duration_cast<Time::duration>(
        std::chrono::duration<double>(Connections / std::stod(arguments[4])));
    std::vector<std::vector<Connection>> connections(Threads);
    for (int i = 0; i < Connections; ++i) {
        Connection connection;
        connection.number = i;
        connection.socket = Connect(arguments[5 + i % (count - 5)], i);
        connections[static_cast<size_t>(i % Threads)].push_back(connection);
    }
    const auto begin = Time::now();
    // Spreads the first requests evenly over one pause, so that they don't arrive as one burst.
    // With a pause of half a second, connection 1000 begins after 0.25 s.
    for (auto& each : connections)
        for (Connection& connection : each)
            connection.next = begin + pause * connection.number / Connections;
    std::vector<Result> results(Threads);
    std::vector<std::thread> threads;
    for (unsigned i = 0; i < Threads; ++i)
        threads.emplace_back([&, i] {
            results[i] = Load(std::move(connections[i]), what == "updates", pause,
                              begin + WarmUp + std::chrono::seconds(seconds), i);
        });
    for (std::thread& thread : threads)
        thread.join();

    Result all;
    for (const Result& result : results) {
        all.milliseconds.insert(all.milliseconds.end(), result.milliseconds.begin(), result.milliseconds.end());
        all.done += result.done;
        all.failures += result.failures;
    }
    std::ranges::sort(all.milliseconds);
    // Needs sorted times. Of 1,001 values, 0.99 picks index 990, and 1 picks the last and slowest.
    const auto share = [&all](double part) {
        return all.milliseconds[static_cast<size_t>(part * static_cast<double>(all.milliseconds.size() - 1))];
    };
    std::printf("%d %s a second, %d failures; answered within %.1f ms (half), %.1f ms (99 of 100), %.1f ms (all)\n",
                all.done / seconds, what.c_str(), all.failures, share(0.5), share(0.99), share(1));
}
