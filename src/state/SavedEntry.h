#pragma once

namespace Corvane
{

// No player counts further. A damaged save may; but what is read from it can be added up and multiplied.
inline constexpr int MostOfAnything = 20'000'000;

// One entry of the saved state, described once: its key (part of the save format, slips of the pen included) and what
// it reads as when it is absent. The type says how it is written: 64-bit integers and doubles as text, records as JSON.
template <class T>
struct SavedEntry
{
    const char* key;
    T otherwise{};
    int most = MostOfAnything; // of an int
};

// An entry that holds a text, or records as JSON. Absent, it reads as an empty one.
template <class T>
struct SavedRecord
{
    const char* key;
};

} // namespace Corvane
