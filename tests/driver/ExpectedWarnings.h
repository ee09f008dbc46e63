#pragma once

#include <string_view>

struct ExpectedWarning
{
    std::string_view text;   // a part of the line
    std::string_view reason; // why ordinary play logs it all the same
};

// Any other warning or error fails the play or test in which it appears.
constexpr ExpectedWarning ExpectedWarnings[] = {
    {"StartForm: wait for enemy battle map display timed out", "there is no battlefield map to wait for yet"},
};
