#include "driver/Play.h"

#include "driver/Cloud.h"
#include "driver/Given.h"
#include "engine/FrameLoop.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/platform/Reachability.h"
#include "engine/ui/InputField.h"
#include "services/AdTrouble.h"
#include "services/Film.h"

#include <fmt/format.h>
#include <fstream>
#include <functional>
#include <iostream>
#include <map>
#include <sstream>

namespace
{

// The words of a line, taken one after the other.
struct Words
{
    std::istringstream rest;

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
        if (end != word.size())
            throw std::runtime_error("'" + word + "' is no number");
        return number;
    }
    engine::Vec2 Place()
    {
        const float x = Number();
        return {x, Number()};
    }
    int Whole() { return static_cast<int>(Number()); }
    bool AtEnd() { return (rest >> std::ws).eof(); }
    std::string Line()
    {
        std::string line;
        std::getline(rest >> std::ws, line);
        return line;
    }
};

void Give(Driver& driver, Words& words)
{
    const Given given(driver);
    const std::string what = words.Word();
    if (what == "stage" || what == "camp") {
        const std::string place = words.Word(); // "1-5"
        int chapter = 0, building = 0;
        if (std::sscanf(place.c_str(), "%d-%d", &chapter, &building) != 2)
            throw std::runtime_error("'" + place + "' is no place like 1-5");
        what == "stage" ? given.Stage(chapter, building) : given.Camp(chapter, building);
    }
    else if (what == "card") {
        const int id = words.Whole();
        given.Card(id, words.Whole());
    }
    else if (what == "bottles")
        given.Bottles(words.Whole());
    else if (what == "skill") {
        const int id = words.Whole(), copies = words.Whole();
        given.Skill(id, copies);
        if (!words.AtEnd())
            given.SkillSlot(words.Whole(), id);
    }
    else if (what == "redbottles")
        given.RedBottles(words.Whole());
    else if (what == "trophies")
        given.Trophies(words.Whole());
    else if (what == "rune") {
        const int id = words.Whole();
        given.Rune(id, words.Whole());
    }
    else if (what == "hero") {
        const int id = words.Whole(), star = words.Whole();
        given.Hero(id, star, words.AtEnd() ? 0 : words.Whole());
    }
    else
        throw std::runtime_error("nobody can be given a '" + what + "'");
}

void BeGuided(Driver& driver, double patience)
{
    constexpr double reaction = 0.2;
    for (double quiet = 0; quiet < patience; quiet += reaction) {
        driver.Wait(reaction);
        if (const std::string lit = driver.Lit(); driver.TapIfPossible(lit)) {
            std::cout << "guided to " << lit << std::endl;
            quiet = 0;
        }
    }
}

using Command = std::function<void(Driver&, Words&)>;

