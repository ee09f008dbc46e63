/*
 * Plays one script from a command line and turns its outcome into an exit code. Read() fills the
 * Arguments, then PlayProgram() loads the script, adds what it asks of the game, makes the server
 * if one is wanted and only then the Driver, and runs the steps. When a step asks for a restart,
 * GoOnInNewProcess() replaces the process with a fresh one, whose command line Read() takes apart
 * again; each option written there needs its reader here. The state folder outlives these restarts
 * and is removed at the end by the process that owns it.
 */
#include "driver/PlayProgram.h"

#include "engine/base/Clock.h"
#include "engine/base/CommandLine.h"
#include "engine/platform/Reachability.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <string>
#include <tuple>
#include <unistd.h>
#include <vector>

namespace
{

// GoOnInNewProcess() writes these fields out again, except what the script itself tells, which the
// next process reads from the same file.
struct Arguments
{
    std::string file;
    Driver::Options game;
    bool ownFolder = false; // the state is thrown away at the end
    std::string device;     // whose state is in a folder of that name; none for the first
    int fromLine = 1;
};

constexpr const char* Usage = R"(corvane-play FILE [OPTIONS]    plays a script, off screen and as fast as it can

--data DIR          keeps the saved state there; without it, it is thrown away
--seed N            what is left to chance goes this way (1)
--size 1080x1920    of the screen

A script has one step a line, and comments after #:

)";

// Throws std::invalid_argument when there is no file, which PlayProgram() turns into exit code 2.
Arguments Read(int count, char** values)
{
    using engine::CommandLine;
    Arguments arguments;
    if (count < 2)
        throw std::invalid_argument("which play?");
    arguments.file = values[1];
    Driver::Options& game = arguments.game;
    // Without LANG the default of Driver::Options stays.
    if (const char* language = std::getenv("LANG"))
        game.language = language;
    CommandLine::Read(
        values + 2, values + count,
        {
            {"--data", [&](const std::string& value) { game.data = value; }},
            {"--seed", [&](const std::string& value) { game.seed = CommandLine::Whole(value); }},
            {"--size", [&](const std::string& value) { std::tie(game.width, game.height) = CommandLine::Size(value); }},
            // What one process hands to the next
            {"--temporary-data",
             [&](const std::string& value) {
                 // The folder comes from an earlier process that made it, so the duty to delete it
                 // is handed on together with its name.
                 game.data = value;
                 arguments.ownFolder = true;
             }},
            {"--from-line", [&](const std::string& value) { arguments.fromLine = std::stoi(value); }},
            {"--utc", [&](const std::string& value) { game.utc = CommandLine::Number(value); }},
            {"--zone", [&](const std::string& value) { game.zone = std::stoi(value); }},
            {"--server", [&](const std::string& value) { game.server = CommandLine::Number(value); }},
            {"--network", [&](const std::string& value) { game.network = value == "1"; }},
            {"--device", [&](const std::string& value) { arguments.device = value; }},
        });
    // mkdtemp() writes the new name over the six X, so it needs a buffer of its own that can be
    // changed. It returns a pointer into `folder`, which is copied before that string goes out of
    // scope.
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
    // Read once, so that the time and the zone belong to the same moment.
    const double now = engine::Clock::UtcNow();
    // The order is that of Read(): the file first, then pairs of name and value. The seed grows by
    // one with each restart, so a play begun with 1 goes on with 2 and then 3. An empty device is
    // still passed as an empty word, which keeps the pairs whole.
    std::vector<std::string> words = {"/proc/self/exe",
                                      arguments.file,
                                      arguments.ownFolder ? "--temporary-data" : "--data",
                                      arguments.game.data,
                                      "--seed",
                                      std::to_string(arguments.game.seed + 1),
                                      "--size",
                                      std::to_string(arguments.game.width) + "x" +
                                          std::to_string(arguments.game.height),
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
    // execv() wants plain pointers and a null at the end. They point into `words`, so the loop
    // goes by reference and `words` must not change afterwards.
    std::vector<char*> values;
    for (std::string& word : words)
        values.push_back(word.data());
    values.push_back(nullptr);
    // Comes back only when it fails; otherwise the new program takes over in the same process and
    // no destructor of this one runs.
    execv(values[0], values.data());
    std::perror("restart");
    std::_Exit(1);
}

} // namespace

// Returns 0 when the play went well, 1 when a step or anything else failed, and 2 for
// std::invalid_argument, which std::stoi also throws for a word that is no number.
int PlayProgram(int count, char** values, const MakeBackend& makeCloud)
{
    if (count == 2 && values[1] == std::string("--help")) {
        std::cout << Usage << Play::Help();
        return 0;
    }
    try {
        Arguments arguments = Read(count, values);
        const Play play(arguments.file);
        arguments.game.open = play.Open();
        arguments.game.newcomer = play.IsNewcomer();
        // Stands outside the block because it is still read after the driver and the server are
        // gone.
        Play::Result result;
        {
            // The root of all state. game.data may point to a device's folder below it while the
            // driver runs.
            const std::string folder = arguments.game.data;
            std::unique_ptr<Play::Backend> cloud;
            if (play.HasCloud()) {
                if (!makeCloud)
                    throw std::invalid_argument("this play needs a server, which corvane-play-cloud has");
                // The server is made before the Driver, so the clock must have the play's time by
                // now.
                engine::Clock::SetUtc(arguments.game.utc);
                cloud = makeCloud(folder + "/cloud");
                arguments.game.services = cloud->Address();
            }
            // With the folder /tmp/x and the device "b" the game saves in /tmp/x/b, while the
            // server stays in /tmp/x/cloud and is shared by all devices.
            if (!arguments.device.empty())
                arguments.game.data = folder + "/" + arguments.device;
            // Declared after `cloud`, so it is destroyed first and OnFrame's reference to `cloud`
            // holds for as long as the driver lives.
            Driver driver(arguments.game);
            driver.OnFrame = [&cloud] {
                if (cloud)
                    cloud->SetTime(engine::Clock::UtcNow());
            };
            result = play.Run(driver, cloud.get(), arguments.fromLine);
            // Back to the root, or the next process would add the device a second time and look in
            // /tmp/x/b/b.
            arguments.game.data = folder;
            if (!result.device.empty())
                arguments.device = result.device;
            // Must come before the removal below, since the next process goes on with the same
            // folder.
            if (result.restartAt)
                GoOnInNewProcess(arguments, driver, result.restartAt);
        }
        // The block has closed the driver and the server by now, so neither is still using the
        // folder.
        if (arguments.ownFolder)
            std::filesystem::remove_all(arguments.game.data);
        if (!result.failure.empty())
            std::cerr << result.failure << std::endl;
        return result.failure.empty() ? 0 : 1;
    } catch (const std::invalid_argument& error) {
        std::cerr << error.what() << "; corvane-play --help tells what there is\n";
        return 2;
    } catch (const std::exception& error) {
        std::cerr << error.what() << std::endl;
        return 1;
    }
}
