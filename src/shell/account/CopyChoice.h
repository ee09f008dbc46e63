#pragma once

#include "engine/base/Task.h"

namespace Corvane
{

// Who goes on: the player as he is on this device, or his copy in the cloud. It must be decided after each sign-in, and
// when another device has gone on from the copy. Until then he plays here, and nothing is sent.
class CopyChoice
{
public:
    static bool IsDue();

    enum class Outcome
    {
        Clear, // nobody had to be asked
        Asked, // the player is looking at both
        Failed,
    };
    static engine::Task<Outcome> Settle();

    // For a quiet moment on the main screen: opens what the player has to decide, if anything.
    static engine::Task<> Remind();

private:
    static void TellOfEndedSession();
};

} // namespace Corvane
