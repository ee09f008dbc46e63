#include "compiler/Files.h"
#include "compiler/Job.h"
#include "engine/base/Json.h"

#include <filesystem>
#include <fmt/format.h>

namespace content
{

// Copies the typefaces of Debian's packages fonts-noto-core, fonts-noto-cjk and fonts-symbola, and lists them for the
// text layout:
//
//   {"fonts": [{"file": "NotoSans-Bold.ttf", "face": 0, "languages": ["*"], "weight": "bold"}, …]}
//
// A character takes the first face that knows it. Chinese, Japanese and Korean write the same characters differently,
// so a face that names the language goes before those that serve all.
void CompileFonts(Job& job)
{
    struct Face
    {
        const char* file;
        int number;
        const char* language;
    };
    static constexpr Face faces[] = {
        {"truetype/noto/NotoSans-Bold.ttf", 0, "*"}, // Latin with Vietnamese, Greek, Cyrillic
        {"truetype/noto/NotoSansArabic-Bold.ttf", 0, "*"},
        {"truetype/noto/NotoSansThai-Bold.ttf", 0, "*"},
        {"truetype/noto/NotoSansDevanagari-Bold.ttf", 0, "*"},
        {"opentype/noto/NotoSansCJK-Bold.ttc", 2, "ChineseSimplified"}, // also serves names in other languages
        {"opentype/noto/NotoSansCJK-Bold.ttc", 3, "ChineseTraditional"},
        {"opentype/noto/NotoSansCJK-Bold.ttc", 0, "Japanese"},
        {"opentype/noto/NotoSansCJK-Bold.ttc", 1, "Korean"},
        {"truetype/noto/NotoSansSymbols-Bold.ttf", 0, "*"},
        {"truetype/noto/NotoSansSymbols2-Regular.ttf", 0, "*"},
        {"truetype/ancient-scripts/Symbola_hint.ttf", 0, "*"}, // faces and things, which many have in their names
    };

    engine::Json list = engine::Json::array();
    std::filesystem::path last;
    for (const auto& [file, number, language] : faces) {
        const std::filesystem::path source = std::filesystem::path("/usr/share/fonts") / file;
        const std::string name = source.filename();
        if (!std::filesystem::exists(source)) {
            job.Error(source, 0,
                      "this font is missing; install the packages fonts-noto-core, fonts-noto-cjk and fonts-symbola");
            continue;
        }
        if (source != last)
            job.Write("Assets/GameMain/Fonts/" + name, ReadFile(source));
        last = source;
        list.push_back({{"file", name},
                        {"face", number},
                        {"languages", {language}},
                        {"weight", name.find("Bold") != name.npos ? "bold" : "regular"}});
    }
    job.Write("Assets/GameMain/Fonts/fonts.json", engine::JsonText({{"fonts", list}}));
}

} // namespace content
