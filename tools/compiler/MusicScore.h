#pragma once

#include "compiler/Job.h"

#include <filesystem>
#include <string>
#include <vector>

namespace content
{

// A tune as people write it down, read into what each player does when. content/music/README.md explains the writing.
struct MusicScore
{
    struct Part
    {
        std::string name, play;
        float level = 0, pan = 0, room = 1;
        float low = 0;   // lowest note of chords that are written by number
        float strum = 0; // seconds between the notes of a chord
    };
    struct Note
    {
        size_t part;
        float pitch; // 0 is the instrument's own
        float start, seconds;
        float strength;
    };

    float seconds = 0; // of the whole loop
    bool loops = true; // or it is played once and may ring out
    float room = 0.3f, tail = 1.2f;
    std::vector<Part> parts;
    std::vector<Note> notes;

    // Reports mistakes; the score is empty then.
    static MusicScore Read(Job& job, const std::filesystem::path& file);
};

} // namespace content
