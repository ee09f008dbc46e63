#pragma once

#include "battle/units/Player.h"
#include "battle/units/UnitHealth.h"
#include "datatables/BattleTables.h"
#include "driver/Driver.h"

#include <deque>
#include <gtest/gtest.h>
#include <vector>

namespace Corvane
{

constexpr int Clubman = 100101, Hero = 100001; // rows of the table Player

// Somebody to beat: stands still, counts what he takes, and dies like everybody else.
class Dummy : public UnitHealth
{
public:
    Dummy() : UnitHealth(CampType::Enemy) {}

    struct Hit
    {
        double time, damage;
    };
    std::vector<Hit> hits;

    static Dummy& Place(engine::Vec2 at, double health);

    double GetRealHurt(const DamageData& hit) override { return hit.BaseDamage / hit.HitCount; }
    void OnHurt(double damage) override;
    void Die() override;
};

// A battle in which nobody comes unless a test sends him.
class Battle : public testing::Test
{
protected:
    Battle();
    ~Battle() override;

    // A row of the table Player with other values.
    DRPlayer& Row(int id);

    // He appears, and has made his entrance.
    Player& Send(const DRPlayer& row, engine::Vec2 at, double attack = 10, double health = 100);
    // As above, with a record that the test has filled.
    Player& Send(std::shared_ptr<GFPlayerData> data);
    std::shared_ptr<GFPlayerData> Data(const DRPlayer& row, engine::Vec2 at, double attack = 10, double health = 100);

    static double Now();

    Driver driver;

private:
    std::deque<DRPlayer> m_Rows;
};

} // namespace Corvane
