#pragma once

#include <cstdint>
#include <ctime>

namespace engine
{

// All the game's times. The frame loop advances them, or a test does.
class Clock
{
public:
    // Game time stands still while the game is paused and runs faster at a higher speed. It is a double, since small
    // steps added to a float drift.
    static double GameTime() { return s_GameTime; }
    static float Delta() { return s_Delta; }

    // Follows the frames but not the game speed: screen fades, pulses, whatever moves while the game is paused.
    static double UnscaledTime() { return s_UnscaledTime; }
    static float UnscaledDelta() { return s_UnscaledDelta; }

    // Seconds that have really passed, long stalls and the machine's sleep included.
    static double RealTime() { return s_RealTime; }

    static uint32_t Frame() { return s_Frame; }

    // Starts the next frame, `seconds` after the last one. Game and unscaled time take at most the longest frame of it,
    // so that a stall throws nobody across the field.
    static constexpr double LongestFrame = 0.1;
    static void Advance(double seconds);

    // The next frame of something that covers the game: only real time passes.
    static void StandStill(double seconds);

    // 1 is normal; 0 is paused. Resuming returns to the last speed above 0, and does nothing while the game runs: so a
    // dialog, an advertisement and the buff choice can pause and resume across each other.
    static float Speed() { return s_Speed; }
    static void SetSpeed(float speed);
    static void Pause() { SetSpeed(0); }
    static void Resume();
    static bool IsPaused() { return s_Speed == 0; }

    static constexpr double Day = 86400; // seconds

    // The device's clock, in seconds since 1970, and its distance from UTC at that moment.
    static double UtcNow();
    static int ZoneOffset(double utc);
    static double LocalNow() { return UtcNow() + ZoneOffset(UtcNow()); }

    // Puts the device's clock and zone where a test wants them; from then on it moves with real time.
    static void SetUtc(double utc);
    static void SetZoneOffset(int seconds);

    // Back to the beginning, with the device's own clock.
    static void Reset();

private:
    static inline double s_GameTime = 0, s_UnscaledTime = 0, s_RealTime = 0;
    static inline float s_Delta = 0, s_UnscaledDelta = 0;
    static inline float s_Speed = 1, s_LastSpeed = 1;
    static inline uint32_t s_Frame = 0;
};

} // namespace engine
