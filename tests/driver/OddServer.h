/*
 * Listens on a loopback port and answers each request with what the test's function returns. One
 * thread accepts a connection, reads the request, calls the function and sends its text, so the
 * function runs on that thread and not on the test's. The counter asked is atomic because both
 * threads may use it.
 */
#pragma once

#include <atomic>
#include <functional>
#include <string>
#include <thread>
#include <utility>

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

// A server that says what a test wants, one connection after the other. An empty answer is silence: the connection stays
// open until the next one comes.
class OddServer
{
public:
    using Answer = std::function<std::string(const std::string& request)>;

    explicit OddServer(Answer answer) : m_Answer(std::move(answer)), m_Socket(socket(AF_INET, SOCK_STREAM, 0))
    {
        sockaddr_in place{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t length = sizeof(place);
        // The port in place is 0, so the system picks a free one; getsockname then tells which.
        bind(m_Socket, reinterpret_cast<sockaddr*>(&place), length);
        getsockname(m_Socket, reinterpret_cast<sockaddr*>(&place), &length);
        listen(m_Socket, 16);
        m_Port = ntohs(place.sin_port);
        // Starts last, when the socket already listens and the port is known.
        m_Thread = std::thread([this] { Serve(); });
    }
    ~OddServer()
    {
        // Wakes the thread from accept, which then fails and ends Serve; join would wait for ever
        // otherwise. The socket is closed only after the join, so its number can't be reused while
        // the thread still needs it.
        shutdown(m_Socket, SHUT_RDWR);
        m_Thread.join();
        close(m_Socket);
    }

    std::string Address() const { return "http://127.0.0.1:" + std::to_string(m_Port); }

    static std::string Reply(int status, const std::string& body)
    {
        return "HTTP/1.1 " + std::to_string(status) + " So\r\nConnection: close\r\nContent-Length: " +
               std::to_string(body.size()) + "\r\n\r\n" + body;
    }

    std::atomic<int> asked = 0;

private:
    void Serve()
    {
        int silent = -1;
        for (int client = 0; (client = accept(m_Socket, nullptr, nullptr)) >= 0;) {
            const std::string answer = m_Answer(ReadRequest(client));
            ++asked;
            // The silent client is let go only when the next request has been read and answered by
            // the function.
            if (silent >= 0)
                close(std::exchange(silent, -1));
            if (answer.empty()) {
                silent = client;
                continue;
            }
            // MSG_NOSIGNAL keeps a client that has already hung up from ending the process with
            // SIGPIPE.
            send(client, answer.data(), answer.size(), MSG_NOSIGNAL);
            close(client);
        }
        if (silent >= 0)
            close(silent);
    }

    static std::string ReadRequest(int client)
    {
        std::string text;
        char part[4096];
        const auto isWhole = [&text] {
            const size_t end = text.find("\r\n\r\n"), length = text.find("Content-Length: ");
            // 4 is the length of the blank line's mark, 16 that of "Content-Length: ". With the
            // mark at 60 and a length of 10, the request is whole at 74 bytes; without a length,
            // the mark is enough.
            return end != text.npos &&
                   (length == text.npos || text.size() >= end + 4 + std::stoul(text.substr(length + 16)));
        };
        while (!isWhole()) {
            const ssize_t count = recv(client, part, sizeof(part), 0);
            if (count <= 0)
                break;
            text.append(part, static_cast<size_t>(count));
        }
        return text;
    }

    Answer m_Answer;
    int m_Socket, m_Port = 0;
    std::thread m_Thread;
};
