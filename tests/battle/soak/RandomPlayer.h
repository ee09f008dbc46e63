#pragma once

#include "driver/Driver.h"
#include "state/LevelType.h"

#include <functional>
#include <random>
#include <string>

namespace Corvane
{

// Somebody who fights at any stage of all ages, or in a rush, and sends whom he likes, whenever he likes: a hundred,
// or nobody. He casts all skills and sends all heroes, takes any card, and now and then he leaves.
class RandomPlayer
{
public:
    explicit RandomPlayer(uint32_t seed);

    // From the main screen back to the main screen. `watch` sees every frame of the battle.
    void Fight(const std::function<void()>& watch);

    // "level kind 1, 2-3 from building 2-4, a unit every 2.5 s"
    const std::string& LastBattle() const { return m_LastBattle; }

    bool HasUsedSkills() const { return m_HasUsedSkills; } // in this battle

    Driver game;

private:
    double Between(double least, double most) { return std::uniform_real_distribution(least, most)(m_Chance); }
    int Between(int least, int most) { return std::uniform_int_distribution(least, most)(m_Chance); }
    void ChooseStage();
    void StartMainLevel();
    void StartRush(LevelType level);
    void Send();
    void UseSkillOrHero();
    void Leave();

    std::mt19937 m_Chance;
    bool m_HasUsedSkills = false;
    std::string m_LastBattle;
};

} // namespace Corvane
