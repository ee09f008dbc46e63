#pragma once

#include "driver/Cloud.h"
#include "driver/Driver.h"
#include "engine/base/Event.h"

#include <deque>
#include <map>
#include <memory>
#include <random>

namespace Corvane
{

// Somebody who taps whatever answers, and now and then anywhere: twice, with two fingers, after a second or an hour,
// with a clock and a network that do as they like. He is new, or owns something of everything. Who has a server has an
// account and a second device, too. The same seed taps the same.
//
// In between he is sensible: he closes what is open, does as a guide shows, and finishes or leaves the battle.
class AnyFinger
{
public:
    explicit AnyFinger(uint32_t seed);
    ~AnyFinger();

    // Throws when the log complains, when he owes something, or when no way leads into the next battle.
    void Play(int taps);

    const std::string& Who() const { return m_Who; }
    std::string LastSteps() const;
    void Picture(const std::string& file) const { m_Game->Picture(file); }

private:
    bool Happens(double share) { return std::uniform_real_distribution(0.0, 1.0)(m_Dice) < share; }
    int UpTo(int most) { return std::uniform_int_distribution(0, most)(m_Dice); }

    void Start();
    void OwnSomethingOfEverything();
    void Note(const std::string& step);
    void ExpectNoDebts() const;

    engine::Vec2 SomePlace();
    void TapAt(engine::Vec2 place, int frames);
    void Tap();
    void TapWithTwoFingers();
    void Drag();
    void Type(const std::string& text);
    void GoToAccount();
    void SignIn();
    void Wait();
    void MoveTheWorld();
    void StartAnew();

    void GoIntoBattle();
    void BeSensible();

    std::mt19937 m_Dice;
    Driver::Options m_Options;
    std::string m_Who, m_Folder;
    std::unique_ptr<Cloud> m_Cloud;
    std::unique_ptr<Driver> m_Game;
    std::deque<std::string> m_Steps;
    std::map<std::string, int> m_Tapped; // how often; what he has seen less draws him more
};

} // namespace Corvane
