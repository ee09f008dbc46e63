#include "engine/ui/SecondTap.h"

#include "engine/base/Clock.h"

namespace engine
{
namespace
{

constexpr double LongestPause = 0.3; // seconds between the two
constexpr double Never = -1;
double s_Since = Never; // in true time: the game's own stands still below a film

} // namespace

void SecondTap::Ignore()
{
    s_Since = Clock::RealTime();
}

bool SecondTap::IsIgnored()
{
    const double passed = Clock::RealTime() - s_Since;
    return s_Since != Never && passed >= 0 && passed < LongestPause; // below 0: the clock has begun anew
}

void SecondTap::Forget()
{
    s_Since = Never;
}

} // namespace engine
