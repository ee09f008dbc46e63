#pragma once

#include "compression/StringCompressionHelper.h"
#include "server/Clock.h"
#include "server/Server.h"

#include <atomic>
#include <filesystem>
#include <gtest/gtest.h>
#include <map>
#include <mutex>
#include <nlohmann/json.hpp>

using Json = nlohmann::ordered_json;

// What a device sends and gets, over a connection of its own.
class Client
{
public:
    struct Answer
    {
        long status = 0; // 0: none came
        std::string body;

        Json Record() const; // empty when the body is none
    };
    using Headers = std::map<std::string, std::string>;

    // With the file of an authority it trusts only that one. Limits count by address, and this machine has many.
    explicit Client(std::string address, std::string authority = "", std::string from = "127.0.0.1");
    ~Client();
    Client(const Client&) = delete;

    Answer Send(const std::string& method, const std::string& path, const std::string& body = "",
                const Headers& headers = {});

    // Speaks at most TLS 1.1, as only old programs do.
    void SpeakOldTls() { m_SpeaksOldTls = true; }

    // Accounts.
    std::string SignIn(const std::string& email, const std::string& password, bool create = false); // the ID token
    void OpenSession(const std::string& idToken);
    void CreateAccount(const std::string& email);
    Answer Write(const std::string& method, const std::string& copy, long long number);
    Answer Read(const std::string& member = "");

    std::string userId, session, email;

    // The backend, as the game speaks to it: a token first, then the request; what comes back is unpacked.
    std::string TokenOf(const std::string& player);
    Answer Ask(const std::string& player, const std::string& path, const Json& record);
    Answer Submit(const std::string& player, long long trophies, long long kingLevel = 0,
                  const std::string& name = "Name");

private:
    std::string m_Address, m_Authority, m_From;
    void* m_Curl;
    bool m_SpeaksOldTls = false;
};

std::string Pack(const std::string& text);
Json Unpack(const std::string& envelope);

// A server on a free port, with a database in a folder of its own and a clock that stands still.
class ServerTest : public testing::Test
{
protected:
    ServerTest();
    ~ServerTest() override;

    void Restart();
    void Wait(long long seconds) { m_Now += seconds; }
    std::string Logged();
    std::string Rows(const std::string& statements); // what the database answers, a line for each row

    std::filesystem::path m_Folder;
    std::atomic<long long> m_Now = 1'798'000'000; // Wednesday, 2026-12-23 04:26:40
    server::Options m_Options;
    std::unique_ptr<server::Server> m_Server;

private:
    std::mutex m_Mutex;
    std::string m_Log;
};
