#pragma once

#include "driver/Driver.h"
#include "driver/Given.h"

#include <cstdint>
#include <functional>
#include <vector>

// Where a battle that is measured takes place, and what the player has for it besides his three soldiers.
struct Stage
{
    int chapter, building;
    int food; // upgrades

    static Stage Read(std::string_view place, std::string_view food); // "2-4", "20"
};

// A main level without its way there: measurements fight it hundreds of times. Nobody offers choices in it.
class StagedBattle
{
public:
    StagedBattle(const Stage& stage, uint64_t seed);

    // `prepare` gives the player what he takes along.
    void Begin(const std::function<void(const Given&)>& prepare = [](const Given&) {});

    bool IsOver() const; // decided, or nobody will ever win it
    double Seconds() const;
    static constexpr double Reaction = 0.5; // a player's time between two taps
    void React() { driver.Wait(Reaction); }

    // The share that is left of a house.
    static double OwnHouse();
    static double EnemyHouse();

    Driver driver;

private:
    const Stage m_Stage;
    double m_Start = 0;
};

int Number(std::string_view text);

// Each in a process of its own, since there is only one game in each. So many run side by side.
void RunSideBySide(const std::vector<std::function<void()>>& jobs);
