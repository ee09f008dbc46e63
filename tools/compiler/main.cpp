#include "compiler/Build.h"

#include <chrono>
#include <iostream>

int main(int count, char** arguments)
{
    if (count != 3) {
        std::cerr << "Usage: compile-content <content folder> <output folder>\n";
        return 2;
    }
    using Clock = std::chrono::steady_clock;
    const Clock::time_point begin = Clock::now();
    const bool fits = content::Build(arguments[1], arguments[2], content::AllSteps(), std::cout, std::cerr);
    const auto seconds = std::chrono::round<std::chrono::seconds>(Clock::now() - begin).count();
    if (seconds > 0)
        std::cout << "Content compiled in " << seconds << " s\n";
    return fits ? 0 : 1;
}
