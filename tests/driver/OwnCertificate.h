#pragma once

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <iterator>
#include <string>

// A new certificate for a server on this machine. Nobody vouches for it.
struct OwnCertificate
{
    explicit OwnCertificate(const std::filesystem::path& folder) : file(folder / "certificate.pem")
    {
        const std::string keyFile = folder / "key.pem";
        const std::string make = "openssl req -x509 -newkey rsa:2048 -nodes -days 2 -subj /CN=server -addext "
                                 "subjectAltName=IP:127.0.0.1 -keyout " +
                                 keyFile + " -out " + file + " 2>/dev/null";
        EXPECT_EQ(std::system(make.c_str()), 0);
        text = ContentOf(file);
        key = ContentOf(keyFile);
    }

    std::string file, text, key; // where the text stands, for whoever is to trust it

private:
    static std::string ContentOf(const std::string& file)
    {
        std::ifstream stream(file);
        return std::string(std::istreambuf_iterator<char>(stream), {});
    }
};
