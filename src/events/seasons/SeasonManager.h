#pragma once

namespace Corvane
{

// The seasons. None is open yet.
class SeasonManager
{
public:
    static bool SeasonOpen() { return false; }
    static bool GetOpenSeasonActivate() { return false; } // the second reward track
};

} // namespace Corvane
