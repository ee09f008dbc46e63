/*
 * Turns a tune written in YAML into notes with a pitch, a strength, and a start and length in
 * seconds. MusicScore::Read opens the document and reports what goes wrong. ReadScore takes the
 * settings and parts first, then walks the form section by section, reads the chords and hands the
 * bars of each part to one Writer. The Writer divides bars into steps, finds pitches in the chords
 * and appends to the score that it shares with ReadScore, so the parts must be complete before it
 * starts. Notes end up ordered by section and part, not by time.
 */
#include "compiler/MusicScore.h"

#include "compiler/SoundVoice.h"
#include "compiler/Yaml.h"

#include <algorithm>
#include <map>
#include <set>
#include <sstream>
#include <stdexcept>

namespace content
{
namespace
{

using Words = std::vector<std::string>;

// "A B [C D] | E" → two bars; a group stays one word.
std::vector<Words> Bars(const YAML::Node& node)
{
    std::vector<Words> bars(1);
    std::string group;
    int depth = 0;
    std::istringstream text(node.Scalar());
    for (std::string word; text >> word;) {
        if (word == "|" && depth == 0) {
            bars.emplace_back();
            continue;
        }
        // Brackets are counted per word, so "[C" opens a group and "D]" closes it; until then the
        // words gather in `group`.
        depth += std::ranges::count(word, '[') - std::ranges::count(word, ']');
        group += (group.empty() ? "" : " ") + word;
        if (depth == 0) {
            bars.back().push_back(group);
            group.clear();
        }
    }
    if (bars.back().empty()) // a bar line at the end
        bars.pop_back();
    // Later code divides by the number of bars and by the number of words in a bar, so neither may
    // be zero. Only one bar line at the end is forgiven: "A | |" still has an empty bar.
    if (depth != 0 || bars.empty() || std::ranges::any_of(bars, &Words::empty))
        throw Mistake(node, depth ? "a [ without its ]" : "an empty bar; a pause is '.'");
    return bars;
}

constexpr int KeysOfAnOctave = 12;

// Keys count semitones with 69 at 440 Hz, so key 60 is about 261.6 Hz and a key modulo 12 is its
// place in the octave, C being 0.
float PitchOf(int key)
{
    return 440 * std::pow(2.0f, (key - 69) / 12.0f);
}

// The inverse of PitchOf, rounded to the nearest key. The pitch must be above 0, because of the
// logarithm.
int KeyOf(float pitch)
{
    return static_cast<int>(std::lround(69 + 12 * std::log2(pitch / 440)));
}

struct Chord
{
    int bass = 0;           // key within the octave
    std::vector<int> tones; // the same, from the root up

    // The n-th tone counted upward from the lowest that is not below `low`.
    int Tone(int low, int count) const
    {
        // `count` goes down only at keys of the chord: in C major from 60, the fourth tone is 72,
        // after 60, 64 and 67. The search ends because ReadChord gives a chord at least two tones
        // and callers count from 1.
        for (int key = low;; ++key)
            if (std::ranges::count(tones, key % KeysOfAnOctave) && --count == 0)
                return key;
    }
};

// Splits a name into root, kind and an optional bass: "F#m7/C#" has root 6 and kind "m7", which
// gives the tones 6, 9, 1 and 4 over bass 1.
Chord ReadChord(const YAML::Node& node, const std::string& name)
{
    static const std::map<std::string, std::vector<int>> Kinds{
        {"", {0, 4, 7}},         {"m", {0, 3, 7}},    {"7", {0, 4, 7, 10}}, {"m7", {0, 3, 7, 10}},
        {"maj7", {0, 4, 7, 11}}, {"6", {0, 4, 7, 9}}, {"m6", {0, 3, 7, 9}}, {"5", {0, 7}},
        {"sus2", {0, 2, 7}},     {"sus4", {0, 5, 7}}, {"dim", {0, 3, 6}},   {"add9", {0, 2, 4, 7}},
        {"madd9", {0, 2, 3, 7}},
    };
    const auto root = [&](const std::string& text, size_t& length) {
        length = 1 + (text.size() > 1 && (text[1] == '#' || text[1] == 'b'));
        // The 4 only completes a note name for NotePitch; the modulo below drops the octave again.
        const float pitch = NotePitch(text.substr(0, length) + "4");
        if (!pitch)
            throw Mistake(node, "'" + name + "' is no chord");
        return KeyOf(pitch) % KeysOfAnOctave;
    };
    size_t length = 0, unused = 0;
    const size_t slash = name.find('/');
    const int first = root(name, length);
    const auto kind = Kinds.find(name.substr(length, slash == name.npos ? slash : slash - length));
    if (kind == Kinds.end())
        throw Mistake(node, "'" + name + "' is no chord that is known here");
    Chord chord{first, {}};
    for (const int step : kind->second)
        chord.tones.push_back((first + step) % KeysOfAnOctave);
    if (slash != name.npos)
        chord.bass = root(name.substr(slash + 1), unused);
    return chord;
}

// Writes the words of one part as notes on the loop's time line.
class Writer
{
public:
    Writer(MusicScore& score, float beat, float swing) : m_Score(score), m_Beat(beat), m_Swing(swing) {}

