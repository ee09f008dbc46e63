/*
 * Reads the options, starts the program, runs its window and shuts it down again. The exit code
 * tells where it ended: 2 for arguments that can't be used, 1 for an exception while starting,
 * running or ending, 0 otherwise.
 */
#include "Program.h"
#include "engine/FrameLoop.h"
#include "engine/base/CommandLine.h"
#include "engine/platform/HttpRequest.h"
#include "engine/platform/Window.h"

#include <cstdio>
#include <exception>
#include <stdexcept>
#include <string>
#include <tuple>

using engine::CommandLine;

int main(int count, char** arguments)
{
    Program::Options options;
    // Makes a handler that writes an option's value straight into the given string; it holds a
    // reference, so the string must outlive the reading.
    const auto into = [](std::string& text) { return [&text](const std::string& value) { text = value; }; };
    try {
        CommandLine::Read(arguments + 1, arguments + count,
                          {{"--content", into(options.content)},
                           {"--data", into(options.data)},
                           {"--services", into(options.services)},
                           {"--authority", &engine::HttpRequest::Trust},
                           {"--size", [&options](const std::string& value) {
                                std::tie(options.width, options.height) = CommandLine::Size(value);
                            }}});
    } catch (const std::invalid_argument& error) {
        std::fprintf(stderr, "%s; ./run --help tells what there is\n", error.what());
        return 2;
    }
    try {
        Program::Start(options);
        engine::FrameLoop::RunWindow();
        // Reached only when the loop returns normally: an exception skips both SendLast and End.
        Program::SendLast();
        Program::End();
    }
    catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        engine::Window::Tell(error.what());
        return 1;
    }
    return 0;
}
