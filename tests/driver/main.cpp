// Plays a script: corvane-play FILE [--data DIR] [--seed N] [--size 1080x1920]

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <memory>
#include <string>
#include <vector>

#include <unistd.h>

#include "driver/Cloud.h"
#include "driver/Play.h"
#include "engine/base/Clock.h"
#include "engine/platform/Reachability.h"

namespace
{

// main() changes `game` and `device` along the way, and GoOnInNewProcess() writes out their latest
// values for the next process to read.
struct Arguments
{
    std::string file;
    Driver::Options game;
    bool ownFolder = false; // the state is thrown away at the end
    std::string device;     // whose state is in a folder of that name; none for the first
    int fromLine = 1;
};

// Starts from the defaults of Driver::Options and replaces what the environment and the words
// give. A number that can't be parsed makes std::stoi and its kin throw, which ends main() with 1.
Arguments Read(int count, char** values)
{
    Arguments arguments;
    arguments.file = count > 1 ? values[1] : "";
    if (const char* language = std::getenv("LANG"))
        arguments.game.language = language;
    // Words come in pairs after the file, so the loop goes on by two, and i + 1 < count keeps the
    // value within the array.
    for (int i = 2; i + 1 < count; i += 2) {
        const std::string name = values[i], value = values[i + 1];
        if (name == "--data" || name == "--temporary-data")
            arguments.game.data = value;
        else if (name == "--seed")
            arguments.game.seed = std::stoull(value);
        else if (name == "--size")
            std::sscanf(value.c_str(), "%dx%d", &arguments.game.width, &arguments.game.height);
        else if (name == "--from-line")
            arguments.fromLine = std::stoi(value);
        else if (name == "--utc")
            arguments.game.utc = std::stod(value);
        else if (name == "--zone")
            arguments.game.zone = std::stoi(value);
        else if (name == "--server")
            arguments.game.server = std::stod(value);
        else if (name == "--network")
            arguments.game.network = value == "1";
        else if (name == "--device")
            arguments.device = value;
        // Once set it stays set, whatever options follow. A folder named by --data alone belongs
        // to the user and is kept.
        arguments.ownFolder = arguments.ownFolder || name == "--temporary-data";
    }
    // Nobody named a folder, so a new one is made under the system's temporary directory.
    // mkdtemp() fills in the X in place, which is why `folder` is a string of its own and not a
    // constant.
    if (arguments.game.data.empty()) {
        std::string folder = std::filesystem::temp_directory_path() / "play-XXXXXX";
        arguments.game.data = mkdtemp(folder.data());
        arguments.ownFolder = true;
    }
    return arguments;
}

// Like a killed process, this one saves nothing and tidies nothing up.
[[noreturn]] void GoOnInNewProcess(const Arguments& arguments, const Driver& driver, int line)
{
    // One reading serves both --utc and --zone; the offset has to fit the very time that is passed
    // on.
    const double now = engine::Clock::UtcNow();
    // /proc/self/exe is the running program itself on Linux, however it was started. Names and
    // order have to match what Read() understands. The size is joined to the form "1080x1920" that
    // its sscanf() splits, and the seed is raised by one so that the next process doesn't repeat
    // the chances of this one.
    std::vector<std::string> words = {"/proc/self/exe",
                                      arguments.file,
                                      arguments.ownFolder ? "--temporary-data" : "--data",
                                      arguments.game.data,
                                      "--seed",
                                      std::to_string(arguments.game.seed + 1),
                                      "--size",
                                      std::to_string(arguments.game.width) + "x" + std::to_string(arguments.game.height),
                                      "--from-line",
                                      std::to_string(line),
                                      "--utc",
                                      std::to_string(now),
                                      "--zone",
                                      std::to_string(engine::Clock::ZoneOffset(now)),
                                      "--server",
                                      std::to_string(driver.ServerTime()),
                                      "--network",
                                      engine::Reachability::IsReachable() ? "1" : "0",
                                      "--device",
                                      arguments.device};
    // These pointers borrow the text in `words`, which therefore has to live unchanged until
    // execv().
    std::vector<char*> values;
    for (std::string& word : words)
        values.push_back(word.data());
    values.push_back(nullptr);
    // Only a failure gets past this call. Then _Exit() still leaves without destructors, so that
    // nothing is saved in that case either.
    execv(values[0], values.data());
    std::perror("restart");
    std::_Exit(1);
}

} // namespace

// Gives 0 for a play that went well, and 1 for a failed step or an exception.
int main(int count, char** values)
{
    try {
        Arguments arguments = Read(count, values);
        const Play play(arguments.file);
        // Both come from the script and not from the options, so a restarted process finds them
        // again by loading the same file.
        arguments.game.open = play.Open();
        arguments.game.newcomer = play.IsNewcomer();
        Play::Result result;
        {
            // Kept apart because game.data is bent to a device's folder below, while the server,
            // the restart and the removal need the root.
            const std::string folder = arguments.game.data;
            std::unique_ptr<Cloud> cloud;
            if (play.HasCloud()) {
                // Comes before the Cloud is made, so that the server doesn't begin at another time
                // than the play.
                engine::Clock::SetUtc(arguments.game.utc);
                cloud = std::make_unique<Cloud>(folder + "/cloud");
                arguments.game.services = cloud->Address();
            }
            // The first device saves in the root itself, each named one in a folder below it.
            if (!arguments.device.empty())
                arguments.game.data = folder + "/" + arguments.device;
            // The order of declaration matters: the driver goes before the cloud at the end of the
            // block, and its OnFrame refers to `cloud`. That function hands the game's time to the
            // server, so the two clocks keep together.
            Driver driver(arguments.game);
            driver.OnFrame = [&cloud] {
                if (cloud)
                    cloud->SetTime(engine::Clock::UtcNow());
            };
            result = play.Run(driver, cloud.get(), arguments.fromLine);
            // Has to be undone before a restart, because the next process adds the device's folder
            // itself.
            arguments.game.data = folder;
            if (!result.device.empty())
                arguments.device = result.device;
            // Doesn't return, so the removal below is left to the last process of the chain.
            if (result.restartAt)
                GoOnInNewProcess(arguments, driver, result.restartAt);
        }
        // Waits for the end of the block, when the driver and the server have let go of their
        // files.
        if (arguments.ownFolder)
            std::filesystem::remove_all(arguments.game.data);
        if (!result.failure.empty())
            std::cerr << result.failure << std::endl;
        return result.failure.empty() ? 0 : 1;
    }
    catch (const std::exception& error) {
        std::cerr << error.what() << std::endl;
        return 1;
    }
}
