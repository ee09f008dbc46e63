#pragma once

namespace Corvane
{

// The reward of each day. There is none yet.
class DailyBonusManager
{
public:
    static bool GetRedPointStatus() { return false; }
};

} // namespace Corvane
