/*
 * Reads a play, a script with one step on each line, and carries it out on a Driver. The
 * constructor loads the lines and looks through all of them for newcomer, cloud and open, so these
 * are known before a step runs. Run then looks up each line's name in the table Steps, and the
 * step takes its arguments from the same Words. A restart or a change of device leaves Run early
 * with the line to go on from, so that the caller can continue with a new driver. An error ends it
 * with a message instead.
 */
#include "driver/Play.h"

#include "driver/Given.h"
#include "engine/FrameLoop.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/platform/Reachability.h"
#include "engine/ui/InputField.h"
#include "services/AdTrouble.h"
#include "services/Film.h"

#include <algorithm>
#include <fmt/format.h>
#include <fstream>
#include <functional>
#include <iostream>
#include <sstream>
#include <string_view>
#include <vector>

namespace
{

// The words of a line, taken one after the other.
struct Words
{
    // What is still unread. Every method takes from its front, so the order of calls must be the
    // order of the arguments.
    std::istringstream rest;

    // Throws when the line has no more words; Run puts the line's number before the message.
    std::string Word()
    {
        std::string word;
        if (!(rest >> word))
            throw std::runtime_error("something is missing");
        return word;
    }
    float Number()
    {
        const std::string word = Word();
        size_t end = 0;
        const float number = std::stof(word, &end);
        // stof is content with a number at the start of a word, so the end is compared too: "12s"
        // would otherwise pass as 12. A word that doesn't begin with a number makes stof itself
        // throw.
        if (end != word.size())
            throw std::runtime_error("'" + word + "' is no number");
        return number;
    }
    engine::Vec2 Place()
    {
        const float x = Number();
        return {x, Number()};
    }
    // Cuts off a fraction, so 2.9 gives 2. It goes through a float, which holds every whole number
    // exactly only up to 16777216.
    int Whole() { return static_cast<int>(Number()); }
    // Blanks are skipped first, so those left before a removed comment don't count as another
    // argument.
    bool AtEnd() { return (rest >> std::ws).eof(); }
    // Takes all the rest as one text. Blanks in front are dropped, those inside and at the end
    // stay. When nothing is left the result is empty, where Word would throw.
    std::string Line()
    {
        std::string line;
        std::getline(rest >> std::ws, line);
        return line;
    }
};

// "1-5"
std::pair<int, int> StageOf(Words& words)
{
    const std::string place = words.Word();
    int chapter = 0, building = 0;
    // sscanf tells how many numbers it has filled in: "1" gives one and "x-5" none, and both are
    // refused.
    if (std::sscanf(place.c_str(), "%d-%d", &chapter, &building) != 2)
        throw std::runtime_error("'" + place + "' is no place like 1-5");
    return {chapter, building};
}

// Looks every 0.2 seconds whether the tutorial lights something that can be tapped. What is lit
// but can't be tapped yet counts as quiet time and is tried again at the next look.
void BeGuided(Driver& driver, double patience)
{
    constexpr double reaction = 0.2;
    for (double quiet = 0; quiet < patience; quiet += reaction) {
        driver.Wait(reaction);
        if (const std::string lit = driver.Lit(); driver.TapIfPossible(lit)) {
            std::cout << "guided to " << lit << std::endl;
            // The loop still adds 0.2 to this. With a patience of 1, it gives up after five looks
            // in vain at the start, but after four that follow a tap.
            quiet = 0;
        }
    }
}

// A row of the table that serves both Run, which looks for the name, and Help, which prints the
// three texts. The texts are only views, so they must point to something that lasts, such as
// literals.
struct Step
{
    std::string_view name, arguments, meaning;
    std::function<void(Driver&, Words&)> run = nullptr; // without it, Play sees to the step itself
};

// Run takes the first row whose name fits, so names must differ. The order matters to Help alone:
// a row with an empty meaning is printed bare and is explained by the one above it.
const std::vector<Step> Steps = {
    {"newcomer", "", "in the first line: a player who has not seen the comic, guides and stories yet"},
    {"open", "ID...", "these features of the table SystemOpen are open during the whole play"},
    {"cloud", "",
     "in the first lines: accounts, copies of the progress and rankings work, on a server of the play's own; several "
     "devices can share it"},
    {"given stage", "1-5", "what the player has from the start; before the first screen",
     [](Driver& driver, Words& words) {
         // Each given step builds its own Given, whose constructor fails once the first screen is
         // visible. These lines must therefore come before any step that lets enough time pass for
         // it to open.
         const auto [chapter, building] = StageOf(words);
         Given(driver).Stage(chapter, building);
     }},
    {"given camp", "1-4", "",
     [](Driver& driver, Words& words) {
         const auto [chapter, building] = StageOf(words);
         Given(driver).Camp(chapter, building);
     }},
    {"given card", "ID COPIES", "",
     [](Driver& driver, Words& words) {
         // Read in a statement of its own, because C++ leaves open which argument of a call is
         // evaluated first. With both inside the call, id and copies could change places.
         const int id = words.Whole();
         Given(driver).Card(id, words.Whole());
     }},
    {"given bottles", "COUNT", "", [](Driver& driver, Words& words) { Given(driver).Bottles(words.Whole()); }},
    {"given skill", "ID COPIES [SLOT]", "goes along in a slot from 0; without one it stays at home",
     [](Driver& driver, Words& words) {
         // Here one declaration can hold both reads, since its variables are initialised from left
         // to right.
         const int id = words.Whole(), copies = words.Whole();
         const Given given(driver);
         given.Skill(id, copies);
         // "given skill 5 20" ends here and fills no slot; "given skill 5 20 1" also puts skill 5
         // into slot 1.
         if (!words.AtEnd())
             given.SkillSlot(words.Whole(), id);
     }},
    {"given redbottles", "COUNT", "", [](Driver& driver, Words& words) { Given(driver).RedBottles(words.Whole()); }},
    {"given trophies", "COUNT", "", [](Driver& driver, Words& words) { Given(driver).Trophies(words.Whole()); }},
    {"given rune", "ID LEVEL", "",
     [](Driver& driver, Words& words) {
         const int id = words.Whole();
         Given(driver).Rune(id, words.Whole());
     }},
    {"given hero", "ID STARS [SLOT]", "likewise in a slot from 1 to 3",
     [](Driver& driver, Words& words) {
         const int id = words.Whole(), star = words.Whole();
         // 0 means no slot: Given::Hero then stores the hero as not equipped, with index -1.
         Given(driver).Hero(id, star, words.AtEnd() ? 0 : words.Whole());
     }},
    {"wait", "SECONDS", "60 frames pass in each", [](Driver& driver, Words& words) { driver.Wait(words.Number()); }},
    {"until", "CONTROL SECONDS", "until it can be tapped",
     [](Driver& driver, Words& words) {
         const std::string name = words.Word();
         driver.Until(name, words.Number());
     }},
    {"see", "CONTROL SECONDS", "until it is visible, whether or not it can be tapped",
     [](Driver& driver, Words& words) {
         const std::string name = words.Word();
         // The pointer from Find becomes the answer of the test, null being false. Nothing is
         // tapped or checked for being covered.
         driver.Until([&] { return driver.Find(name); }, words.Number(), "'" + name + "' is not to be seen");
     }},
    {"gone", "CONTROL SECONDS", "until it is no longer visible",
     [](Driver& driver, Words& words) {
         const std::string name = words.Word();
         driver.Gone(name, words.Number());
     }},
    {"tap", "CONTROL", "as a finger would; fails when something covers it",
     [](Driver& driver, Words& words) { driver.Tap(words.Word()); }},
    {"tap?", "CONTROL", "the same, but does nothing when it can't be tapped now",
     [](Driver& driver, Words& words) { driver.TapIfPossible(words.Word()); }},
    {"tapat", "X Y", "the same at a place of the reference screen, 1080 x 1920 from the top left",
     [](Driver& driver, Words& words) { driver.TapAt(words.Place()); }},
    {"drag", "X Y X Y SECONDS", "a finger moves from one place to the other",
     [](Driver& driver, Words& words) {
         const engine::Vec2 from = words.Place(), to = words.Place();
         driver.Drag(from, to, words.Number());
     }},
    {"type", "CONTROL TEXT", "taps that field and types",
     [](Driver& driver, Words& words) {
         driver.Tap(words.Word());
         // Type isn't told which field is meant, so the tap has to come before it.
         engine::InputField::Type(words.Line());
         driver.Frames(2);
     }},
    {"follow", "CONTROL SECONDS", "waits until the tutorial lights it, and taps it",
     [](Driver& driver, Words& words) {
         const std::string name = words.Word();
         driver.Follow(name, words.Number());
     }},
    {"guided", "SECONDS", "taps and prints whatever the tutorial lights, until it has lit nothing for so long",
     [](Driver& driver, Words& words) { BeGuided(driver, words.Number()); }},
    {"fight", "SECONDS [CONTROL]",
     "the soldiers are sent in turn, until the battle is over or that control can be tapped",
     [](Driver& driver, Words& words) {
         const float seconds = words.Number();
         // Line and not Word, since the control may be left out; the empty text is then the same
         // as Fight's own default.
         driver.Fight(seconds, words.Line());
     }},
    {"card", "PLACE", "takes that one of a choice, 1 to 3",
     [](Driver& driver, Words& words) {
         const int place = words.Whole();
         // ChooseCard answers false when there is no choice, which fails the play here, while
         // "card?" ignores the answer.
         if (!driver.ChooseCard(place))
             throw std::runtime_error(fmt::format("there is no card {}", place));
     }},
    {"card?", "PLACE", "the same, but does nothing when there is no choice now",
     [](Driver& driver, Words& words) { driver.ChooseCard(words.Whole()); }},
    {"expect", "CONTROL TEXT", "fails unless it shows this text",
     [](Driver& driver, Words& words) {
         const std::string name = words.Word();
         driver.Expect(name, words.Line());
     }},
    {"between", "CONTROL LEAST MOST", "fails unless it shows a number from the first to the second, 1.2k being 1200",
     [](Driver& driver, Words& words) {
         const std::string name = words.Word(), text = driver.TextOf(name);
         const float least = words.Number(), most = words.Number();
         // stof stops at the first character that is no part of the number, so "1.2k" gives 1.2
         // and the k makes it 1200. No other ending is scaled.
         const float number = std::stof(text) * (text.ends_with('k') ? 1000 : 1);
         // Both ends belong to the range: with 10 and 20, a shown 10 or 20 passes.
         if (number < least || number > most)
             throw std::runtime_error(fmt::format("'{}' shows {}, not {} to {}", name, text, least, most));
     }},
    {"text", "CONTROL", "prints what it shows",
     [](Driver& driver, Words& words) {
         const std::string name = words.Word();
         std::cout << name << ": " << driver.TextOf(name) << std::endl;
     }},
    {"picture", "FILE.png", "what the player sees now",
     [](Driver& driver, Words& words) { driver.Picture(words.Word()); }},
    {"time", "", "prints the game's time in seconds",
     [](Driver&, Words&) { std::cout << fmt::format("time: {:.1f}", engine::Clock::GameTime()) << std::endl; }},
    {"figures", "", "prints what the next second of drawn frames costs",
     [](Driver& driver, Words&) { std::cout << driver.Figures() << std::endl; }},
    {"dice", "SEED", "what is left to chance goes the same way from here on",
     [](Driver&, Words& words) { engine::Random::Seed(words.Whole()); }},
    {"clock", "2027-01-03 08:00:00", "sets the device's local time",
     [](Driver& driver, Words& words) { driver.SetLocalClock(words.Line()); }},
    {"zone", "HOURS", "the device travels: so far ahead of UTC",
     [](Driver&, Words& words) { engine::Clock::SetZoneOffset(static_cast<int>(words.Number() * 3600)); }},
    {"server", "2027-01-03 08:00:00", "our server tells its time, in UTC",
     [](Driver& driver, Words& words) { driver.SetServerClock(words.Line()); }},
    {"network", "on|off", "whether there is any",
     [](Driver&, Words& words) {
         const std::string state = words.Word();
         // Any other word is refused, so that a slip such as "onn" doesn't count as off.
         if (state != "on" && state != "off")
             throw std::runtime_error("the network is on or off");
         engine::Reachability::Set(state == "on");
     }},
    {"line", "STATE", "the way to the cloud, until \"line sound\"; driver/Cloud.h lists what it can be"},
    {"trouble", "NAME", "the ads service has this trouble from now on; services/AdTrouble.h lists them",
     [](Driver&, Words& words) { services::AdTrouble::Begin(words.Word()); }},
    {"film", "NAME", "shows this film now", [](Driver&, Words& words) { services::Film::Open(words.Word()); }},
    {"restart", "", "the process ends as if killed; a new one goes on from the saved state"},
    {"device", "NAME", "the same, on another device: each name has its own state"},
    {"quits", "SECONDS", "the game ends by itself within this time; the next line must be a new start",
     [](Driver& driver, Words& words) {
         driver.Until([] { return engine::FrameLoop::IsQuitting(); }, words.Number(), "the game does not end");
     }},
};

} // namespace

