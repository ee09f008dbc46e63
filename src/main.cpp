#include <cstdio>
#include <exception>
#include <string>

#include "Program.h"
#include "engine/FrameLoop.h"
#include "engine/platform/HttpRequest.h"
#include "engine/platform/Window.h"

int main(int count, char** arguments)
{
    Program::Options options;
    for (int i = 1; i + 1 < count; i += 2) {
        const std::string name = arguments[i], value = arguments[i + 1];
        if (name == "--content")
            options.content = value;
        else if (name == "--data")
            options.data = value;
        else if (name == "--services")
            options.services = value;
        else if (name == "--authority")
            engine::HttpRequest::Trust(value);
        else if (name == "--size")
            std::sscanf(value.c_str(), "%dx%d", &options.width, &options.height);
    }
    try {
        Program::Start(options);
        engine::FrameLoop::RunWindow();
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
