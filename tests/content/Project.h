/*
 * The fixture under all these tests: it creates a temporary folder, fills its content part with
 * the files a test writes, and runs the build from there into its out part. Both parts stay until
 * TearDown, so that a later Compile in the same test meets the results of the earlier ones.
 */
#pragma once

#include "compiler/Build.h"
#include "compiler/Files.h"

#include <filesystem>
#include <fmt/ranges.h>
#include <fstream>
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>
#include <sstream>
#include <string>

namespace content
{

// A small content folder of its own for each test.
class Project : public testing::Test
{
protected:
    void SetUp() override
    {
        // mkdtemp replaces the X's in place, so it needs a string of its own that it may write to.
        std::string name = (std::filesystem::temp_directory_path() / "content-XXXXXX").string();
        ASSERT_TRUE(mkdtemp(name.data()));
        m_Folder = name;
        std::filesystem::create_directories(m_Folder / "content");
    }
    void TearDown() override { std::filesystem::remove_all(m_Folder); }

    void Write(const std::string& file, std::string_view text) { WriteFile(m_Folder / "content" / file, text); }
    void Remove(const std::string& file) { std::filesystem::remove(m_Folder / "content" / file); }

    // Answers with the complaints, their paths counted from the content folder.
    std::string Compile(const std::vector<Step>& steps = AllSteps())
    {
        std::ostringstream notes, errors;
        // The outcome and the notes are those of the latest run; each call overwrites them.
        m_Succeeded = Build(m_Folder / "content", m_Folder / "out", steps, notes, errors);
        m_Notes = notes.str();
        std::string text = errors.str();
        const std::string prefix = (m_Folder / "content/").string();
        // The folder has another name in each run, so its path is cut out to let tests compare
        // whole complaints.
        for (size_t at = text.find(prefix); at != text.npos; at = text.find(prefix))
            text.erase(at, prefix.size());
        return text;
    }

    std::filesystem::path Asset(const std::string& name) const { return m_Folder / "out/Assets/GameMain" / name; }
    std::string Read(const std::string& asset) const { return ReadFile(Asset(asset)); }
    nlohmann::json ReadJson(const std::string& asset) const { return nlohmann::json::parse(Read(asset)); }

    std::filesystem::path m_Folder;
    std::string m_Notes;
    bool m_Succeeded = false;
};

} // namespace content