Play::Play(const std::string& file)
{
    std::ifstream script(file);
    if (!script)
        throw std::runtime_error("the play '" + file + "' can not be read");
    // Empty lines and those with only a comment are kept, so that m_Lines[n - 1] is line n of the
    // file; messages and restarts count on it. Without a # find gives npos, and substr keeps the
    // whole line.
    for (std::string line; std::getline(script, line);)
        m_Lines.push_back(line.substr(0, line.find('#')));
    for (const std::string& line : m_Lines) {
        // These two words must stand at the very start of a line, while open, read as a word
        // below, may have blanks before it.
        m_IsNewcomer = m_IsNewcomer || line.starts_with("newcomer");
        m_HasCloud = m_HasCloud || line.starts_with("cloud");
        std::istringstream words(line);
        if (std::string name; words >> name && name == "open")
            for (int feature; words >> feature;)
                m_Open.push_back(feature);
    }
}

std::string Play::Help()
{
    std::string help;
    for (const Step& step : Steps) {
        const std::string line = fmt::format("{} {}", step.name, step.arguments);
        // The name with its arguments is filled up to 32 columns so that the meanings stand below
        // each other; a longer one pushes its meaning to the right.
        help += !step.meaning.empty() ? fmt::format("{:<32} {}\n", line, step.meaning) : line + "\n";
    }
    return help;
}

