#include "engine/ui/SecondTap.h"

namespace engine
{
namespace
{

constexpr float LongestPause = 0.3f; // seconds between the two
float s_Left = 0;

} // namespace

void SecondTap::Ignore()
{
    s_Left = LongestPause;
}

bool SecondTap::IsIgnored()
{
    return s_Left > 0;
}

void SecondTap::Step(float seconds)
{
    s_Left -= seconds;
}

void SecondTap::Forget()
{
    s_Left = 0;
}

} // namespace engine
