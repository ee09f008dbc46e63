/*
 * Checks the two configuration files and copies them byte for byte to the assets. Each check
 * reports its faults to the job and does not throw for them, so one build shows as many as
 * possible. The copy is written even then; it is the reported error that fails the step.
 */
#include "compiler/Files.h"
#include "compiler/Job.h"
#include "engine/base/Json.h"

#include <algorithm>
#include <charconv>
#include <fmt/format.h>
#include <map>
#include <sstream>

namespace content
{
namespace
{

void CheckBuildInfo(Job& job, const std::filesystem::path& file, const std::string& text)
{
    using engine::Json;
    // Stays without the names when the text is JSON but no object, so each name is then reported
    // as missing.
    Json info;
    try {
        info = engine::ParseJson(text);
    } catch (const Json::parse_error& error) {
        job.Error(file, LineAt(text, error.byte), error.what());
        return;
    }
    for (const char* name : {"GameVersion", "CheckVersionUrl", "WindowsAppUrl", "MacOSAppUrl", "IOSAppUrl",
                             "AndroidAppUrl", "PrivacyUrl", "TermsOfServiceUrl", "SupportEmail", "RateUrl"})
        if (!info.contains(name) || !info[name].is_string())
            job.Error(file, 0, fmt::format("'{}' should be a text", name));
    for (const char* name : {"InternalGameVersion", "GmPressCount"})
        if (!info.contains(name) || !info[name].is_number_integer())
            job.Error(file, 0, fmt::format("'{}' should be a whole number", name));
}

// Lines of a name, a TAB and a whole number.
void CheckSettings(Job& job, const std::filesystem::path& file, const std::string& text)
{
    std::istringstream lines(text);
    std::map<std::string, int> values;
    int number = 0;
    // Counts before it reads, so the first line is 1, and comments and empty lines count too.
    for (std::string line; ++number, std::getline(lines, line);) {
        if (line.empty() || line.starts_with('#'))
            continue;
        const size_t tab = line.find('\t');
        int value = 0;
        const char* const end = line.data() + line.size();
        // The number has to reach to the end of the line: "5x" is refused. With nothing behind the
        // TAB the parser stops at the end as well, hence the last condition.
        if (tab == line.npos || std::from_chars(line.data() + tab + 1, end, value).ptr != end || tab + 1 == line.size())
            job.Error(file, number, "a line is a name, a TAB and a whole number");
        else if (!values.emplace(line.substr(0, tab), value).second)
            job.Error(file, number, fmt::format("'{}' stands here twice", line.substr(0, tab)));
    }
    if (!values.contains("Scene.Main"))
        job.Error(file, 0, "'Scene.Main' is missing");
    // A missing name reads as 0 here, so it is reported like a wrong value.
    if (values["Scene.Splash"] != 1)
        job.Error(file, 0, "'Scene.Splash' should be 1: start-up goes on from that scene only");
}

} // namespace

void CompileConfig(Job& job)
{
    const auto copy = [&](const char* name, const auto& check) {
        const std::filesystem::path file = job.Source("config") / name;
        const std::string text = ReadFile(file);
        check(job, file, text);
        job.Write(std::string("Assets/GameMain/Configs/") + name, text);
    };
    copy("BuildInfo.json", CheckBuildInfo);
    copy("DefaultConfig.txt", CheckSettings);
}

} // namespace content