// Carries out the lines from fromLine on, counted from 1. The result holds an error text, the line
// to go on from and a device name; all are empty or 0 when the play has reached its end. cloud may
// be null as long as no line step comes.
Play::Result Play::Run(Driver& driver, Backend* cloud, int fromLine) const
{
    for (int number = fromLine; number <= static_cast<int>(m_Lines.size()); ++number) {
        Words words{std::istringstream(m_Lines[number - 1])};
        std::string name;
        if (!(words.rest >> name))
            continue;
        // The next line is given back and not this one, which would otherwise restart the game
        // again and again.
        if (name == "restart")
            return {{}, number + 1, {}};
        // Whatever standard exception a step throws, also from Words or the Driver, becomes a
        // message with the line's number, and the rest of the play isn't run.
        try {
            if (name == "device")
                return {{}, number + 1, words.Word()};
            if (name == "line") {
                if (!cloud)
                    throw std::runtime_error("this play has no cloud");
                cloud->SetLine(words.Word());
                continue;
            }
            // The names of these steps have two words in the table: "given hero 5 4" looks for
            // "given hero" and leaves 5 and 4 for the step.
            if (name == "given")
                name += " " + words.Word();
            const auto step = std::ranges::find(Steps, name, &Step::name);
            if (step == Steps.end())
                throw std::runtime_error("there is no step '" + name + "'");
            // newcomer, cloud and open get here without a function, since the constructor has
            // already read them. Words that a step leaves over are not looked at.
            if (step->run)
                step->run(driver, words);
        }
        catch (const std::exception& error) {
            // Lines count from 1, so 0 says that there is none to go on from.
            return {fmt::format("line {}: {}", number, error.what()), 0, {}};
        }
    }
    // Also reached at once when fromLine is behind the last line, as after a restart that ends the
    // file.
    return {};
}