    // `start` and `length` in beats.
    void Bar(const YAML::Node& node, size_t part, const Words& words, const std::vector<Chord>& chords, double start,
             double length)
    {
        m_Node.reset(node); // an assignment would write into the document
        m_Part = part;
        m_Chords = &chords;
        m_BarStart = start;
        m_BarLength = length;
        Steps(words, start, length);
    }

    // Needed before each part of each section: otherwise a '_' at its start would lengthen a note
    // of the previous player, and that player's octave would carry over.
    void NextPart()
    {
        m_Held.clear();
        m_Octave = '4';
    }

private:
    void Steps(const Words& words, double start, double length)
    {
        // A group counts as one word and divides its own step again: "C4 [D E]" in 4 beats gives
        // C4 two beats, and D and E one each.
        const double step = length / words.size();
        for (size_t i = 0; i < words.size(); ++i)
            Word(words[i], start + i * step, step);
    }

    void Word(std::string word, double start, double length)
    {
        if (word == "_") {
            // Sets a new end rather than adding a length, so '_' can be repeated: "C4 _ _ D4"
            // holds C4 for three steps. When nothing is held, the step is silent.
            for (const size_t note : m_Held)
                m_Score.notes[note].seconds = At(start + length) - m_Score.notes[note].start;
            return;
        }
        if (word[0] == '[') {
            std::istringstream text(word.substr(1, word.size() - 2));
            Words words;
            for (std::string inner; text >> inner;)
                words.push_back(inner);
            return Steps(words, start, length);
        }
        // A pause ends the hold too, so a '_' after '.' prolongs the silence and not the note
        // before it.
        m_Held.clear();
        if (word == ".")
            return;

        // The first beat carries, what falls between the beats is lighter.
        const double inBar = start - m_BarStart, inBeat = inBar - std::floor(inBar + 1e-6);
        // The small tolerance absorbs rounding from divided steps. With the marks below, "x!" at
        // the start of a bar gets 1.02, which Perform limits to 1, and "x?" between beats gets
        // 0.40.
        float strength = inBar < 1e-6 ? 0.82f : inBeat < 1e-6 ? 0.76f : 0.68f;
        if (word.back() == '!' || word == "X")
            strength += 0.2f;
        if (word.back() == '?' || word == "o")
            strength -= 0.28f;
        // The mark applies to all tones of the word, so it has to go before they are split and
        // looked up.
        if (word.back() == '!' || word.back() == '?')
            word.pop_back();

        std::istringstream text(word);
        float late = 0;
        // Tones joined by '+' start one after another but end together: with a strum of 0.02 the
        // third starts 0.04 seconds late and is that much shorter.
        for (std::string tone; std::getline(text, tone, '+'); late += m_Score.parts[m_Part].strum) {
            m_Held.push_back(m_Score.notes.size());
            const float from = At(start) + late;
            m_Score.notes.push_back({m_Part, Pitch(tone, inBar), from, At(start + length) - from, strength});
        }
    }

