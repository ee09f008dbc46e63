#include "engine/platform/HttpRequest.h"
#include "server/Server.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <unistd.h>

using engine::HttpRequest;

namespace
{

int StatusOf(const std::string& address)
{
    const HttpRequest request({.address = address});
    while (!request.IsDone())
        HttpRequest::Deliver(true);
    return request.GetReply().status;
}

} // namespace

// Nobody between the game and its server may listen or answer in its place.
TEST(HttpRequest, SpeaksOnlyToServersThatSomebodyVouchesFor)
{
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("http-" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    const std::string key = folder / "key.pem", certificate = folder / "certificate.pem";
    const std::string make = "openssl req -x509 -newkey rsa:2048 -nodes -days 2 -subj /CN=server -addext "
                             "subjectAltName=IP:127.0.0.1 -keyout " +
                             key + " -out " + certificate + " 2>/dev/null";
    ASSERT_EQ(std::system(make.c_str()), 0);
    const auto content = [](const std::string& file) {
        std::ifstream stream(file);
        return std::string(std::istreambuf_iterator<char>(stream), {});
    };
    const std::string database = "sqlite3://" + (folder / "server.db").string();
    const server::Server sealed({.database = database, .certificate = content(certificate), .key = content(key)});
    EXPECT_EQ(StatusOf(sealed.Address() + "/health"), 0);
    HttpRequest::Trust(certificate);
    EXPECT_EQ(StatusOf(sealed.Address() + "/health"), 200);
    HttpRequest::Trust("");

    const server::Server open({.database = database});
    EXPECT_EQ(StatusOf(open.Address() + "/health"), 200);
    const std::string port = open.Address().substr(open.Address().rfind(':'));
    EXPECT_EQ(StatusOf("http://0.0.0.0" + port + "/health"), 0) << "it leads there, but is no name of our own machine";
    std::filesystem::remove_all(folder);
}
