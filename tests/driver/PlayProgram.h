#pragma once

#include "driver/Play.h"

#include <functional>
#include <memory>
#include <string>

// Keeps what it stores in that folder.
using MakeBackend = std::function<std::unique_ptr<Play::Backend>(const std::string& folder)>;

// What main() returns. Without `makeCloud` a play can't have one, and the program links no server.
int PlayProgram(int count, char** values, const MakeBackend& makeCloud = {});
