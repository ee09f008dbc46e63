#include "server/Secrets.h"

#include <array>
#include <sodium.h>
#include <stdexcept>

namespace server
{
namespace
{

void Start()
{
    if (sodium_init() < 0)
        throw std::runtime_error("no random numbers");
}

template <size_t Size>
std::string Hex(const std::array<unsigned char, Size>& bytes)
{
    std::string text(2 * Size + 1, '\0');
    sodium_bin2hex(text.data(), text.size(), bytes.data(), Size);
    text.pop_back();
    return text;
}

template <size_t Size>
std::array<unsigned char, Size> FromHex(const std::string& text)
{
    std::array<unsigned char, Size> bytes{};
    sodium_hex2bin(bytes.data(), Size, text.data(), text.size(), nullptr, nullptr, nullptr);
    return bytes;
}

const unsigned char* Bytes(const std::string& text)
{
    return reinterpret_cast<const unsigned char*>(text.data());
}

} // namespace

std::string NewSecret()
{
    Start();
    std::array<unsigned char, 32> bytes;
    randombytes_buf(bytes.data(), bytes.size());
    return Hex(bytes);
}

std::string HashOf(const std::string& secret)
{
    std::array<unsigned char, 32> hash;
    crypto_generichash(hash.data(), hash.size(), Bytes(secret), secret.size(), nullptr, 0);
    return Hex(hash);
}

std::string SealOf(const std::string& text, const std::string& key)
{
    std::array<unsigned char, crypto_auth_BYTES> seal;
    crypto_auth(seal.data(), Bytes(text), text.size(), FromHex<crypto_auth_KEYBYTES>(key).data());
    return Hex(seal);
}

bool IsSealOf(const std::string& seal, const std::string& text, const std::string& key)
{
    const std::string right = SealOf(text, key);
    return seal.size() == right.size() && sodium_memcmp(seal.data(), right.data(), right.size()) == 0;
}

std::string HashOfPassword(const std::string& password)
{
    Start();
    std::array<char, crypto_pwhash_STRBYTES> hash;
    if (crypto_pwhash_str(hash.data(), password.data(), password.size(), crypto_pwhash_OPSLIMIT_INTERACTIVE,
                          crypto_pwhash_MEMLIMIT_INTERACTIVE) != 0)
        throw std::bad_alloc();
    return hash.data();
}

bool IsPassword(const std::string& password, const std::string& hash)
{
    return crypto_pwhash_str_verify(hash.c_str(), password.data(), password.size()) == 0;
}

} // namespace server
