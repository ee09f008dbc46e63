/*
 * Checks whom a request will speak to, by running one server with its own certificate and one
 * without encryption. The sealed one gives status 0 until its certificate is trusted and 200
 * afterwards; the open one answers under its own address, but not under 0.0.0.0. StatusOf carries
 * out the requests for both.
 */
#include "engine/platform/HttpRequest.h"

#include "driver/OwnCertificate.h"
#include "server/Server.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>

using engine::HttpRequest;

namespace
{

int StatusOf(const std::string& address)
{
    const HttpRequest request({.address = address});
    // An answer arrives through Deliver, so it has to be called until the request is done; 0 means
    // that none came.
    while (!request.IsDone())
        HttpRequest::Deliver(true);
    return request.GetReply().status;
}

} // namespace

// Nobody between the game and its server may listen or answer in its place.
TEST(HttpRequest, SpeaksOnlyToServersThatSomebodyVouchesFor)
{
    // The process number keeps runs at the same time apart.
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("http-" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    const OwnCertificate certificate(folder);
    const std::string database = "sqlite3://" + (folder / "server.db").string();
    const server::Server sealed({.database = database, .certificate = certificate.text, .key = certificate.key});
    EXPECT_EQ(StatusOf(sealed.Address() + "/health"), 0);
    HttpRequest::Trust(certificate.file);
    EXPECT_EQ(StatusOf(sealed.Address() + "/health"), 200);
    HttpRequest::Trust("");

    const server::Server open({.database = database});
    EXPECT_EQ(StatusOf(open.Address() + "/health"), 200);
    const std::string port = open.Address().substr(open.Address().rfind(':'));
    EXPECT_EQ(StatusOf("http://0.0.0.0" + port + "/health"), 0) << "it leads there, but is no name of our own machine";
    std::filesystem::remove_all(folder);
}
