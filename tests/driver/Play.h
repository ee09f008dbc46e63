#pragma once

#include <string>

#include "driver/Driver.h"

class Cloud;

// A script that plays the game: one command a line, `#` starts a comment.
//
//   newcomer                   in the first line: a player who has not seen the comic, guides and stories yet
//   open 20 44                 these features of the table SystemOpen are open during the whole play
//   given stage 1-5            what the player has from the start; before the first screen
//   given camp 1-4
//   given skill 9 12 0         12 copies of skill 9, which goes along in slot 0; without a slot it stays at home
//   given redbottles 6
//   given trophies 20
//   given rune 15 1            that rune at this level
//   given hero 3 5 1           hero 3 with 5 stars, likewise in slot 1 (to 3)
//   cloud                      in the first lines: accounts, copies of the progress and rankings work, on a
//                              server of the play's own; several devices can share it
//   wait 2.5                   150 frames pass
//   until StartBtn 10          until that control can be tapped
//   see GuideArrow 10          until it is visible, whether or not it can be tapped
//   gone LoadingForm 10        until it is no longer visible
//   tap StartBtn               as a finger would; fails when something covers it
//   follow _upgradesButton 5   waits until the tutorial lights that control, and taps it
//   guided 3                   taps and prints whatever the tutorial lights, until it has lit nothing for 3 s
//   tap? spawnButton           the same, but does nothing when it can't be tapped now
//   tapat 540 960              the same at a place of the reference screen, from the top left
//   drag 540 1500 540 600 0.3  a finger moves in 0.3 s
//   fight 120                  the soldiers are sent in turn, until the battle is over
//   expect coinText 10         fails unless that control shows this text
//   text coinText              prints "coinText: 10"
//   time                       prints the game's time in seconds
//   picture start.png          what the player sees now
//   clock 2027-01-03 08:00:00  sets the device's local time
//   dice 7                     what is left to chance goes the same way from here on
//   zone -5                    the device travels: so many hours ahead of UTC
//   server 2027-01-03 08:00:00 our server tells its time, in UTC
//   network off                until "network on"
//   trouble CannotOpen         the ads service has this trouble from now on; services/AdTrouble.h lists them
//   film SunCatcher            shows this film now
//   line silent                the way to that server, until "line sound"; driver/Cloud.h lists what it can be
//   type AddressInput a@b.org  taps that field and types
//   restart                    the process ends as if killed; a new one goes on from the saved state
//   device tablet              the same, on another device: each name has its own state
//   quits 10                   the game ends by itself within 10 s; the next line must be a new start
//   figures                    what the next second of drawn frames costs
class Play
{
public:
    explicit Play(const std::string& file);

    // What the game must be started with.
    const std::vector<int>& Open() const { return m_Open; }
    bool IsNewcomer() const { return m_IsNewcomer; }
    bool HasCloud() const { return m_HasCloud; }

    struct Result
    {
        std::string failure; // "line N: why"; empty when all went well
        int restartAt = 0;   // the line with which a new process goes on; 0 at the end
        std::string device;  // on which it does; empty for the same
    };
    Result Run(Driver& driver, Cloud* cloud, int fromLine) const;

private:
    std::vector<std::string> m_Lines;
    std::vector<int> m_Open;
    bool m_IsNewcomer = false, m_HasCloud = false;
};