    float Pitch(const std::string& tone, double inBar)
    {
        static const std::map<std::string, int> Degrees{{"I", 0}, {"III", 1}, {"V", 2}, {"VII", 3}, {"VIII", 12}};
        if (tone == "x" || tone == "X" || tone == "o")
            return 0;
        const int low = KeyOf(m_Score.parts[m_Part].low);
        // The chords of a bar share it evenly: with two of them in 4 beats, a note at beat 2 gets
        // index 1. The tolerance keeps a rounded-down position from picking the chord before.
        const Chord& chord = (*m_Chords)[static_cast<size_t>(inBar / m_BarLength * m_Chords->size() + 1e-6)];
        if (tone.size() == 1 && tone[0] >= '1' && tone[0] <= '9')
            return PitchOf(chord.Tone(low, tone[0] - '0'));
        if (const auto degree = Degrees.find(tone); degree != Degrees.end()) {
            const bool octave = degree->second == KeysOfAnOctave;
            // III, V and VII are places in the list of tones, not intervals: III of a sus4 is its
            // fourth. Where the list is too short the last tone serves, so VII of a plain triad is
            // its fifth.
            const int tone = degree->second == 0 || octave
                                 ? chord.bass
                                 : chord.tones[std::min<size_t>(degree->second, chord.tones.size() - 1)];
            int key = low; // each degree as low as it goes: a bass steps down to its fifth as well as up
            while (key % KeysOfAnOctave != tone)
                ++key;
            if (octave)
                key += KeysOfAnOctave;
            return PitchOf(key);
        }
        // The octave stays until another is named.
        const bool named = tone.back() >= '0' && tone.back() <= '8';
        if (named)
            m_Octave = tone.back();
        const float pitch = NotePitch(named ? tone : tone + m_Octave);
        if (!pitch)
            throw Mistake(m_Node, "'" + tone + "' is no note");
        return pitch;
    }

    float At(double beat) const
    {
        // Swing moves the middle of each beat and stretches both halves to fit, while whole beats
        // stay in place. With a swing of 0.1 the middle falls at 0.6 and a quarter of a beat at
        // 0.3. A position just short of a whole beat counts as that beat.
        const double whole = std::floor(beat + 1e-6), part = std::max(0.0, beat - whole), half = 0.5 + m_Swing;
        const double warped = part < 0.5 ? part * 2 * half : half + (part - 0.5) * 2 * (1 - half);
        return static_cast<float>((whole + warped) * m_Beat);
    }

