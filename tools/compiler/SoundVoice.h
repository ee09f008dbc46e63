#pragma once

#include "compiler/Job.h"
#include "compiler/SoundSignal.h"

#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace content
{

// Frequency of "A4", "F#3" or "Bb5"; 0 for anything else.
float NotePitch(std::string_view name);

// One of the things that sound together in a voice. content/sounds/README.md explains every value to authors.
struct Layer
{
    struct Partial
    {
        float ratio, level, seconds;
    };

    // Where the sound comes from: exactly one of these.
    std::vector<Partial> struck;
    float plucked = 0;
    std::vector<float> tone;
    std::string noise;
    std::string use;
    int line = 0;

    std::vector<std::string> note;
    float at = 0, over = 0, slowing = 1, loose = 0, spread = 0, fade = 0;
    int times = 1;

    float attack = 0.002f, lasts = 0, fall = 0, release = 0;
    Curve level{{0}}, bend;
    float dropBy = 0, dropIn = 0.04f, vibratoRate = 0, vibratoDepth = 0;
    int players = 1;

    float hard = 0.5f, position = 0.2f, breath = 0, drive = 0, sharp = 0.7f, pan = 0, wide = 0;
    Curve below, above, around;
};

struct Voice
{
    float home = 0; // pitch at which it sounds as written
    float pause = 0; // silence before it, in seconds
    float room = 0, tail = 0.5f;
    int takes = 1;
    float vary = 0;
    std::vector<Layer> layers;
    std::filesystem::path file;
};

// The instruments of the game and the recipes made from them.
class Voices
{
public:
    // Adds the voices of a file and returns their names.
    std::vector<std::string> Read(Job& job, const std::filesystem::path& file);

    // Once all files are read: every voice that another uses must exist, and none may use itself.
    bool Check(Job& job) const;

    const Voice* Find(const std::string& name) const;

    // `pitch` 0 is the voice's own; `strength` 0 to 1 makes it louder and brighter; `seconds` is how long the player
    // holds the note where the voice does not say it.
    Stereo Play(const Voice& voice, float pitch, float strength, float seconds, Dice& dice) const;

private:
    bool Check(Job& job, const Voice& voice, int depth) const;
    Stereo PlayLayer(const Layer& layer, float pitch, float ownPitch, float strength, float seconds, Dice& dice) const;

    std::map<std::string, Voice> m_Voices;
};

} // namespace content
