#pragma once

namespace Corvane
{

// One entry of the saved state, described once: its key (part of the save format, slips of the pen included), what it
// reads as when it is absent, and whether each change also goes to the player's copy in the cloud. The type says how it
// is written: 64-bit integers and doubles as text, records as JSON.
template <class T>
struct SavedEntry
{
    const char* key;
    T otherwise{};
    bool pushed = true;
};

// An entry that holds a text, or records as JSON. Absent, it reads as an empty one.
template <class T>
struct SavedRecord
{
    const char* key;
    bool pushed = true;
};

constexpr bool Local = false; // for `pushed`

} // namespace Corvane
