#pragma once

#include <cstdlib>

// How much of something a test does: a little usually, and in a long run as much as the environment says.
inline int LongRun(const char* name, int usual)
{
    const char* wanted = std::getenv(name);
    return wanted ? std::atoi(wanted) : usual;
}
