#pragma once

namespace Corvane
{

// The seasons. None is open yet.
class SeasonManager
{
public:
    static bool SeasonOpen() { return false; }
};

} // namespace Corvane