const std::map<std::string, Command> Commands = {
    {"newcomer", [](Driver&, Words&) {}}, // these three have been seen to at the start
    {"open", [](Driver&, Words&) {}},
    {"cloud", [](Driver&, Words&) {}},
    {"given", Give},
    {"wait", [](Driver& driver, Words& words) { driver.Wait(words.Number()); }},
    {"until",
     [](Driver& driver, Words& words) {
         const std::string name = words.Word();
         driver.Until(name, words.Number());
     }},
    {"see",
     [](Driver& driver, Words& words) {
         const std::string name = words.Word();
         driver.Until([&] { return driver.Find(name); }, words.Number(), "'" + name + "' is not to be seen");
     }},
    {"gone",
     [](Driver& driver, Words& words) {
         const std::string name = words.Word();
         driver.Gone(name, words.Number());
     }},
    {"tap", [](Driver& driver, Words& words) { driver.Tap(words.Word()); }},
    {"follow",
     [](Driver& driver, Words& words) {
         const std::string name = words.Word();
         driver.Follow(name, words.Number());
     }},
    {"guided", [](Driver& driver, Words& words) { BeGuided(driver, words.Number()); }},
    {"tap?", [](Driver& driver, Words& words) { driver.TapIfPossible(words.Word()); }},
    {"tapat", [](Driver& driver, Words& words) { driver.TapAt(words.Place()); }},
    {"drag",
     [](Driver& driver, Words& words) {
         const engine::Vec2 from = words.Place(), to = words.Place();
         driver.Drag(from, to, words.Number());
     }},
    {"fight",
     [](Driver& driver, Words& words) {
         const float seconds = words.Number();
         driver.Fight(seconds, words.Line());
     }},
    {"card",
     [](Driver& driver, Words& words) {
         const float place = words.Number();
         if (!driver.ChooseCard(static_cast<int>(place)))
             throw std::runtime_error(fmt::format("there is no card {}", place));
     }},
    {"type",
     [](Driver& driver, Words& words) {
         driver.Tap(words.Word());
         engine::InputField::Type(words.Line());
         driver.Frames(2);
     }},
    {"quits",
     [](Driver& driver, Words& words) {
         driver.Until([] { return engine::FrameLoop::IsQuitting(); }, words.Number(), "the game does not end");
     }},
    {"expect",
     [](Driver& driver, Words& words) {
         const std::string name = words.Word();
         driver.Expect(name, words.Line());
     }},
    {"text",
     [](Driver& driver, Words& words) {
         const std::string name = words.Word();
         std::cout << name << ": " << driver.TextOf(name) << std::endl;
     }},
    {"picture", [](Driver& driver, Words& words) { driver.Picture(words.Word()); }},
    {"dice", [](Driver&, Words& words) { engine::Random::Seed(words.Whole()); }},
    {"clock", [](Driver& driver, Words& words) { driver.SetLocalClock(words.Line()); }},
    {"server", [](Driver& driver, Words& words) { driver.SetServerClock(words.Line()); }},
    {"zone", [](Driver&, Words& words) { engine::Clock::SetZoneOffset(static_cast<int>(words.Number() * 3600)); }},
    {"network",
     [](Driver&, Words& words) {
         const std::string state = words.Word();
         if (state != "on" && state != "off")
             throw std::runtime_error("the network is on or off");
         engine::Reachability::Set(state == "on");
     }},
    {"trouble", [](Driver&, Words& words) { services::AdTrouble::Begin(words.Word()); }},
    {"film", [](Driver&, Words& words) { services::Film::Open(words.Word()); }},
    {"time", [](Driver&, Words&) { std::cout << fmt::format("time: {:.1f}", engine::Clock::GameTime()) << std::endl; }},
    {"figures", [](Driver& driver, Words&) { std::cout << driver.Figures() << std::endl; }},
};

} // namespace

Play::Play(const std::string& file)
{
    std::ifstream script(file);
    if (!script)
        throw std::runtime_error("the play '" + file + "' can not be read");
    for (std::string line; std::getline(script, line);)
        m_Lines.push_back(line.substr(0, line.find('#')));
    for (const std::string& line : m_Lines) {
        m_IsNewcomer = m_IsNewcomer || line.starts_with("newcomer");
        m_HasCloud = m_HasCloud || line.starts_with("cloud");
        std::istringstream words(line);
        if (std::string name; words >> name && name == "open")
            for (int feature; words >> feature;)
                m_Open.push_back(feature);
    }
}

Play::Result Play::Run(Driver& driver, Cloud* cloud, int fromLine) const
{
    for (int number = fromLine; number <= static_cast<int>(m_Lines.size()); ++number) {
        Words words{std::istringstream(m_Lines[number - 1])};
        std::string name;
        if (!(words.rest >> name))
            continue;
        if (name == "restart")
            return {{}, number + 1, {}};
        try {
            if (name == "device")
                return {{}, number + 1, words.Word()};
            if (name == "line") {
                if (!cloud)
                    throw std::runtime_error("this play has no cloud");
                cloud->SetLine(words.Word());
                continue;
            }
            const auto command = Commands.find(name);
            if (command == Commands.end())
                throw std::runtime_error("there is no command '" + name + "'");
            command->second(driver, words);
        }
        catch (const std::exception& error) {
            return {fmt::format("line {}: {}", number, error.what()), 0, {}};
        }
    }
    return {};
}
