#pragma once

#include "battle/units/Enemy.h"
#include "battle/units/PlayerHealth.h"
#include "driver/Driver.h"
#include "state/LevelType.h"

#include <gtest/gtest.h>

namespace Corvane
{

// A battle without waves: only those come whom a test sends.
class Field : public testing::Test
{
protected:
    explicit Field(LevelType level = LevelType::MainLevel);

    struct Foe
    {
        int id = 20101; // Clubman
        engine::Vec2 at{12, 0};
        double attack = 10, health = 100;
        int bossSkill = 0;
        std::string skillInfo = "0";
    };
    // He appears, and has made his entrance.
    Enemy& Send(const Foe& foe) { return *SendEnemies({foe}).front(); }
    std::vector<Enemy*> SendEnemies(const std::vector<Foe>& foes); // together

    // A soldier who takes everything and whose own blows do nothing.
    PlayerHealth& SendVictim(engine::Vec2 at);

    struct Hit
    {
        double time, damage;
    };
    // What somebody loses while some seconds pass.
    std::vector<Hit> Watch(const UnitHealth& victim, double seconds);

    Driver driver;
};

} // namespace Corvane
