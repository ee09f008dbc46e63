#pragma once

namespace Corvane
{

// What the camp earns while nobody plays. It does not yet.
class IdleManager
{
public:
    static bool GetRedPointStatus() { return false; }
};

} // namespace Corvane
