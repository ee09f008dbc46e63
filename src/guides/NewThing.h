#pragma once

namespace Corvane
{

// The main screen shows one new thing for each time that the player comes to it. Whoever shows his takes the visit, and
// all others wait for the next one. An evolution counts as a visit too.
class NewThing
{
public:
    static void BeginVisit() { s_Shower = nullptr; }

    // Also for the one who has taken it: something may have come between.
    static bool IsFor(const void* shower) { return !s_Shower || s_Shower == shower; }
    static void Take(const void* shower) { s_Shower = shower; }

private:
    static inline const void* s_Shower = nullptr;
};

} // namespace Corvane
