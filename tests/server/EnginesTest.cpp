#include "driver/OwnCertificate.h"
#include "server/Database.h"
#include "server/Http.h"
#include "server/ServerTest.h"

#include <algorithm>
#include <csignal>
#include <fcntl.h>
#include <latch>
#include <netinet/in.h>
#include <random>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace
{

const std::string PostgresPrograms = "/usr/lib/postgresql/15/bin/";

// `corvane-server` as players' machines meet it: it may be killed at any moment.
class Program
{
public:
    Program(std::string database, int port = 0) : m_Database(std::move(database)), m_Port(port) { Start(); }
    ~Program() { End(SIGTERM); }

    void Start()
    {
        int out[2];
        ASSERT_EQ(pipe2(out, O_CLOEXEC), 0);
        const std::string port = std::to_string(m_Port);
        m_Process = fork();
        if (m_Process == 0) {
            dup2(out[1], STDOUT_FILENO);
            execl(SERVER_PROGRAM, SERVER_PROGRAM, "--with-parent", "--port", port.c_str(), "--database",
                  m_Database.c_str(), nullptr);
            _exit(127);
        }
        close(out[1]);
        std::string address;
        for (char c = 0; read(out[0], &c, 1) == 1 && c != '\n';)
            address += c;
        close(out[0]);
        ASSERT_NE(address, "") << "the server has not started";
        m_Port = std::stoi(address.substr(address.rfind(':') + 1));
    }

    void End(int signal)
    {
        kill(m_Process, signal);
        waitpid(m_Process, nullptr, 0);
    }

    std::string Address() const { return "http://127.0.0.1:" + std::to_string(m_Port); }

private:
    std::string m_Database;
    int m_Port;
    pid_t m_Process = 0;
};

int FreePort()
{
    const int listener = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    bind(listener, reinterpret_cast<sockaddr*>(&address), size);
    getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    close(listener);
    return ntohs(address.sin_port);
}

TEST(Program, SaysWhatIsWrongAndNoSecret)
{
    std::string folder = "/tmp/corvane-program-XXXXXX";
    folder = mkdtemp(folder.data());
    std::filesystem::create_directory(folder + "/other");
    const OwnCertificate own(folder), other(folder + "/other");
    const std::string certificate = " --certificate " + own.file + " --key " + folder;
    const std::pair<std::string, std::string> cases[] = {
        {"add-code ABCDEF 50 x", "'x' is no number"},
        {"--port 70000", "70000 is no port"},
        {"--behind-proxy" + certificate + "/key.pem", "--behind-proxy"},
        {certificate + "/other/key.pem", "can't use the certificate with this key"},
        {"--database 'postgresql://anna:my/secret@127.0.0.1/db'", "can't read the database's address"},
        {"--database 'postgresql://anna:my@secret@127.0.0.1/db'", "can't read the database's address"},
        {"--database 'postgresql://anna:my%secret@127.0.0.1/db'", "can't read the database's address"},
        {"--database postgresql://anna:secret/db", "can't read the database's address"},
        {"--database 'postgresql://password=my secret host=127.0.0.1'", "can't read the database's address"},
        {"--database 'postgresql://anna:secret@127.0.0.1:1/db'", "Connection refused"}};
    for (const auto& [arguments, sentence] : cases) {
        const std::string command =
            "cd " + folder + " && timeout 20 '" SERVER_PROGRAM "' --port 0 " + arguments + " 2>&1 >/dev/null";
        FILE* output = popen(command.c_str(), "r");
        std::string text(10'000, '\0');
        text.resize(fread(text.data(), 1, text.size(), output));
        pclose(output);
        EXPECT_NE(text.find(sentence), std::string::npos) << arguments << "\n" << text;
        EXPECT_EQ(text.find("secret"), std::string::npos) << text;
    }
    std::filesystem::remove_all(folder);
}

// Two engines, one behaviour. On PostgreSQL two servers share the work.
class Engines : public testing::TestWithParam<const char*>
{
protected:
    void SetUp() override
    {
        std::string folder = "/tmp/corvane-engines-XXXXXX";
        m_Folder = mkdtemp(folder.data());
        if (GetParam() == std::string("PostgreSQL"))
            StartPostgres();
        else
            m_Database = "sqlite3://" + m_Folder + "/server.db";
    }

    void TearDown() override
    {
        if (m_Postgres > 0) {
            kill(m_Postgres, SIGINT);
            waitpid(m_Postgres, nullptr, 0);
        }
        std::filesystem::remove_all(m_Folder);
    }

    // A cluster of our own, which refuses to run as root.
    void StartPostgres()
    {
        ASSERT_TRUE(std::filesystem::exists(PostgresPrograms + "initdb")) << "./test installs it";
        const std::string data = m_Folder + "/data", port = std::to_string(FreePort());
        const bool root = geteuid() == 0;
        ASSERT_TRUE(!root || chown(m_Folder.c_str(), 65534, 65534) == 0);
        const auto run = [&](std::vector<const char*> words) {
            const pid_t process = fork();
            if (process != 0)
                return process;
            if (root && (setgid(65534) != 0 || setuid(65534) != 0))
                _exit(126);
            prctl(PR_SET_PDEATHSIG, SIGINT); // nothing stays behind when the test breaks off
            const int quiet = open("/dev/null", O_WRONLY);
            dup2(quiet, STDOUT_FILENO);
            dup2(quiet, STDERR_FILENO);
            words.push_back(nullptr);
            execv(words[0], const_cast<char**>(words.data()));
            _exit(127);
        };
        const std::string initdb = PostgresPrograms + "initdb", postgres = PostgresPrograms + "postgres";
        int status = 0;
        waitpid(run({initdb.c_str(), "-D", data.c_str(), "-U", "corvane", "-A", "trust", "-E", "UTF8", "--no-sync"}),
                &status, 0);
        ASSERT_EQ(status, 0) << "initdb";
        m_Postgres = run({postgres.c_str(), "-D", data.c_str(), "-p", port.c_str(), "-k", m_Folder.c_str(), "-c",
                          "listen_addresses=127.0.0.1", "-c", "fsync=off"});
        const std::string ready = PostgresPrograms + "pg_isready -q -h 127.0.0.1 -p " + port;
        for (int i = 0; i < 100 && std::system(ready.c_str()) != 0; ++i)
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
        m_Database = "postgresql://corvane:any%20word@127.0.0.1:" + port + "/postgres";
    }

    long long Count(const char* query)
    {
        server::Database database(m_Database, [](const std::string&) {});
        return database.Read("count", [query](server::Connection& db) {
            long long count = -1;
            server::Find(db, query, std::tie(count));
            return count;
        });
    }

    std::string m_Folder, m_Database;
    pid_t m_Postgres = 0;
};

TEST_P(Engines, AnsweredWritesOutliveAKilledServer)
{
    constexpr int Devices = 6, Writes = 15;
    const bool two = GetParam() == std::string("PostgreSQL");
    Program first(m_Database);
    std::unique_ptr<Program> second = two ? std::make_unique<Program>(m_Database) : nullptr;
    const std::string addresses[] = {first.Address(), two ? second->Address() : first.Address()};
    server::Options options{m_Database};
    server::AddGiftCode(options, "GIFT42", 50, 10);

    // Three accounts, two devices each, that begin at the same moment.
    std::string idTokens[3];
    for (int i = 0; i < 3; ++i)
        idTokens[i] = Client(addresses[0]).SignIn("a" + std::to_string(i) + "@example.org", "a good password", true);
    std::atomic<int> sessions = 0, gifts = 0;
    std::vector<std::thread> devices;
    std::vector<int> answered(Devices, 0);
    std::vector<std::string> users(Devices), members(Devices);
    for (int device = 0; device < Devices; ++device)
        devices.emplace_back([&, device] {
            Client client(addresses[device % 2], "", "127.0.1." + std::to_string(device + 1));
            const std::string account = "a" + std::to_string(device / 2) + "@example.org";
            client.OpenSession(idTokens[device / 2]); // one of the two comes too late
            sessions += !client.session.empty();
            while (client.session.empty()) {
                client.OpenSession(client.SignIn(account, "a good password"));
                std::this_thread::sleep_for(std::chrono::milliseconds(20));
            }
            users[device] = client.userId;
            for (int i = 1; i <= Writes; ++i) {
                const std::string value = std::to_string(i), own = "own" + std::to_string(device);
                const std::string copy = "{\"" + own + "\":" + value + ",\"x\":" + value + ",\"y\":" + value + "}";
                if (client.Write("PATCH", copy, i).status == 200)
                    answered[device] = i;
                else // or a busy machine's devices would be done before the server is back
                    std::this_thread::sleep_for(std::chrono::milliseconds(50));
                client.Submit("player" + std::to_string((device + i) % 4 + 4 * (i % 5)), i % 7, i % 3);
                const Client::Answer gift = client.Send("POST", "/api/redeem-code", R"({"code":"GIFT42"})",
                                                        {{"x-auth-token", client.TokenOf("NotLogin")},
                                                         {"x-user-id", "NotLogin"},
                                                         {"X-Gift-Attempt", std::to_string(device) + "-" + value}});
                gifts += gift.status == 200 && Unpack(gift.body)["success"] == true;
            }
            members[device] = client.session;
        });
    for (int i = 0; i < 3; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(250));
        first.End(SIGKILL);
        first.Start();
    }
    for (std::thread& device : devices)
        device.join();

    EXPECT_LE(sessions, 3) << "an ID token works once";
    EXPECT_LE(gifts, 10);
    EXPECT_EQ(Count("SELECT uses FROM codes"), 0);
    EXPECT_EQ(Count("SELECT COUNT(*) FROM code_attempts"), 10);
    for (int device = 0; device < Devices; ++device) {
        Client client(addresses[0]);
        client.userId = users[device];
        client.session = members[device];
        const Json copy = client.Read().Record();
        EXPECT_GE(copy.value("own" + std::to_string(device), 0), answered[device]);
        EXPECT_GT(answered[device], 0);
        EXPECT_EQ(copy["x"], copy["y"]) << "written together";
    }
    EXPECT_GT(Count("SELECT COUNT(*) FROM scores WHERE score > 0"), 0);
    EXPECT_EQ(Count("SELECT COUNT(*) FROM score_counts WHERE players <> (SELECT COUNT(*) FROM scores WHERE "
                    "scores.board = score_counts.board AND scores.score = score_counts.score)"),
              0);
}

// Each device counts on from what it has seen; a count that was taken stands in the copy.
TEST_P(Engines, DevicesNeverOverwriteEachOtherUnseen)
{
    constexpr int Devices = 6, Tries = 40;
    const bool two = GetParam() == std::string("PostgreSQL");
    const Program first(m_Database);
    const std::unique_ptr<Program> second = two ? std::make_unique<Program>(m_Database) : nullptr;
    Client owner(first.Address());
    owner.CreateAccount("a@example.org");
    owner.Write("PUT", R"({"n":0})", 1);
    std::atomic<int> taken = 0, refused = 0;
    std::latch haveRead(Devices); // before anybody writes: a busy machine's devices might never meet
    std::vector<std::thread> devices;
    for (int device = 0; device < Devices; ++device)
        devices.emplace_back([&, device] {
            Client client(device % 2 && two ? second->Address() : first.Address());
            client.OpenSession(client.SignIn("a@example.org", "a good password"));
            for (int i = 1; i <= Tries; ++i) {
                const bool whole = (device + i) % 3 != 0;
                const int seen = whole ? client.Read().Record().value("n", -1) : std::stoi(client.Read("n").body);
                if (i == 1)
                    haveRead.arrive_and_wait();
                const long status =
                    client.Write(whole ? "PATCH" : "PUT", "{\"n\":" + std::to_string(seen + 1) + "}", i).status;
                EXPECT_TRUE(status == 200 || status == 412) << status;
                ++(status == 200 ? taken : refused);
            }
        });
    for (std::thread& device : devices)
        device.join();
    EXPECT_EQ(owner.Read("n").body, std::to_string(taken));
    EXPECT_GT(taken, 0);
    EXPECT_GT(refused, 0);
}

TEST_P(Engines, RefusedWritesLeaveNothingAndHarmNobody)
{
    constexpr int Threads = 8, Writes = 60;
    server::Database database(m_Database, [](const std::string& line) { ADD_FAILURE() << line; });
    std::atomic<int> refused = 0;
    std::vector<std::thread> threads;
    for (int thread = 0; thread < Threads; ++thread)
        threads.emplace_back([&, thread] {
            for (int i = 0; i < Writes; ++i)
                try {
                    const std::string name = std::to_string(thread * Writes + i);
                    database.Write("setting", [&](server::Connection& db) {
                        server::Change(db, "INSERT INTO settings(name, value) VALUES(:name, 'x')", name);
                        if (i % 3 == 0)
                            throw server::Refusal(400, name);
                    });
                    EXPECT_NE(i % 3, 0);
                } catch (const server::Refusal& refusal) {
                    refused += refusal.response.body.find(std::to_string(thread * Writes + i)) != std::string::npos;
                }
        });
    for (std::thread& thread : threads)
        thread.join();
    EXPECT_EQ(refused, Threads * Writes / 3);
    EXPECT_EQ(Count("SELECT COUNT(*) FROM settings"), Threads * Writes * 2 / 3);
}

using Postgres = Engines;

TEST_P(Postgres, KnowsARestoredDatabaseFromTheFirstRequestOn)
{
    Client(Program(m_Database).Address()).Submit("anna", 5);
    // Opening it is enough. PostgreSQL itself looks once a minute.
    EXPECT_GT(Count("SELECT COUNT(*) FROM pg_stats WHERE tablename = 'scores'"), 0);
}

TEST_P(Postgres, ItsRestartRefusesNobody)
{
    server::Database database(m_Database, [](const std::string& line) { ADD_FAILURE() << line; });
    database.Setting("key", "1");
    Count("SELECT COUNT(pg_terminate_backend(pid, 5000)) FROM pg_stat_activity "
          "WHERE backend_type = 'client backend' AND pid <> pg_backend_pid()");
    EXPECT_EQ(database.Setting("key", "2"), "1");
}

TEST_P(Postgres, ItsUpkeepHoldsNobodyUp)
{
    const server::Options options{m_Database + "?options=-c%20lock_timeout%3D100"};
    server::Database(m_Database, [](const std::string&) {}).Read("upkeep", [&](server::Connection& db) {
        db << "LOCK TABLE codes, scores IN SHARE UPDATE EXCLUSIVE MODE"; // as VACUUM does
        for (const char* code : {"GIFT42", "GIFT43"}) // the second finds a table that nobody has looked at yet
            EXPECT_NO_THROW(server::AddGiftCode(options, code, 50, 1));
    });
}

TEST_P(Postgres, AServerEndsAlsoWhenItHangs)
{
    auto program = std::make_unique<Program>(m_Database);
    const std::string address = program->Address();
    std::thread player;
    server::Database(m_Database, [](const std::string&) {}).Read("lock", [&](server::Connection& db) {
        db << "LOCK TABLE score_counts";
        player = std::thread([&] { EXPECT_EQ(Client(address).Send("GET", "/health").status, 0); });
        for (int waiting = 0; waiting == 0;)
            db << "SELECT COUNT(*) FROM pg_locks WHERE NOT granted", soci::into(waiting);
        program.reset();
    });
    player.join();
}

INSTANTIATE_TEST_SUITE_P(, Postgres, testing::Values("PostgreSQL"));
INSTANTIATE_TEST_SUITE_P(, Engines, testing::Values("SQLite", "PostgreSQL"),
                         [](const auto& test) { return std::string(test.param); });

} // namespace
