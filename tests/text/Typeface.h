/*
 * Gives test suites a folder of assets with real fonts in it. Before a suite's first test the
 * system's Noto fonts are linked into a temporary root, a fonts.json is written beside them, and
 * Assets is pointed there. The tests of a suite share that folder, so only the language is put
 * back after each of them.
 */
#pragma once

#include "engine/platform/Assets.h"
#include "engine/text/Fonts.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

namespace engine
{

// Tests that set texts, with the fonts that the content compiler would copy.
class Typeface : public testing::Test
{
protected:
    static void SetUpTestSuite()
    {
        namespace fs = std::filesystem;
        // The process id keeps test processes that run side by side out of each other's folder.
        const fs::path root = fs::path(testing::TempDir()) / ("typeface-" + std::to_string(getpid()));
        const fs::path fonts = root / "Assets/GameMain/Fonts";
        fs::create_directories(fonts);
        for (const char* name :
             {"NotoSans-Bold.ttf", "NotoSansArabic-Bold.ttf", "NotoSansThai-Bold.ttf", "NotoSansDevanagari-Bold.ttf"})
            fs::create_symlink(fs::path("/usr/share/fonts/truetype/noto") / name, fonts / name);
        fs::create_symlink("/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", fonts / "NotoSansCJK-Bold.ttc");
        // The stream is a temporary, so the file is closed before Assets learns of the root.
        std::ofstream(fonts / "fonts.json") << R"({"fonts": [
            {"file": "NotoSans-Bold.ttf", "languages": ["*"]},
            {"file": "NotoSansArabic-Bold.ttf", "languages": ["*"]},
            {"file": "NotoSansThai-Bold.ttf", "languages": ["*"]},
            {"file": "NotoSansDevanagari-Bold.ttf", "languages": ["*"]},
            {"file": "NotoSansCJK-Bold.ttc", "face": 2, "languages": ["ChineseSimplified"]},
            {"file": "NotoSansCJK-Bold.ttc", "face": 0, "languages": ["Japanese"]},
            {"file": "NotoSansCJK-Bold.ttc", "face": 1, "languages": ["Korean"]}]})";
        Assets::SetRoot(root.string());
        s_Root = root;
    }
    // This removes the links and not the fonts they lead to. It must happen, because a second
    // suite in the same process uses the same path, and create_symlink throws where a link already
    // exists.
    static void TearDownTestSuite() { std::filesystem::remove_all(s_Root); }
    void TearDown() override { Fonts::SetLanguage("English"); }

private:
    static inline std::filesystem::path s_Root;
};

} // namespace engine