    MusicScore& m_Score;
    const float m_Beat, m_Swing;
    YAML::Node m_Node;
    size_t m_Part = 0;
    // Points to the caller's chords, so it is good only while Bar runs.
    const std::vector<Chord>* m_Chords = nullptr;
    double m_BarStart = 0, m_BarLength = 0;
    // Indices into the score's notes, which stay right when that vector grows and moves.
    std::vector<size_t> m_Held;
    char m_Octave = '4';
};

MusicScore::Part ReadPart(const std::string& name, const YAML::Node& node)
{
    MusicScore::Part part{name};
    part.low = NotePitch("C4");
    for (const auto& entry : node) {
        const std::string& key = entry.first.Scalar();
        const auto number = [&] {
            try {
                return entry.second.as<float>();
            } catch (const YAML::Exception&) {
                throw Mistake(entry.second, "'" + entry.second.Scalar() + "' is no number");
            }
        };
        // A `low` that is no note fails its condition and ends in the last branch, which reports
        // it with its value.
        if (key == "play")
            part.play = entry.second.Scalar();
        else if (key == "level")
            part.level = number();
        else if (key == "pan")
            part.pan = number();
        else if (key == "room")
            part.room = number();
        else if (key == "strum")
            part.strum = number();
        else if (key == "low" && NotePitch(entry.second.Scalar()))
            part.low = NotePitch(entry.second.Scalar());
        else
            throw Mistake(entry.first, "a part has no '" + key + ": " + entry.second.Scalar() + "'");
    }
    return part;
}

MusicScore ReadScore(const YAML::Node& root)
{
    static const std::set<std::string> Known{"tempo", "beats", "swing",    "loop", "room",
                                             "tail",  "parts", "sections", "form"};
    for (const auto& entry : root)
        if (!Known.contains(entry.first.Scalar()))
            throw Mistake(entry.first, "a score has no '" + entry.first.Scalar() + "'");
    for (const char* needed : {"tempo", "parts", "sections", "form"})
        if (!root[needed])
            throw Mistake(root, std::string("a score needs '") + needed + "'");

    MusicScore score;
    score.room = root["room"].as<float>(score.room);
    score.tail = root["tail"].as<float>(score.tail);
    score.loops = root["loop"].as<bool>(score.loops);
    for (const auto& part : root["parts"])
        score.parts.push_back(ReadPart(part.first.Scalar(), part.second));

    const YAML::Node sections = root["sections"];
    // Checks all sections, even those that the form never names, so a misspelt player is not just
    // silently left out.
    for (const auto& section : sections)
        for (const auto& line : section.second) {
            const std::string& name = line.first.Scalar();
            if (name != "chords" && name != "like" && !std::ranges::count(score.parts, name, &MusicScore::Part::name))
                throw Mistake(line.first, "nobody plays '" + name + "'");
        }

    const float beat = 60 / root["tempo"].as<float>(100);
    const double beats = root["beats"].as<double>(4);
    Writer writer(score, beat, root["swing"].as<float>(0));
    double start = 0;
    std::istringstream form(root["form"].Scalar());
    for (std::string name; form >> name;) {
        // A section may be like another one, but for the lines that it writes itself.
        const auto line = [&](const std::string& part) {
            std::string from = name;
            // Follows `like` through at most eight sections, which also stops a circle. The
            // nearest line wins, so a section silences a player that it would inherit by writing
            // '.' for it. Without any line the result is an undefined node.
            for (int depth = 0; depth < 8; ++depth) {
                const YAML::Node section = sections[from];
                if (!section)
                    throw Mistake(root["form"], "there is no section '" + from + "'");
                if (const YAML::Node found = section[part]; found || !section["like"])
                    return found;
                from = section["like"].Scalar();
            }
            throw Mistake(root["form"], "'" + name + "' is like itself");
        };

        const YAML::Node chordLine = line("chords");
        if (!chordLine)
            throw Mistake(sections[name], "a section needs its chords");
        // One entry for each bar; their number sets the length of the section for all players.
        std::vector<std::vector<Chord>> chords;
        for (const Words& bar : Bars(chordLine)) {
            chords.emplace_back();
            for (const std::string& chord : bar)
                chords.back().push_back(ReadChord(chordLine, chord));
        }
        for (size_t part = 0; part < score.parts.size(); ++part) {
            const YAML::Node node = line(score.parts[part].name);
            if (!node)
                continue;
            const std::vector<Words> bars = Bars(node);
            // Shorter lines repeat, so 2 bars fill a section of 8 four times, but 3 bars would
            // break off in the middle.
            if (chords.size() % bars.size())
                throw Mistake(node, std::to_string(bars.size()) + " bars do not fill a section of " +
                                        std::to_string(chords.size()));
            writer.NextPart();
            for (size_t bar = 0; bar < chords.size(); ++bar)
                writer.Bar(node, part, bars[bar % bars.size()], chords[bar], start + bar * beats, beats);
        }
        // Counted in beats over the whole form, so a section that is named twice is written twice,
        // one after the other.
        start += chords.size() * beats;
    }
    score.seconds = static_cast<float>(start * beat);
    return score;
}

} // namespace

MusicScore MusicScore::Read(Job& job, const std::filesystem::path& file)
{
    const YAML::Node root = ReadYaml(job, file);
    if (!root)
        return {};
    try {
        return ReadScore(root);
    } catch (const Mistake& mistake) {
        job.Error(file, mistake.line, mistake.what());
    } catch (const YAML::Exception& error) {
        // The parser counts lines from 0 and complaints count from 1; an error without a position
        // has line -1 and becomes 0, which blames no line.
        job.Error(file, error.mark.line + 1, error.msg);
    }
    return {};
}

} // namespace content
