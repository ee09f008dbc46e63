/*
 * Reads and writes whole files as bytes and finds line numbers in texts, with failures of reading
 * and writing reported as exceptions.
 */
#include "compiler/Files.h"

#include <algorithm>
#include <atomic>
#include <fstream>
#include <stdexcept>

namespace fs = std::filesystem;

namespace content
{

std::string ReadFile(const fs::path& file)
{
    std::ifstream stream(file, std::ios::binary);
    std::error_code error;
    const uintmax_t size = fs::file_size(file, error);
    std::string bytes(error ? 0 : size, '\0');
    if (error || !stream.read(bytes.data(), static_cast<std::streamsize>(bytes.size())))
        throw std::runtime_error("can not read " + file.string());
    return bytes;
}

void WriteFile(const fs::path& file, std::string_view bytes)
{
    // The number keeps threads that write the same file from sharing a partial one.
    static std::atomic<int> s_Count = 0;
    const fs::path part = file.string() + ".part" + std::to_string(++s_Count);
    fs::create_directories(file.parent_path());
    std::ofstream stream(part, std::ios::binary);
    stream.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    // Closing writes out what is still buffered, so a full disk may show only now; the check has
    // to come after it.
    stream.close();
    if (!stream) {
        fs::remove(part);
        throw std::runtime_error("can not write " + file.string());
    }
    fs::rename(part, file);
}

int LineAt(std::string_view text, size_t place)
{
    return 1 + static_cast<int>(std::ranges::count(text.substr(0, place), '\n'));
}

} // namespace content
