#pragma once

#include <string>

namespace engine
{

// A new id that nobody else has and nobody can guess, whatever the seeds of the game: 36 characters with hyphens.
std::string NewGuid();

} // namespace engine
