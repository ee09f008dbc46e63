#pragma once

#include "compiler/Job.h"

#include <filesystem>
#include <iosfwd>
#include <vector>

namespace content
{

// The steps of this game's content.
const std::vector<Step>& AllSteps();

// Brings the output folder up to date: runs the steps whose sources have changed since the last time, side by side.
// Answers whether everything fits together. Complaints go to `errors`, one a line and sorted, all else to `notes`.
bool Build(const std::filesystem::path& content, const std::filesystem::path& output, const std::vector<Step>& steps,
           std::ostream& notes, std::ostream& errors);

} // namespace content
