/*
 * Makes a copy of the game's content with a changed BuildInfo.json and puts a small script in
 * place of the program that opens addresses. The game learns of both through the environment,
 * CONTENT and PATH, which the destructor puts back before it removes the folder. An opened address
 * lands in a file, and TakeOpened fetches it from there.
 */
#include "shell/settings/OwnBuild.h"

#include "driver/Content.h"

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fmt/format.h>
#include <fstream>
#include <nlohmann/json.hpp>
#include <thread>
#include <unistd.h>

namespace Corvane
{
namespace
{

namespace fs = std::filesystem;

std::string Variable(const char* name)
{
    const char* value = std::getenv(name);
    return value ? value : "";
}

} // namespace

OwnBuild::OwnBuild(const std::string& buildInfo)
    : m_Folder(fs::temp_directory_path() / fmt::format("build-{}", getpid())), m_Path(Variable("PATH")),
      m_Content(Variable("CONTENT"))
{
    fs::remove_all(m_Folder);
    CopyContent(m_Folder + "/content", "Assets/GameMain/Configs/BuildInfo.json", [&](const std::string& own) {
        nlohmann::json info = nlohmann::json::parse(own);
        info.update(nlohmann::json::parse(buildInfo));
        return info.dump();
    });
    setenv("CONTENT", (m_Folder + "/content").c_str(), 1);

    // The program that desktops have for addresses.
    const fs::path opener = fs::path(m_Folder) / "xdg-open";
    // Written under another name and then moved, so that TakeOpened cannot find the file half
    // written.
    std::ofstream(opener) << "#!/bin/sh\nprintf %s \"$1\" > " << m_Folder << "/new && mv " << m_Folder << "/new "
                          << m_Folder << "/opened\n";
    fs::permissions(opener, fs::perms::owner_all);
    // In front of the old PATH, so that this xdg-open is found first and the script still finds
    // mv.
    setenv("PATH", (m_Folder + ":" + m_Path).c_str(), 1);
}

OwnBuild::~OwnBuild()
{
    setenv("PATH", m_Path.c_str(), 1);
    // Variable reads an unset CONTENT as an empty text, so empty means that it goes away again.
    if (m_Content.empty())
        unsetenv("CONTENT");
    else
        setenv("CONTENT", m_Content.c_str(), 1);
    fs::remove_all(m_Folder);
}

std::string OwnBuild::TakeOpened() const
{
    const fs::path note = fs::path(m_Folder) / "opened";
    // At most 100 times 20 ms, two seconds; after that the missing file gives an empty text.
    // Removing the note makes the next call wait for a new one.
    for (int i = 0; i < 100 && !fs::exists(note); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
    std::string address;
    std::getline(std::ifstream(note), address);
    fs::remove(note);
    return address;
}

} // namespace Corvane
