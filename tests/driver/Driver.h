#pragma once

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"

// Plays the real game without a display: a stepped clock, taps by name, pictures of what the player sees.
//
// A control is named by its object's name or by the end of its path ("LevelCompleteForm/ConfirmButton"); a name that fits
// two visible ones fails. Every failure is an exception with the reason.
class Driver
{
public:
    struct Options
    {
        std::string data; // none: a new folder, removed at the end
        int width = 1080, height = 1920;
        uint64_t seed = 1;
        double utc = 1799049600;          // 2027-01-04 08:00
        int zone = 0;                     // seconds ahead of it
        std::string language = "C.UTF-8"; // of the device, as LANG tells it; this one is English
        double server = 0;                // the time that our server has told; 0: it hasn't yet
        bool network = true;
        std::string services;  // the address of a server that really answers
        std::vector<int> open; // features of the table SystemOpen that need not be earned
        bool newcomer = false; // has seen neither the comic nor guides and stories, which come before everything else
    };

    explicit Driver(const Options& options);
    Driver() : Driver(Options()) {}
    ~Driver();

    std::function<void()> OnFrame; // before each
    void Frames(int count);
    void Wait(double seconds); // frames pass, at any game speed
    void Until(std::string_view name, double seconds);
    void Until(const std::function<bool()>& test, double seconds, const std::string& what);
    void Gone(std::string_view name, double seconds);

    void Tap(std::string_view name);
    bool TapIfPossible(std::string_view name);
    // Does as the tutorial wants: waits until it lights a control, and taps it.
    void Follow(std::string_view name, double seconds);
    std::string Lit() const; // the path of what the tutorial lights now, or nothing
    void TapAt(engine::Vec2 place); // of the reference screen, from the top left
    void Drag(engine::Vec2 from, engine::Vec2 to, double seconds);
    // Sends the soldiers in turn and takes the first card of each choice, until it is over or `until` can be tapped.
    void Fight(double seconds, std::string_view until = {});
    bool ChooseCard(int place = 1); // of a buff choice, 1 to 3; false when there is none

    std::string TextOf(std::string_view name) const;
    void Expect(std::string_view name, std::string_view text) const;
    void Picture(const std::string& file);
    void SetLocalClock(const std::string& dateAndTime); // moves the device's clock; the server's goes on
    void SetServerClock(const std::string& dateAndTime); // UTC; the game hears it now
    void SleepUntil(const std::string& dateAndTime);     // local: real time passes, and nothing moves
    double ServerTime() const; // 0 before it was set

    // "cpu_ms_median=0.8 …" over the next second of drawn frames.
    std::string Figures();

    // Ends a drawn frame as a display would. Off screen nobody fetches the picture, so the graphics driver would put its
    // work off, and keep dropped textures for it, until somebody reads a pixel.
    static void ShowFrame();

    // What the game holds in memory, textures included, but not the program files that it shares with others: the
    // driver that draws without a graphics device is larger than the whole game.
    static double Megabytes();

    // The one visible object of a name, or none.
    engine::SceneObject* Find(std::string_view name) const;

    // Warnings and errors since the start fail a play and a test. Name those that a test provokes.
    void Allow(std::string part) { m_Allowed.push_back(std::move(part)); }
    void CheckLog();

private:
    engine::Vec2 ToPixels(engine::Vec2 place) const;
    void Listen();

    void TellServerTime(double utc);

    double m_ServerAhead = 0; // of real time
    std::string m_Folder;
    std::vector<std::string> m_Allowed, m_Complaints;
};
