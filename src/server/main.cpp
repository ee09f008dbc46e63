#include "server/Server.h"

#include <charconv>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <iostream>
#include <sqlite3.h>
#include <sstream>
#include <stdexcept>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <unistd.h>
#include <vector>

namespace
{

constexpr const char* Usage = R"(corvane-server [OPTIONS]                      serves players until it is ended
corvane-server [OPTIONS] add-code CODE TYPE USES   adds a gift code
corvane-server [OPTIONS] new-password EMAIL        prints a new password for this account, and signs it out everywhere
corvane-server [OPTIONS] ban ID                    takes a player off the boards for good, by the id that boards show

--database TEXT       sqlite3://FILE (corvane-server.db), postgresql://USER:PASSWORD@HOST/NAME or
                      postgresql://dbname=... host=...
--port N              listens on this port (8460); 0 takes a free one
--certificate FILE    speaks TLS, to everybody; without it the server listens on this machine only
--key FILE            the certificate's key
--behind-proxy        players come through a proxy on this machine, which adds their address to X-Forwarded-For
--with-parent         ends when the program that started it ends

With many players, set wal_compression = on in PostgreSQL: after its checkpoints some would wait for seconds otherwise.
A replica that is to take over stands in synchronous_standby_names, or it may lack what players were told is saved.
A pooler in between needs its session mode, since the server's statements stay prepared.
)";

constexpr unsigned EndingSeconds = 5;

std::string ContentOf(const std::string& file)
{
    std::ifstream stream(file);
    if (!stream)
        throw std::runtime_error("can't read " + file);
    std::ostringstream content;
    content << stream.rdbuf();
    return content.str();
}

long long Number(const std::string& text)
{
    long long number = 0;
    const char* end = text.data() + text.size();
    if (const auto read = std::from_chars(text.data(), end, number); read.ec != std::errc() || read.ptr != end)
        throw std::invalid_argument("'" + text + "' is no number");
    return number;
}

int Port(const std::string& text)
{
    const long long number = Number(text);
    if (number < 0 || number > 65535)
        throw std::invalid_argument(text + " is no port");
    return static_cast<int>(number);
}

void Serve(const server::Options& options, bool withParent)
{
    const pid_t parent = getppid();
    // The threads inherit this, so that only the line below hears of the end.
    sigset_t ends;
    sigemptyset(&ends);
    sigaddset(&ends, SIGTERM);
    sigaddset(&ends, SIGINT);
    sigaddset(&ends, SIGHUP);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);
    if (withParent) {
        prctl(PR_SET_PDEATHSIG, SIGTERM);
        if (getppid() != parent)
            return;
    }

    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max; // one for each connection
    setrlimit(RLIMIT_NOFILE, &files);

    const server::Server server(options);
    std::cout << server.Address() << std::endl;
    int signal = 0;
    sigwait(&ends, &signal);
    // Some answers may wait for a database that has died. Whatever isn't written by then was promised to nobody.
    std::signal(SIGALRM, [](int) { _exit(0); });
    alarm(EndingSeconds);
}

int Run(const std::vector<std::string>& arguments)
{
    server::Options options{"sqlite3://corvane-server.db", 8460};
    options.log = [](const std::string& line) { std::fprintf(stderr, "%s\n", line.c_str()); };
    std::vector<std::string> command;
    bool withParent = false;
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string& name = arguments[i];
        const auto value = [&]() -> const std::string& {
            if (i + 1 == arguments.size())
                throw std::invalid_argument(name + " needs a value");
            return arguments[++i];
        };
        if (name == "--help") {
            std::cout << Usage;
            return 0;
        }
        if (name == "--database")
            options.database = value();
        else if (name == "--port")
            options.port = Port(value());
        else if (name == "--certificate")
            options.certificate = ContentOf(value());
        else if (name == "--key")
            options.key = ContentOf(value());
        else if (name == "--behind-proxy")
            options.isBehindProxy = true;
        else if (name == "--with-parent")
            withParent = true;
        else if (name.starts_with("--"))
            throw std::invalid_argument("there is no option " + name);
        else
            command.push_back(name);
    }
    if (options.certificate.empty() != options.key.empty())
        throw std::invalid_argument("--certificate and --key belong together");
    if (options.isBehindProxy && !options.certificate.empty())
        throw std::invalid_argument(
            "--behind-proxy believes what callers say of their address, so only a proxy on this "
            "machine may call; with --certificate everybody could");

    if (command.empty())
        Serve(options, withParent);
    else if (command.size() == 4 && command[0] == "add-code")
        server::AddGiftCode(options, command[1], Number(command[2]), Number(command[3]));
    else if (command.size() == 2 && command[0] == "new-password")
        std::cout << server::NewPassword(options, command[1]) << std::endl;
    else if (command.size() == 2 && command[0] == "ban") {
        if (!server::Ban(options, command[1]))
            std::cerr << "banned, but no board shows this id\n";
    } else
        throw std::invalid_argument("there is no command like this");
    return 0;
}

} // namespace

int main(int count, char** arguments)
{
    umask(077);                                 // nobody else reads the players' data
    sqlite3_config(SQLITE_CONFIG_MEMSTATUS, 0); // the statistics' lock would stop the threads
    try {
        return Run({arguments + 1, arguments + count});
    } catch (const std::invalid_argument& error) {
        std::cerr << error.what() << "\n" << Usage;
        return 2;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
