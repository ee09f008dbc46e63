/*
 * Starts another program with its three standard streams on pipes, feeds it the input while
 * gathering what it prints, then waits for its end. The order matters: the parent's copies of the
 * child's ends are closed right after the start, or the outputs would not be seen to end, and the
 * child is waited for only once both outputs are drained. A failed start or a nonzero status
 * leaves as an exception, and the pipes close themselves on the way out.
 */
#include "compiler/Program.h"

#include <array>
#include <cerrno>
#include <csignal>
#include <fcntl.h>
#include <fmt/format.h>
#include <poll.h>
#include <spawn.h>
#include <stdexcept>
#include <sys/wait.h>
#include <unistd.h>
#include <utility>

extern char** environ;

namespace content
{
namespace
{

// Owns both ends of a pipe. An end of -1 is closed already, so closing it again does nothing.
struct Pipe
{
    int read = -1, write = -1;

    Pipe()
    {
        std::array<int, 2> ends;
        // Close-on-exec keeps these ends out of programs that other threads start meanwhile; a
        // stray copy of a write end would hold back the end of the stream. The copies made by dup2
        // don't carry the flag.
        if (pipe2(ends.data(), O_CLOEXEC) != 0)
            throw std::runtime_error("no pipe can be opened");
        read = ends[0];
        write = ends[1];
    }
    ~Pipe()
    {
        Close(read);
        Close(write);
    }
    Pipe(const Pipe&) = delete;
    Pipe& operator=(const Pipe&) = delete;

    static void Close(int& end)
    {
        if (end >= 0)
            close(std::exchange(end, -1));
    }
};

} // namespace

std::string RunProgram(const std::vector<std::string>& arguments, std::string_view input)
{
    // A program that ends without reading all its input must not end this one.
    [[maybe_unused]] static const auto ignored = std::signal(SIGPIPE, SIG_IGN);

    Pipe in, out, err;
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, in.read, 0);
    posix_spawn_file_actions_adddup2(&actions, out.write, 1);
    posix_spawn_file_actions_adddup2(&actions, err.write, 2);
    std::vector<char*> texts;
    for (const std::string& argument : arguments)
        texts.push_back(const_cast<char*>(argument.c_str()));
    texts.push_back(nullptr);
    pid_t process = 0;
    const int failure = posix_spawnp(&process, texts[0], &actions, nullptr, texts.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    if (failure != 0)
        throw std::runtime_error(fmt::format("'{}' can not be started; is it installed?", arguments[0]));
    Pipe::Close(in.read);
    Pipe::Close(out.write);
    Pipe::Close(err.write);
    // A pipe with a little room counts as writable, yet a blocking write of more than fits would
    // wait while the program itself waits for its output to be read.
    fcntl(in.write, F_SETFL, O_NONBLOCK);

    // Write and read by turns: either side may wait for the other.
    std::string result, complaint;
    while (out.read >= 0 || err.read >= 0) {
        // Closing tells the program that its input is over. The descriptor is -1 from then on,
        // which poll skips with revents 0.
        if (input.empty())
            Pipe::Close(in.write);
        std::array<pollfd, 3> ends{{{in.write, POLLOUT, 0}, {out.read, POLLIN, 0}, {err.read, POLLIN, 0}}};
        poll(ends.data(), ends.size(), -1);
        if (ends[0].revents) {
            const ssize_t written = write(in.write, input.data(), input.size());
            if (written > 0)
                input.remove_prefix(written);
            else if (errno != EAGAIN && errno != EINTR)
                input = {};
        }
        for (const auto& [events, end, text] :
             {std::tuple(ends[1].revents, &out.read, &result), {ends[2].revents, &err.read, &complaint}})
        {
            if (!events)
                continue;
            std::array<char, 65536> buffer;
            const ssize_t got = read(*end, buffer.data(), buffer.size());
            if (got > 0)
                text->append(buffer.data(), got);
            else if (got == 0 || (errno != EAGAIN && errno != EINTR))
                Pipe::Close(*end);
        }
    }

    int status = 0;
    while (waitpid(process, &status, 0) < 0 && errno == EINTR) {
    }
    if (status != 0)
        throw std::runtime_error(complaint.empty() ? fmt::format("'{}' failed", arguments[0]) : complaint);
    return result;
}

} // namespace content
