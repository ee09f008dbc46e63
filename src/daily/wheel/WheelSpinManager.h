#pragma once

namespace Corvane
{

// The wheel of fortune. It does not turn yet.
class WheelSpinManager
{
public:
    static bool GetRedPointStatus() { return false; }
};

} // namespace Corvane
