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

    // Whoever has played on another device goes on there. If nothing is here that the copy lacks, he has nothing to
    // choose, and the run starts again with that camp.
    enum class Camp
    {
        Newest,
        Replaced,
        Disputed, // a choice is due
    };
    static engine::Task<Camp> Follow();

    // For a quiet moment on the main screen: follows him, and opens what he has to decide, if anything.
    static engine::Task<> Remind();

    // For whoever begins something: true while nobody knows whether this is still his camp. Asks when the last answer
    // is older than so many seconds.
    static bool IsOpen(double seconds);

private:
    static engine::Task<Camp> FindNewest();
    static engine::Task<> Ask();
    static void TellOfEndedSession();
};

} // namespace Corvane
