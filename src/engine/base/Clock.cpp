/*
 * Keeps real, unscaled and game time in static totals that move once a frame, and reads the
 * device's clock and zone unless these have been set. A set clock is stored as its distance from
 * real time, so it advances with the frames.
 */
#include "engine/base/Clock.h"

#include <algorithm>
#include <chrono>
#include <optional>

namespace engine
{
namespace
{

// Set by tests: the device's time minus the real time of the frame clock.
std::optional<double> s_UtcBase;
std::optional<int> s_ZoneOffset;

} // namespace

void Clock::Advance(double seconds)
{
    // A stall of 0.25 seconds at speed 2 adds 0.25 to real time, 0.1 to unscaled time and 0.2 to
    // game time. Negative steps count as 0.
    const double step = std::clamp(seconds, 0.0, LongestFrame);
    s_RealTime += std::max(seconds, 0.0);
    s_UnscaledDelta = static_cast<float>(step);
    s_UnscaledTime += step;
    s_Delta = static_cast<float>(step * s_Speed);
    s_GameTime += step * s_Speed;
    ++s_Frame;
}

void Clock::StandStill(double seconds)
{
    s_RealTime += std::max(seconds, 0.0);
    s_UnscaledDelta = s_Delta = 0;
    ++s_Frame;
}

void Clock::SetSpeed(float speed)
{
    s_Speed = std::max(speed, 0.0f);
    // A pause is not remembered here, so Resume still finds the speed from before it.
    if (s_Speed > 0)
        s_LastSpeed = s_Speed;
}

void Clock::Resume()
{
    if (IsPaused())
        s_Speed = s_LastSpeed;
}

double Clock::UtcNow()
{
    if (s_UtcBase)
        return *s_UtcBase + s_RealTime;
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

int Clock::ZoneOffset(double utc)
{
    if (s_ZoneOffset)
        return *s_ZoneOffset;
    // The zone is asked for the given moment, so summer time counts if it applied then.
    const auto moment = static_cast<std::time_t>(utc);
    std::tm local{};
    localtime_r(&moment, &local);
    return static_cast<int>(local.tm_gmtoff);
}

void Clock::SetUtc(double utc)
{
    s_UtcBase = utc - s_RealTime;
}

void Clock::SetZoneOffset(int seconds)
{
    s_ZoneOffset = seconds;
}

void Clock::Reset()
{
    s_GameTime = s_UnscaledTime = s_RealTime = 0;
    s_Delta = s_UnscaledDelta = 0;
    s_Speed = s_LastSpeed = 1;
    s_Frame = 0;
    s_UtcBase.reset();
    s_ZoneOffset.reset();
}

} // namespace engine
