#pragma once

namespace engine
{

// Whoever taps twice means what lay there before. So what opens or comes to light under his finger lets a moment pass,
// in which no new touch reaches anything.
class SecondTap
{
public:
    static void Ignore();
    static bool IsIgnored();
    static void Forget();
};

} // namespace engine
