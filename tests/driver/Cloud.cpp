/*
 * Runs a real server within the play's process and puts an OddServer in front of it, whose address
 * is the one handed out. A request that arrives there goes to Answer, which by the current state
 * passes it on through Forward, spoils the reply or swallows it. Time and state are atomic, so the
 * play can change them while requests run; the log and the answers are guarded by a mutex.
 */
#include "driver/Cloud.h"

#include "engine/base/Clock.h"
#include "engine/base/EnumNames.h"
#include "engine/platform/HttpRequest.h"

#include <chrono>
#include <filesystem>
#include <stdexcept>

Cloud::Cloud(const std::string& folder) : m_Now(static_cast<long long>(engine::Clock::UtcNow()))
{
    std::filesystem::create_directories(folder);
    server::Options options;
    options.database = "sqlite3://" + folder + "/server.db";
    // Read anew at every call, so SetTime also moves the server's clock.
    options.now = [this] { return std::chrono::system_clock::time_point(std::chrono::seconds(m_Now)); };
    options.log = [this](const std::string& line) {
        const std::lock_guard lock(m_Mutex);
        m_Log += line + "\n";
    };
    m_Server = std::make_unique<server::Server>(options);
    // Made last because its callback needs m_Server. As the last member it is also destroyed
    // first, before the server it forwards to.
    m_Line = std::make_unique<OddServer>([this](const std::string& request) { return Answer(request); });
}

void Cloud::SetLine(const std::string& state)
{
    const auto known = engine::EnumNames::Find<State>(state);
    if (!known)
        throw std::runtime_error("a line can't be '" + state + "'");
    m_State = *known;
    // Nobody waits for a line that is known to be slow as he does for a busy machine.
    const bool isSlow = m_State == State::silent || m_State == State::late || m_State == State::lost;
    // Patience belongs to all requests of the process and stays until the next SetLine.
    engine::HttpRequest::Patience = isSlow ? 2 : 10;
}

std::string Cloud::Logged() const
{
    const std::lock_guard lock(m_Mutex);
    return m_Log;
}

std::string Cloud::Answered() const
{
    const std::lock_guard lock(m_Mutex);
    return m_Answers;
}

std::string Cloud::Answer(const std::string& request) const
{
    switch (m_State) {
    case State::sound:
        return Forward(request);
    case State::silent:
        return "";
    case State::late:
        std::this_thread::sleep_for(std::chrono::seconds(3));
        return Forward(request);
    case State::garbage:
        // Status 200 with a body that is neither valid UTF-8 nor JSON: the failure shows only when
        // the body is read.
        return OddServer::Reply(200, "\xff{[<html>");
    case State::error:
        return OddServer::Reply(500, "");
    case State::cut: {
        const std::string answer = Forward(request);
        // Just the last byte is missing. For an empty answer the length wraps around and substr
        // gives an empty string again.
        return answer.substr(0, answer.size() - 1);
    }
    case State::lost:
        Forward(request);
        return "";
    }
    return "";
}

// Both ends close after each answer: nothing of one request is left for the next.
std::string Cloud::Forward(const std::string& request) const
{
    const std::string address = m_Server->Address();
    const int port = std::stoi(address.substr(address.rfind(':') + 1));
    const size_t line = request.find("\r\n") + 2;
    // The header goes in right after the request line. The loop below reads until the other end
    // closes, so on a connection kept open it would go on waiting.
    const std::string last = request.substr(0, line) + "Connection: close\r\n" + request.substr(line);

    const int end = socket(AF_INET, SOCK_STREAM, 0);
    const sockaddr_in place{
        .sin_family = AF_INET, .sin_port = htons(static_cast<uint16_t>(port)), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    std::string answer;
    if (connect(end, reinterpret_cast<const sockaddr*>(&place), sizeof(place)) == 0) {
        // MSG_NOSIGNAL turns a closed connection into an error; otherwise the signal could end the
        // whole process.
        send(end, last.data(), last.size(), MSG_NOSIGNAL);
        char part[4096];
        for (ssize_t count = 0; (count = recv(end, part, sizeof(part), 0)) > 0;)
            answer.append(part, static_cast<size_t>(count));
    }
    close(end);
    // Locked only now, because the server's log callback takes the same mutex: held during the
    // exchange, it could leave both waiting for each other.
    const std::lock_guard lock(m_Mutex);
    m_Answers += answer + "\n";
    return answer;
}
