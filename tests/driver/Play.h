#pragma once

#include <string>

#include "driver/Driver.h"

// A script that plays the game: one command a line, `#` starts a comment.
//
//   wait 2.5                   150 frames pass
//   until StartBtn 10          until that control can be tapped
//   gone LoadingForm 10        until it is no longer visible
//   tap StartBtn               as a finger would; fails when something covers it
//   tap? spawnButton           the same, but does nothing when it can't be tapped now
//   tapat 540 960              the same at a place of the reference screen, from the top left
//   drag 540 1500 540 600 0.3  a finger moves in 0.3 s
//   fight 120                  the soldiers are sent in turn, until the battle is over
//   expect coinText 10         fails unless that control shows this text
//   text coinText              prints "coinText: 10"
//   picture start.png          what the player sees now
//   clock 2027-01-03 08:00:00  sets the device's local time
//   restart                    the process ends as if killed; a new one goes on from the saved state
//   figures                    what the next second of drawn frames costs
class Play
{
public:
    explicit Play(const std::string& file);

    struct Result
    {
        std::string failure; // "line N: why"; empty when all went well
        int restartAt = 0;   // the line with which a new process goes on; 0 at the end
    };
    Result Run(Driver& driver, int fromLine) const;

private:
    std::vector<std::string> m_Lines;
};
